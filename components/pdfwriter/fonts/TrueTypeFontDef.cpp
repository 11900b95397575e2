/*
 * Loads one face and works out what a PDF font needs to know of it: the cmaps for finding glyphs,
 * and a descriptor with metrics and flags. load() checks the file before it constructs anything,
 * and the constructor then fills the descriptor step by step. Lengths in the descriptor are
 * thousandths of the font's size, converted from the units of the file.
 */
#include "components/pdfwriter/fonts/TrueTypeFontDef.h"

#include <algorithm>

#include "components/pdfwriter/file/CPdfError.h"
#include "graphics/fonts/tables/encodings.h"
#include "platform/files/bigEndian.h"

namespace folioport::pdfwriter {
namespace {

using graphics::CFontFileTrueType;

constexpr std::size_t mostFontTables = 625;
// Symbol fonts place their byte codes from here on, so 0x41 is found at 0xF041.
constexpr char32_t symbolCodeBase = 0xF000;

// Where the fields lie in their tables.
constexpr int hheaAscender = 4;
constexpr int hheaDescender = 6;
// The upper half of a 16.16 number, thus whole degrees rounded down: -12.5 reads as -13.
constexpr int postItalicAngle = 4;
// The lower half of a 32-bit field, enough to tell 0 from 1.
constexpr int postFixedPitch = 14;
constexpr int os2Panose = 32;
constexpr int os2XHeight = 86;
constexpr int os2CapHeight = 88;

// The two particular faults are checked first, as the last check would report them as a general
// one. It also makes sure that the units per em are above 0, since widths and metrics are divided
// by them.
std::unique_ptr<CFontFileTrueType> parseTrueType(const FontFile& source) {
    using enum CFontFileTrueType::Fault;
    auto fault = none;
    auto file = CFontFileTrueType::fromFontFile(source, &fault);
    require(fault != noSuchFace, CPdfError::invalidCollectionIndex);
    require(fault != missingTable, CPdfError::trueTypeMissingTable);
    require(file && file->tables().size() <= mostFontTables && file->unitsPerEm() > 0 && file->glyphCount() > 0,
            CPdfError::trueTypeInvalidFormat);
    return file;
}

}  // namespace

std::unique_ptr<TrueTypeFontDef> TrueTypeFontDef::load(const std::shared_ptr<const FontFile>& source,
                                                       const std::string& otherName) {
    auto file = parseTrueType(*source);
    auto face = FaceInspector::open(source);
    require(face.has_value(), CPdfError::trueTypeInvalidFormat);
    const std::string family = face->familyName(), style = face->styleName();
    // A face without names, loaded with the other name "Unnamed", becomes "Unnamed,Regular".
    const std::string name = (family.empty() ? otherName : family) + "," + (style.empty() ? "Regular" : style);
    return std::unique_ptr<TrueTypeFontDef>(new TrueTypeFontDef(name, std::move(file), std::move(*face)));
}

TrueTypeFontDef::TrueTypeFontDef(std::string name, std::unique_ptr<CFontFileTrueType> file, FaceInspector face)
    : CPdfFontDef(std::move(name)), file_(std::move(file)), face_(std::move(face)), unitsPerEm_(file_->unitsPerEm()) {
    // The cmaps come first: the metrics may have to look up a letter through them, and the flags
    // depend on which were found.
    chooseCmaps();
    readMetrics();
    readFlags();
}

void TrueTypeFontDef::chooseCmaps() {
    // The first two reach characters beyond U+FFFF, so they win over the others. Once an index is
    // found, the test for a negative one keeps it.
    constexpr std::pair<int, int> widestFirst[] = {{3, 10}, {0, 4}, {3, 1}, {0, 3}, {0, 2}, {0, 1}, {0, 0}};
    for (const auto& [platform, encoding] : widestFirst) {
        if (unicodeCmap_ < 0) unicodeCmap_ = file_->cmapIndexOf(platform, encoding);
    }
    symbolCmap_ = file_->cmapIndexOf(3, 0);
    macRomanCmap_ = file_->cmapIndexOf(1, 0);
}

void TrueTypeFontDef::readMetrics() {
    const auto [left, bottom, right, top] = file_->fontBox();
    // scaled() cuts off towards zero, unlike GlyphWidth(), which rounds: -434 of 2048 units gives
    // -211, not -212.
    descriptor_.box = {double(scaled(left)), double(scaled(bottom)), double(scaled(right)), double(scaled(top))};
    descriptor_.ascent = scaled(tableField("hhea", hheaAscender));
    descriptor_.descent = scaled(tableField("hhea", hheaDescender));
    descriptor_.capHeight = letterHeight(os2CapHeight, 'H');
    descriptor_.xHeight = letterHeight(os2XHeight, 'x');
    descriptor_.italicAngle = tableField("post", postItalicAngle);
    descriptor_.missingWidth = GlyphWidth(0);
}

void TrueTypeFontDef::readFlags() {
    constexpr int latinText = 2, firstSerifStyle = 2, lastSerifStyle = 10;
    // The first two bytes of the PANOSE numbers, read as one. 0x020B is Latin text with serif
    // style 11, beyond the range of the serifs.
    const int panose = tableField("OS/2", os2Panose), kind = panose >> 8, serifStyle = panose & 0xFF;
    if (kind == latinText && serifStyle >= firstSerifStyle && serifStyle <= lastSerifStyle) {
        descriptor_.flags |= FontDescriptor::serif;
    }
    if (tableField("post", postFixedPitch) != 0) descriptor_.flags |= FontDescriptor::fixedPitch;
    // Without a Unicode cmap the codes of a symbol font have no standard meaning.
    if (unicodeCmap_ < 0 && symbolCmap_ >= 0) descriptor_.makeSymbolic();

    const std::string style = face_.styleName();
    const auto says = [&](const char* word) { return style.find(word) != std::string::npos; };
    // "Regular" ends the search, whatever else the style says. "Bold Italic" gets both flags.
    if (says("Regular")) return;
    if (says("Bold")) descriptor_.flags |= FontDescriptor::forceBold;
    if (says("Italic") || says("Oblique")) descriptor_.flags |= FontDescriptor::italic;
}

/// A signed 16-bit number; 0 when the font lacks it.
int TrueTypeFontDef::tableField(std::string_view tag, int position) const {
    // The cast gives the sign back: 0xFF38 is -200, as a descender needs it.
    return static_cast<std::int16_t>(bigEndianAt(file_->tableBytes(tag), position, 2));
}

// OS/2 tables before version 2 end ahead of these fields. The height is then measured from the
// letter's outline, or is 0 when the font lacks the letter.
int TrueTypeFontDef::letterHeight(int fieldOfOs2, char32_t letter) const {
    if (const int height = tableField("OS/2", fieldOfOs2)) return scaled(height);
    const std::uint16_t glyph = GlyphForUnicode(letter);
    return glyph == 0 ? 0 : scaled(face_.glyphTop(glyph));
}

// Goes from the surest cmap to the least: Unicode, then the symbol cmap with the character itself,
// then with its place in the symbol range, which only a character up to 0xFF can have. Glyph 0
// counts as not found and leads on to the next.
std::uint16_t TrueTypeFontDef::GlyphForUnicode(char32_t character) const {
    if (const auto glyph = file_->glyphForCode(unicodeCmap_, character)) return glyph;
    if (const auto glyph = file_->glyphForCode(symbolCmap_, character)) return glyph;
    if (character <= UINT8_MAX) {
        if (const auto glyph = file_->glyphForCode(symbolCmap_, symbolCodeBase + character)) return glyph;
    }
    const auto& macRoman = graphics::macRomanEncoding;
    // The Mac cmap is asked by byte code, so the encoding is searched backwards: the character's
    // index in it is the code.
    const auto code = std::ranges::find(macRoman, character);
    return code == macRoman.end() ? 0 : file_->glyphForCode(macRomanCmap_, code - macRoman.begin());
}

}  // namespace folioport::pdfwriter
