/*
 * Finds the glyph name for each of the 256 codes of a simple font. A base encoding named in the
 * dictionary comes first; without one the names come from the embedded program, then from a
 * located file, then from what the font's name or type suggests. The "Differences" are laid over
 * the result last, as they change single codes of whichever base was found. The flags record where
 * the names came from, which the names alone can't show.
 */
#include "components/pdfreader/fonts/entries/SimpleEncoding.h"

#include <algorithm>

#include "components/pdfreader/fonts/FontProgram.h"
#include "components/pdfreader/fonts/GrFont.h"
#include "components/pdfreader/objects/PdfArray.h"
#include "graphics/fonts/files/CFontFileTrueType.h"
#include "graphics/fonts/tables/StandardFont.h"
#include "graphics/fonts/tables/baseEncodings.h"

namespace folioport::pdfreader {
namespace {

using graphics::BaseEncoding;

// Any other name, "StandardEncoding" too, gives nothing, and the caller falls back on the built-in
// encoding.
std::optional<BaseEncoding> baseEncodingNamed(std::string_view name) {
    if (name == "MacRomanEncoding") return BaseEncoding::macRoman;
    if (name == "MacExpertEncoding") return BaseEncoding::macExpert;
    if (name == "WinAnsiEncoding") return BaseEncoding::winAnsi;
    return std::nullopt;
}

BaseEncoding encodingOfStandardFont(std::string_view name) {
    if (name == "Symbol") return BaseEncoding::symbol;
    return name == "ZapfDingbats" ? BaseEncoding::zapfDingbats : BaseEncoding::standard;
}

/// Whether its tables of characters all are in Mac Roman.
bool isMacintoshFont(const FontProgram& program) {
    constexpr int macintosh = 1, roman = 0;
    const graphics::CFontFileTrueType* tables = program.tables();
    // The count is checked because all_of is true for an empty list, which would make a font
    // without tables a Macintosh one.
    return tables && tables->cmapCount() > 0 && std::ranges::all_of(tables->cmaps(), [](const auto& cmap) {
               return cmap.platform == macintosh && cmap.encoding == roman;
           });
}

SimpleEncoding encodingOfProgram(const FontProgram& program) {
    const graphics::EncodingNames& standard = glyphNamesOf(BaseEncoding::standard);
    if (program.kind() == FontProgram::Kind::trueType)
        return {glyphNamesOf(isMacintoshFont(program) ? BaseEncoding::macRoman : BaseEncoding::winAnsi)};
    if (!program.encodingNames()) return {standard};
    SimpleEncoding encoding{*program.encodingNames()};
    // Only for CFF are codes without a name filled from the standard encoding; programs of other
    // kinds keep their gaps.
    if (program.kind() != FontProgram::Kind::cff) return encoding;
    for (std::size_t code = 0; code < standard.size(); ++code) {
        if (encoding.names[code].empty()) encoding.names[code] = standard[code];
    }
    return encoding;
}

// Names taken from a program or guessed from the type leave isGiven false; only those of a
// standard font set it.
SimpleEncoding builtInEncodingOf(const GrFont& font) {
    if (const FontProgram* program = font.embeddedProgram()) return encodingOfProgram(*program);
    if (const FontProgram* program = font.locatedProgram()) return encodingOfProgram(*program);
    if (graphics::findStandardFont(font.baseName())) {
        return {.names = glyphNamesOf(encodingOfStandardFont(font.baseName())), .isGiven = true};
    }
    return {glyphNamesOf(font.fontType() == GrFontType::TrueType ? BaseEncoding::winAnsi : BaseEncoding::standard)};
}

// A number sets the code and each name after it takes the next one: [65 /A /B 200 /C] names the
// codes 65, 66 and 200. Names before any number start at 0.
void applyDifferences(graphics::EncodingNames& names, const PdfArray& differences) {
    std::int64_t code = 0;
    for (const PdfObject& element : differences.elements()) {
        if (element.isNumber()) code = element.asInt();
        if (!element.isName()) continue;
        if (code >= 0 && code < std::ssize(names)) names[code] = element.asName();
        // Counts on even when the code was out of range, so that later names keep their places:
        // after -1 the second name goes to code 0.
        ++code;
    }
}

}  // namespace

SimpleEncoding SimpleEncoding::of(const GrFont& font) {
    const PdfObject& entry = font.dictionary().dictGet("Encoding");
    const auto base = baseEncodingNamed((entry.isName() ? entry : entry.dictGet("BaseEncoding")).asName());
    SimpleEncoding encoding =
        base ? SimpleEncoding{glyphNamesOf(*base), true, base == BaseEncoding::macRoman} : builtInEncodingOf(font);
    if (const PdfObject& differences = entry.dictGet("Differences"); differences.isArray()) {
        applyDifferences(encoding.names, differences.asArray());
        encoding.isGiven = true;
    }
    return encoding;
}

}  // namespace folioport::pdfreader
