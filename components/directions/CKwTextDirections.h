#pragma once

#include "interfaces/IKwTextDirections.h"

namespace folioport {

/// ICU's bidirectional algorithm.
class CKwTextDirections : public virtual IKwTextDirections {
public:
    Paragraph Resolve(std::string_view paragraph, bool isRightToLeft) const override;
};

}  // namespace folioport
