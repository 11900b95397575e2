/*
 * Collects the usable annotations of a page and gives the form's widgets their appearances within
 * a limit on the total work. Each annotation is matched to its field through the FieldMap and then
 * decides for itself whether it needs a new appearance. Callers without real fonts get
 * GuessedFieldFonts, which measures text roughly without opening a font.
 */
#include "components/pdfreader/annotations/PdfAnnotList.h"

#include "components/pdfreader/annotations/annotationsIn.h"
#include "components/pdfreader/annotations/forms/FieldFonts.h"
#include "components/pdfreader/annotations/forms/FieldMap.h"
#include "graphics/fonts/tables/encodings.h"

namespace folioport::pdfreader {

namespace {

/// What can be said of a font without reading it.
class GuessedFieldFonts final : public FieldFonts {
public:
    std::optional<FieldGlyph> glyphOf(const PdfObject&, char32_t character) override {
        const graphics::Encoding& encoding = graphics::winAnsiEncoding;
        // The position in the table is the code, so 'A' is found at 65; for a character that
        // stands there twice, the lower code wins.
        const auto found = std::ranges::find(encoding, character);
        if (found == encoding.end()) return std::nullopt;
        return FieldGlyph{{static_cast<char>(found - encoding.begin())}, width};
    }
    std::optional<FieldGlyph> standInFor(const PdfObject&, char32_t) override { return std::nullopt; }
    // Not needed for a real font: standInFor() offers no glyph, so a FieldAppearance collects no
    // widths to ask for one with.
    PdfObject standInFont(const PdfObject&, const StandInWidths&) override { return {}; }
    double widthOf(const PdfObject&, std::uint8_t) override { return width; }

private:
    static constexpr double width = 0.5;
};

}  // namespace

PdfAnnotList::PdfAnnotList(const PdfObject& annotations) {
    for (const PdfObject& dictionary : annotationsIn(annotations))
        if (PdfAnnot annotation(dictionary); annotation.isOk()) annotations_.push_back(std::move(annotation));
}

void PdfAnnotList::buildFieldAppearances(const FieldMap& fields, FieldFonts* fonts) {
    constexpr std::size_t mostEffort = 64 << 20;       // beyond it, widgets stay as the file has them
    constexpr std::size_t effortOfAncestor = 1 << 10;  // each look-up may search all of them
    GuessedFieldFonts guessed;
    std::size_t effort = 0;
    // The effort is checked before each widget, so the last one may go past the limit. Ancestors
    // count even where nothing is generated: a field with three adds 3072.
    for (PdfAnnot& annotation : annotations_)
        if (const FormField* field = fields.fieldOf(annotation.dictionary()); field && effort < mostEffort)
            effort += annotation.buildFieldAppearance(*field, fonts ? *fonts : guessed) +
                      effortOfAncestor * field->ancestorCount();
}

}  // namespace folioport::pdfreader
