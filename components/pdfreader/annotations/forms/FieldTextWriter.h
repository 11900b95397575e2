#pragma once

#include <span>

#include "components/pdfreader/annotations/forms/DefaultAppearance.h"
#include "components/pdfreader/annotations/forms/FieldFonts.h"
#include "components/pdfreader/annotations/forms/WidgetBox.h"

namespace folioport::pdfreader {

struct FieldCharacter {
    char32_t character;
    FieldGlyph glyph;
};
using FieldText = std::vector<FieldCharacter>;

/// The font's name for glyphs that are of a stand-in.
inline constexpr std::string_view standInFontTag = "StandIn";

/// Lays the text of a field out in its widget, and writes the operators that show it.
class FieldTextWriter {
public:
    enum class Alignment { left, centered, right };
    struct ListEntry {
        FieldText text;
        bool isSelected = false;
    };

    FieldTextWriter(std::string& content, const WidgetBox& box, DefaultAppearance operators, Alignment alignment)
        : content_(content), box_(box), operators_(std::move(operators)), alignment_(alignment) {}

    void writeLine(const FieldText& text);
    void writeLines(const FieldText& text);
    /// One character in each of so many cells.
    void writeComb(const FieldText& text, int cells);
    void writeList(std::span<const ListEntry> entries, std::size_t first);

private:
    using Characters = std::span<const FieldCharacter>;

    double lineLimit() const;
    /// The size of the operators, or for 0 the one that fits, which they then have.
    double settleSize(double fitting);
    double sizeForWidth(double widthAtSizeOne) const;
    double sizeForLines(Characters text) const;
    double startOf(double lineWidth) const;
    double middleBaseline(double size) const;
    void begin(double x, double y);
    void show(Characters text);
    void showCodes(Characters text);
    void end();

    std::string& content_;
    WidgetBox box_;
    DefaultAppearance operators_;
    Alignment alignment_;
};

}  // namespace folioport::pdfreader
