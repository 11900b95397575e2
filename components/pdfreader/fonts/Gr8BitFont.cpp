/*
 * Reads a simple font from its dictionary and answers for the width, text and glyph name of its
 * one-byte codes. The constructor's steps build on each other: standard widths are found through
 * the encoding's names, Type 3 widths are scaled by the font matrix, and the size factor is taken
 * from the finished widths. For text, toUnicode asks the PDF's own map first, then the glyph's
 * name, then the guesses that the settings allow, and lets the settings replace the result.
 */
#include "components/pdfreader/fonts/Gr8BitFont.h"

#include <algorithm>
#include <utility>

#include "components/pdfreader/fonts/entries/ToUnicode.h"
#include "components/pdfreader/fonts/entries/numericGlyphNames.h"
#include "components/pdfreader/fonts/entries/standardFontNames.h"
#include "components/pdfreader/fonts/glyphs/TrueTypeCodes.h"
#include "components/pdfreader/settings/EngineSettings.h"
#include "graphics/fonts/tables/StandardFont.h"
#include "graphics/fonts/tables/glyphNames.h"
#include "platform/text/numbers.h"

namespace folioport::pdfreader {
namespace {

std::uint8_t codeOr(const PdfObject& entry, std::uint8_t otherwise) {
    // A number that doesn't fit is dropped, not wrapped: 300 would otherwise turn into 44.
    return entry.isNumber() && std::in_range<std::uint8_t>(entry.asInt()) ? entry.asInt() : otherwise;
}

std::optional<double> standardWidth(const graphics::StandardFont& font, char32_t character) {
    // The search needs metrics sorted by character, and for a missing one it stops at the next,
    // hence the comparison below.
    const auto metric = std::ranges::lower_bound(font.metrics, character, {}, &graphics::CharacterMetric::character);
    if (metric == font.metrics.end() || metric->character != character) return std::nullopt;
    return metric->width * textUnitsPerGlyphUnit;
}

double sizeFactorOfWidths(std::span<const double> widths) {
    constexpr double narrowestMean = 0.25, widestMean = 2, sizePerWidth = 2;
    double sum = 0;
    for (const double width : widths) sum += std::abs(width);
    // Unused codes have no say in the mean. If all widths are 0 this is 0 divided by 0, which
    // isn't a normal number and leads to a factor of 1.
    const double mean = sum / (widths.size() - std::ranges::count(widths, 0));
    // Widths of 4 and 6 have a mean of 5, so the factor is 10. A mean of 0.5 is that of ordinary
    // letters and leaves 1, as does anything from 0.25 to 2.
    return std::isnormal(mean) && (mean < narrowestMean || mean > widestMean) ? sizePerWidth * mean : 1;
}

// The Mac has the signs of its keys where TeX's fonts have letters, so its PDFs call an "ff" or "α" "↵".
bool isSignOfKey(std::u32string_view text, std::uint8_t code) {
    // The arrow is suspect at any code, the other signs only at control codes.
    return text == U"↵" || (code < ' ' && text.size() == 1 && text[0] >= U'←' && text[0] <= U'➿');
}

// Journals are set in fonts such as "AdvP4C4E74", whose signs are named by their places in TeX's font of symbols.
char32_t signOfJournal(std::string_view fontName, std::string_view glyphName) {
    // The order matters, as the number in the name is the place here: "C0" is the minus and "C6"
    // is "±".
    constexpr std::u32string_view signs = U"−·×∗÷⋄±∓⊕⊖⊗⊘⊙○∘•≍≡⊆⊇≤≥≼≽∼≈⊂⊃≪≫≺≻";
    // Cuts off a subset's prefix. Without a plus sign npos + 1 is 0, which keeps the whole name.
    const std::string_view family = fontName.substr(fontName.find('+') + 1);
    if (!family.starts_with("Adv") || !glyphName.starts_with('C')) return 0;
    const auto place = parseNumber<std::size_t>(glyphName.substr(1));
    return place && *place < signs.size() ? signs[*place] : 0;
}

}  // namespace

Gr8BitFont::Gr8BitFont(const PdfObject& dictionary, GrFontType subtype, FontCache& cache)
    : GrFont(dictionary, FontDescriptor(dictionary.dictGet("FontDescriptor"), subtype), cache) {
    name_ = withoutAlias(writtenName());
    // Without an embedded program the measures of a standard font of that name take the place of
    // the descriptor's.
    if (!descriptor_.program.isStream()) takeStandardMetrics();
    if (const auto matrix = dictionary.dictGet("FontMatrix").firstNumbers<6>()) {
        fontMatrix_ = graphics::Matrix::from(*matrix);
    }
    // Gets the font while it is still being built, so the name, descriptor and matrix have to be
    // set above.
    encoding_ = SimpleEncoding::of(*this);
    hasHexadecimalNames_ = areHexadecimalNames(encoding_.names, settings());
    // Codes that neither the array nor a standard font covers keep this width.
    widths_.fill(descriptor_.missingWidth * textUnitsPerGlyphUnit);
    const PdfObject& widths = dictionary.dictGet("Widths");
    widths.isArray() ? readWidths(widths) : takeStandardWidths();
    if (subtype == GrFontType::Type3) readType3Geometry();
}

void Gr8BitFont::takeStandardMetrics() {
    const graphics::StandardFont* standard = graphics::findStandardFont(name_);
    if (!standard) return;
    std::ranges::transform(standard->box, descriptor_.box.begin(),
                           [](int side) { return side * textUnitsPerGlyphUnit; });
    const auto& [left, bottom, right, top] = standard->box;
    // For a font marked as specific the edges of the box serve as ascent and descent.
    descriptor_.ascent = (standard->isFontSpecific ? top : standard->ascent) * textUnitsPerGlyphUnit;
    descriptor_.descent = (standard->isFontSpecific ? bottom : standard->descent) * textUnitsPerGlyphUnit;
}

void Gr8BitFont::readType3Geometry() {
    descriptor_.box = dictionary().dictGet("FontBBox").firstNumbers<4>().value_or(std::array<double, 4>{});
    type3SizeFactor_ = sizeFactorOfWidths(widths_);
}

void Gr8BitFont::readWidths(const PdfObject& widths) {
    const std::size_t first = codeOr(dictionary().dictGet("FirstChar"), 0);
    const std::size_t last = codeOr(dictionary().dictGet("LastChar"), UINT8_MAX);
    // Type 3 widths are in the font's own units: with 0.01 in the matrix, 50 becomes 0.5.
    const double scale = fontType() == GrFontType::Type3 ? fontMatrix_.a : textUnitsPerGlyphUnit;
    std::optional<double> commonWidth;
    bool allAlike = true;
    // The counter is wider than a byte, or it would wrap after 255 and the loop wouldn't end.
    for (std::size_t code = first; code <= last; ++code) {
        const PdfObject& width = widths.arrayElement(code - first);
        if (!width.isNumber()) continue;
        widths_[code] = width.asNumber() * scale;
        // In a font that calls itself fixed, 0.6, 0 and 0.6 still count as alike; in another the 0
        // is a width like the rest.
        if (widths_[code] == 0 && isFixedWidth()) continue;  // a code that isn't used
        if (!commonWidth) commonWidth = widths_[code];
        allAlike &= widths_[code] == commonWidth;
    }
    // The widths overrule the flag in the dictionary, in both directions.
    descriptor_.flags &= ~FontDescriptor::fixedWidth;
    if (allAlike) descriptor_.flags |= FontDescriptor::fixedWidth;
}

void Gr8BitFont::takeStandardWidths() {
    const graphics::StandardFont* standard = graphics::findStandardFont(name_);
    if (!standard)
        standard = graphics::findStandardFont(standardFontLike(isFixedWidth(), isSerif(), isBold(), isItalic()));
    // The space gets its width even if the encoding doesn't name it.
    widths_[' '] = standardWidth(*standard, ' ').value_or(0);
    for (std::size_t code = 0; code < widths_.size(); ++code) {
        const std::u32string text = textOfName(code);
        // Names that mean no single character, or one the standard font lacks, leave the width as
        // it was.
        if (text.size() == 1) widths_[code] = standardWidth(*standard, text[0]).value_or(widths_[code]);
    }
}

DecodedChar Gr8BitFont::decodeNextChar(std::string_view bytes) const {
    // The caller has to pass at least one byte.
    const std::uint8_t code = bytes.front();
    return {.code = code, .cid = code, .advance = {widths_[code], 0}, .width = widths_[code]};
}

std::u32string Gr8BitFont::toUnicode(std::uint8_t code) const {
    std::u32string text = toUnicodeEntry().lookup(code);
    if (text.empty() && !encoding_.isGiven && toUnicodeEntry().isWhiteSpace(code)) return U" ";
    if (isSignOfKey(text, code)) {
        // The name wins only if it leads beyond ASCII; otherwise the sign from the map stays.
        if (std::u32string named = textOfName(code); !named.empty() && named[0] > '~') text = std::move(named);
    }
    if (text.empty()) text = textByEncoding(code);
    if (const auto replacements = settings().unicodeToUnicode(name_); replacements && !text.empty()) {
        // The first character decides for the whole text.
        text = replacements->lookup(text[0]);
    }
    return isRealText(text) ? text : U"";
}

std::u32string Gr8BitFont::textOfName(std::uint8_t code) const {
    const std::string_view name = encodingName(code);
    // A Type 3 font may have any name, so its name doesn't choose the list of dingbats.
    const bool inDingbats = fontType() != GrFontType::Type3 && name_.find("Dingbats") != name_.npos;
    return name.empty() ? U"" : settings().textForGlyphName(name, inDingbats);
}

std::u32string Gr8BitFont::textByEncoding(std::uint8_t code) const {
    const std::string_view name = encodingName(code);
    if (name.empty() || name == graphics::undefinedGlyphName) return {};
    if (std::u32string text = textOfName(code); !text.empty()) return text;
    if (const char32_t sign = signOfJournal(name_, name)) return {sign};
    // This returns whatever the number is, so the last setting counts only while this one is off.
    if (settings().scalars().mapNumericCharNames) return {numberInGlyphName(name, hasHexadecimalNames_)};
    return settings().scalars().mapUnknownCharNames ? std::u32string(1, code) : U"";
}

std::array<std::uint16_t, 256> Gr8BitFont::buildCodeToGidMap(const graphics::CFontFileTrueType& program) const {
    // Set up once for all 256 codes; the loop then fills every entry of the array, which starts
    // out uninitialised.
    const TrueTypeCodes codes(*this, program);
    std::array<std::uint16_t, 256> glyphs;
    for (std::size_t code = 0; code < glyphs.size(); ++code) glyphs[code] = codes.glyphOf(code);
    return glyphs;
}

const PdfObject& Gr8BitFont::charProc(std::uint8_t code) const {
    const std::string_view name = encodingName(code);
    return name.empty() ? PdfObject::null() : dictionary().dictGet("CharProcs").dictGet(name);
}

}  // namespace folioport::pdfreader
