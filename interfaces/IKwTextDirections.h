#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

#include "platform/object/IUnknown.h"

namespace folioport {

/// Unicode's bidirectional algorithm (class CKwTextDirections). It is a component, so that ICU is loaded only for the
/// texts that need it.
class IKwTextDirections : public virtual IUnknown {
public:
    struct Run {
        std::size_t end;  // in bytes from the beginning of the paragraph
        bool isRightToLeft;
    };
    struct Paragraph {
        std::vector<Run> runs;       // each with another direction than the one before
        bool needsControls = false;  // whether its embeddings, overrides and isolates change what is seen
    };

    /// A number goes with the text that it stands in.
    virtual Paragraph Resolve(std::string_view paragraph, bool isRightToLeft) const = 0;
};

}  // namespace folioport
