#pragma once

#include "interfaces/IKwCharsetDetector.h"

namespace folioport {

/// ICU's detector of encodings.
class CKwCharsetDetector : public virtual IKwCharsetDetector {
public:
    Match Detect(std::string_view sample) const override;
};

}  // namespace folioport
