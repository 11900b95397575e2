#pragma once

#include "interfaces/IKwLetterWidths.h"

namespace folioport {

/// Measures with the fonts and stand-ins that the page layout takes.
class CKwLetterWidths : public virtual IKwLetterWidths {
public:
    std::vector<float> WidthsOf(const Font& font, std::u32string_view characters) const override;
};

}  // namespace folioport
