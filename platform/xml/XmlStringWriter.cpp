#include "platform/xml/XmlStringWriter.h"

#include <algorithm>
#include <array>

#include "platform/files/BufferedFileWriter.h"
#include "platform/text/utf8.h"

namespace folioport {

namespace {

/// ASCII characters that go out as they are.
constexpr auto plain = [] {
    std::array<bool, 256> table{};
    for (int character = 0x20; character < 0x80; ++character) table[character] = true;
    for (const char special : {'&', '<', '>', '"', '\''}) table[special] = false;
    return table;
}();

std::string_view escapeOf(char character) {
    switch (character) {
        case '&': return "&amp;";
        case '<': return "&lt;";
        case '>': return "&gt;";
        case '"': return "&quot;";
        case '\'': return "&apos;";
        case '\t': return "&#9;";
        case '\n': return "&#10;";
        case '\r': return "&#13;";
        default: return {};
    }
}

}  // namespace

void appendXml(std::string& xml, std::string_view text) {
    const char* copied = text.data();
    const char* const end = text.data() + text.size();
    const auto needsLook = [](char byte) { return !plain[static_cast<unsigned char>(byte)]; };
    for (const char* at = copied; (at = std::find_if(at, end, needsLook)) != end;) {
        std::string_view replacement;
        const char* next = at + 1;
        if (static_cast<signed char>(*at) >= 0) {
            replacement = escapeOf(*at);
        } else {
            std::string_view rest(at, end - at);
            const char32_t character = takeCharacter(rest);
            next = rest.data();
            const bool isBroken = character == replacementCharacter && next == at + 1;
            if (!isBroken && character != 0xFFFE && character != 0xFFFF) {
                at = next;
                continue;
            }
            if (isBroken) replacement = "\xEF\xBF\xBD";
        }
        xml.append(copied, at - copied);
        xml += replacement;
        copied = at = next;
    }
    xml.append(copied, end - copied);
}

std::string EscapeXml(std::string_view text) {
    std::string xml;
    xml.reserve(text.size());
    appendXml(xml, text);
    return xml;
}

bool fitsIntoXml(std::string_view text) {
    return isUtf8(text) && std::ranges::none_of(text, [](char character) {
               const auto code = static_cast<unsigned char>(character);
               return (code < 0x20 && escapeOf(character).empty()) || code == 0x7F;
           });
}

void appendAttribute(std::string& xml, std::string_view name, std::string_view value) {
    xml += ' ';
    xml += name;
    xml += "=\"";
    appendXml(xml, value);
    xml += '"';
}

void XmlStringWriter::writeNodeBegin(std::string_view name, bool attributesFollow) {
    xml_ += '<';
    xml_ += name;
    if (!attributesFollow) xml_ += '>';
}

void XmlStringWriter::writeNodeEnd(std::string_view name, bool emptyElement, bool endOfElement) {
    if (emptyElement) {
        xml_ += endOfElement ? " />" : ">";
        return;
    }
    xml_ += "</";
    xml_ += name;
    xml_ += '>';
}

void XmlStringWriter::saveToFile(const std::filesystem::path& file) const { replaceFile(file, xml_); }

}  // namespace folioport
