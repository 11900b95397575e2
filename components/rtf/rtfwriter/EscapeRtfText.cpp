#include "components/rtf/rtfwriter/EscapeRtfText.h"

#include <algorithm>
#include <array>
#include <optional>

#include "components/rtf/words/characterSets.h"
#include "components/rtf/words/fields.h"
#include "platform/text/CodePage.h"
#include "platform/text/hexadecimal.h"
#include "platform/text/utf8.h"

namespace folioport::rtf {
namespace {

constexpr auto isPlain = [] {
    std::array<bool, 256> table{};
    for (int byte = ' '; byte < 0x80; ++byte) table[byte] = byte != '\\' && byte != '{' && byte != '}';
    return table;
}();

std::size_t plainLength(std::string_view text) {
    std::size_t length = 0;
    while (length < text.size() && isPlain[static_cast<unsigned char>(text[length])]) ++length;
    return length;
}

int documentPage(const RtfDocumentProperty& property) {
    switch (property.CharacterSet.value_or(0)) {
        case RtfDocumentProperty::Macintosh: return 10000;
        case RtfDocumentProperty::Pc437: return 437;
        case RtfDocumentProperty::Pc850: return 850;
        default: return static_cast<int>(property.AnsiCodePage.value_or(1252));
    }
}

// The code page of a font, 0 where nothing tells it for certain.
int fontPage(const RtfFont* font) {
    if (!font) return 0;
    if (font->CharacterSet.has_value()) return CharsetToCodepage(font->CharacterSet);
    return static_cast<int>(std::max<std::int64_t>(font->CodePage.value_or(0), 0));
}

void appendByte(std::string& rtf, std::string_view byte) {
    rtf += "\\'";
    appendHexadecimal(rtf, byte);
}

// The letters beyond ASCII of one text.
class Letters {
public:
    Letters(const RtfDocument& document, const RtfCharProperty* property) {
        const int page = documentPage(document.Property);
        const int own = property ? fontPage(document.Fonts.GetFont(property->Font)) : page;
        usesBytes_ = own == page;
        if (own != 0) page_ = &CodePage::of(own);
    }

    void append(std::string& rtf, char32_t character) {
        byte_.clear();
        const bool hasByte = page_ && page_->encode(character, byte_) && byte_.size() == 1;
        if (hasByte && usesBytes_) return appendByte(rtf, byte_);
        if (character > 0xFFFF) {
            appendUnit(rtf, 0xD7C0 + (character >> 10));
            rtf += noByte;
            character = 0xDC00 | (character & 0x3FF);
        }
        appendUnit(rtf, character);
        if (hasByte) {
            appendByte(rtf, byte_);
        } else {
            rtf += noByte;
        }
    }

private:
    // What programs show that know no numbers. Without the blank some take it for the end of the number.
    static constexpr std::string_view noByte = " *";

    // RTF has numbers of 16 bits with a sign.
    static void appendUnit(std::string& rtf, char32_t unit) { appendWord(rtf, "u", static_cast<std::int16_t>(unit)); }

    const CodePage* page_ = nullptr;
    bool usesBytes_ = false;
    std::string byte_;
};

}  // namespace

void EscapeRtfText(std::string& rtf, std::string_view text, const RtfDocument& document,
                   const RtfCharProperty* property) {
    std::optional<Letters> letters;
    while (true) {
        const std::size_t length = plainLength(text);
        rtf += text.substr(0, length);
        text.remove_prefix(length);
        if (text.empty()) return;
        if (static_cast<signed char>(text.front()) < 0) {
            if (!letters) letters.emplace(document, property);
            letters->append(rtf, takeCharacter(text));
            continue;
        }
        if (text.front() == '\t') {
            rtf += "\\tab ";
        } else if (text.front() > ' ') {
            appendByte(rtf, text.substr(0, 1));
        }
        text.remove_prefix(1);
    }
}

}  // namespace folioport::rtf
