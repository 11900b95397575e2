#include "components/rtf/reader/destinations/RtfFontTableReader.h"

#include "components/rtf/reader/destinations/TextReader.h"
#include "components/rtf/words/fields.h"
#include "platform/text/CodePage.h"
#include "platform/text/utf8.h"

namespace folioport::rtf {
namespace {

struct CharacterSetEnding {
    int characterSet;
    std::string_view ending;
};

constexpr CharacterSetEnding characterSetEndings[] = {
    {0, " western"},    {161, " greek"},  {162, " tur"}, {163, " (vietnamese)"}, {177, " (hebrew)"},
    {178, " (arabic)"}, {186, " baltic"}, {204, " cyr"}, {222, " (thai)"},       {238, " ce"}};

/// Word and WordPad list a font once for each character set, and "Calibri CE" or "Calibri CYR" is Calibri. Where a font
/// really has such a name, it is found by the alternative one.
void removeCharacterSet(RtfFont& font) {
    for (const auto& [characterSet, ending] : characterSetEndings) {
        if (font.CharacterSet != characterSet || !lowerCase(font.Name).ends_with(ending)) continue;
        if (font.AlternativeName.empty()) font.AlternativeName = font.Name;
        font.Name.resize(font.Name.size() - ending.size());
    }
}

}  // namespace

bool RtfFontTableReader::ExecuteCommand(const Word& word, Number parameter) {
    if (word.id == "panose"_word) return readText(reader_, font_.Panose);
    if (word.id == "falt"_word) return readText(reader_, font_.AlternativeName);
    if (!setField(font_, word, parameter)) return false;
    // The name is written in the font's own character set, unless that has symbols only.
    if (word.id == "fcharset"_word || word.id == "cpg"_word) {
        constexpr int symbolPage = 42;
        const CodePage& page = reader_.codePageOf(&font_);
        reader_.fixCodePage(page.number() == symbolPage ? nullptr : &page);
    }
    return true;
}

void RtfFontTableReader::ExecuteText(std::string_view text) {
    for (const char letter : text)
        if (letter != ';') font_.Name += letter;
    if (text.find(';') == std::string_view::npos) return;
    constexpr std::size_t longestName = 255;                          // texts in other formats repeat it for each run
    font_.Name = validUtf8(trim(font_.Name).substr(0, longestName));  // a blank may stand before it
    removeCharacterSet(font_);
    reader_.document().Fonts.DirectAddItem(std::move(font_));
    font_ = {};
    font_.Pitch = RtfFont::DefaultPitch;
    reader_.fixCodePage(nullptr);
}

void RtfFontTableReader::ExitReader() {
    reader_.fixCodePage(nullptr);
    reader_.forgetCodePages();
}

}  // namespace folioport::rtf
