#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "platform/object/IUnknown.h"

namespace folioport {

/// Tells the encoding of a text by its statistics (class CKwCharsetDetector). It is a component, so that ICU is loaded
/// only for the few texts that need it.
class IKwCharsetDetector : public virtual IUnknown {
public:
    struct Match {
        std::string name;
        std::int32_t confidence = 0;  // from 0 to 100
    };

    /// The best match for some kilobytes of text, in which tags don't count.
    virtual Match Detect(std::string_view sample) const = 0;
};

}  // namespace folioport
