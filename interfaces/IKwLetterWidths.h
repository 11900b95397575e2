#pragma once

#include <string_view>
#include <vector>

#include "platform/object/IUnknown.h"

namespace folioport {

/// How wide letters are drawn (class CKwLetterWidths). It is a component, so that the libraries for fonts are loaded
/// only for a text whose widths count.
class IKwLetterWidths : public virtual IUnknown {
public:
    struct Font {
        enum class Kind { unknown, serif, sans, mono };

        std::string_view family;
        Kind kind = Kind::unknown;  // chooses what stands for an unknown family
        bool bold = false;
        bool italic = false;
    };

    /// Each character alone, as a share of the font's size. Nothing when no font is installed.
    virtual std::vector<float> WidthsOf(const Font& font, std::u32string_view characters) const = 0;
};

}  // namespace folioport
