/*
 * Turns the text of a font dictionary into a parsed font and reads back its characters, glyphs and
 * text. The fixture wraps the entries in a one-page PDF, fetches the dictionary from it and hands
 * it to a shared FontCache.
 */
#pragma once

#include <deque>

#include "components/pdfreader/fonts/FontCache.h"
#include "components/pdfreader/fonts/GlyphSource.h"
#include "tests/components/pdfreader/PdfText.h"
#include "tests/components/pdfreader/settings/SettingsTest.h"

namespace folioport::pdfreader {

inline std::vector<DecodedChar> decodedChars(const GrFont& font, std::string_view bytes) {
    std::vector<DecodedChar> characters;
    // Every decoded length must be above zero and within what is left, or this loop would not end
    // or would cut too much.
    for (; !bytes.empty(); bytes.remove_prefix(characters.back().length))
        characters.push_back(font.decodeNextChar(bytes));
    return characters;
}

inline const FoundGlyph& glyphOf(const GrFont& font, std::string_view bytes) {
    return font.glyphs().glyphFor(font.decodeNextChar(bytes));
}

// The text is that of the glyph found and not the font's own textOf, so replacements such as
// U+FFFD show up here.
inline std::string textShown(const GrFont& font, std::string_view bytes) {
    std::string text;
    for (const DecodedChar& character : decodedChars(font, bytes)) text += font.glyphs().glyphFor(character).text;
    return text;
}

/// The entries of a composite font, from those of its two dictionaries.
inline std::string composite(const std::string& entries, const std::string& descendantEntries) {
    return "/Subtype /Type0 " + entries + " /DescendantFonts [<< " + descendantEntries + " >>]";
}

/// Makes fonts from the text of their dictionaries.
class FontsTest : public SettingsTest {
protected:
    /// The streams are the objects from 4 on.
    const PdfObject& dictionary(const std::string& entries, const std::vector<std::string>& streams = {}) {
        std::vector<std::string> objects{"<< " + entries + " >>"};
        for (const std::string& bytes : streams) objects.push_back(streamText("", bytes));
        // The dictionary is object 3. A deque does not move its elements when it grows, so
        // references returned earlier stay valid.
        return fetched(documents_.emplace_back(MemoryStream::owning(onePageFile("", objects))), 3);
    }

    const GrFont& font(const std::string& entries, const std::vector<std::string>& streams = {}) {
        // The result is dereferenced unchecked, so the entries must describe something the cache
        // accepts as a font.
        return *cache_.find(dictionary(entries, streams));
    }

    // The order of these members matters: the cache is built from the settings and is destroyed
    // before the documents whose dictionaries it was given.
    std::deque<PdfDocument> documents_;
    const EngineSettings settings_{pdfrc("")};
    FontCache cache_{settings_};
};

}  // namespace folioport::pdfreader
