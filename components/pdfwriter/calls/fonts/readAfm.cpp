/*
 * Parses an AFM file by cutting pieces off the front of a view. readAfm() checks the opening word,
 * collects the facts up to the glyph section, then reads as many glyph lines as that section
 * announces. The order matters: whether glyph names may be dingbats depends on the encoding scheme
 * among the facts.
 */
#include "components/pdfwriter/calls/fonts/readAfm.h"

#include <algorithm>

#include "components/pdfwriter/file/CPdfError.h"
#include "graphics/fonts/tables/glyphNames.h"
#include "platform/text/numbers.h"
#include "platform/text/utf8.h"

namespace folioport::pdfwriter {
namespace {

constexpr std::size_t longestAfmLine = 511;
constexpr std::size_t longestAfmName = 127;

constexpr std::pair<std::string_view, int FontDescriptor::*> afmNumbers[] = {
    {"ItalicAngle", &FontDescriptor::italicAngle},
    {"CapHeight", &FontDescriptor::capHeight},
    {"XHeight", &FontDescriptor::xHeight},
    {"Ascender", &FontDescriptor::ascent},
    {"Descender", &FontDescriptor::descent},
    {"StdHW", &FontDescriptor::stemH},
    {"StdHV", &FontDescriptor::stemV},
    {"StdVW", &FontDescriptor::stemV}};

/// Takes off what stands before the next separator, after those that `text` begins with.
std::string_view takeUpTo(std::string_view& text, std::string_view separators) {
    // Text of nothing but separators leaves an empty piece, which callers take as the end. The
    // separator after a piece stays in `text` until the next call: "  C 32" split at spaces gives
    // "C" and leaves " 32".
    text.remove_prefix(std::min(text.find_first_not_of(separators), text.size()));
    const std::string_view piece = text.substr(0, text.find_first_of(separators));
    text.remove_prefix(piece.size());
    return piece;
}

std::string_view takeAfmLine(std::string_view& text) {
    // Skipping leading separators also passes over blank lines and the second half of "\r\n".
    const std::string_view line = takeUpTo(text, "\r\n");
    require(!line.empty(), CPdfError::endOfStream);
    require(line.size() <= longestAfmLine, CPdfError::lineContinues);
    return line;
}

// The length is given because the separators include a null byte, at which a plain literal would
// end.
std::string_view takeAfmWord(std::string_view& line) { return takeUpTo(line, std::string_view(" \t\f;\0", 5)); }

// Numbers are held to 16 bits, so 40000 becomes 32767.
int takeAfmNumber(std::string_view& line) { return std::clamp(leadingNumber(takeAfmWord(line)), INT16_MIN, INT16_MAX); }

void readAfmFact(Type1Metrics& font, std::string_view key, std::string_view values) {
    FontDescriptor& descriptor = font.descriptor;
    const std::string_view text = trim(values);
    if (key == "FontName") font.name = text;
    if (key == "CharacterSet") font.characterSet = text;
    if (key == "EncodingScheme") font.isFontSpecific = text == "FontSpecific";
    if (key == "Weight" && text == "Bold") descriptor.flags |= FontDescriptor::forceBold;
    if (key == "IsFixedPitch" && text == "true") descriptor.flags |= FontDescriptor::fixedPitch;
    if (key == "FontBBox") {
        for (double* side :
             {&descriptor.box.left, &descriptor.box.bottom, &descriptor.box.right, &descriptor.box.top}) {
            *side = takeAfmNumber(values);
        }
    }
    // A key that matches nothing is ignored, so unknown lines do no harm.
    for (const auto& [name, member] : afmNumbers) {
        if (key == name) descriptor.*member = takeAfmNumber(values);
    }
}

/// Reads up to the line that begins the glyphs, and answers their count.
int readAfmFacts(Type1Metrics& font, std::string_view& text) {
    while (true) {
        std::string_view line = takeAfmLine(text);
        const std::string_view key = takeAfmWord(line);
        if (key == "StartCharMetrics") return leadingNumber(line);
        readAfmFact(font, key, line);
    }
}

// From "C 65 ; WX 722 ; N A ;" come code 65, width 722 and the name "A", thus U+0041. Fields
// between the width and the name are skipped.
Type1Metrics::Glyph readAfmGlyph(std::string_view line, bool mayBeDingbat) {
    require(takeAfmWord(line) == "C", CPdfError::invalidCharMetricsData);
    const int code = takeAfmNumber(line);
    require(takeAfmWord(line) == "WX", CPdfError::invalidAfmWidths);
    const int width = takeAfmNumber(line);
    while (!line.empty() && takeAfmWord(line) != "N") continue;
    const std::string_view name = takeAfmWord(line).substr(0, longestAfmName);

    // Without a name the code serves as the character, and -1 becomes 0 for unknown.
    char32_t character = name.empty() ? std::max(code, 0) : graphics::GlyphNameToUnicode(name);
    if (character == 0 && mayBeDingbat) character = graphics::dingbatNameToUnicode(name);
    return {character, code, width, std::string(name)};
}

}  // namespace

Type1Metrics readAfm(std::string_view text) {
    // The version number stays behind in the text; readAfmFacts() meets it as a line with an
    // unknown key and passes over it.
    require(takeUpTo(text, " \t\f\r\n") == "StartFontMetrics", CPdfError::invalidAfmHeader);
    Type1Metrics font;
    const int glyphCount = readAfmFacts(font, text);
    if (font.descriptor.italicAngle != 0) font.descriptor.flags |= FontDescriptor::italic;

    for (int glyph = 0; glyph < glyphCount; ++glyph) {
        font.glyphs.push_back(readAfmGlyph(takeAfmLine(text), font.isFontSpecific));
    }
    return font;
}

}  // namespace folioport::pdfwriter
