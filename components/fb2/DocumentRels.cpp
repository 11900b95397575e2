#include "components/fb2/DocumentRels.h"

#include <utility>

#include "platform/text/percentEncoding.h"
#include "platform/xml/XmlStringWriter.h"

namespace folioport::fb2 {

namespace {

bool isOneOf(char character, std::string_view characters) {
    return characters.find(character) != std::string_view::npos;
}

bool isEscape(std::string_view text) {
    constexpr std::string_view digits = "0123456789ABCDEFabcdef";
    return text.size() >= 3 && text[0] == '%' && isOneOf(text[1], digits) && isOneOf(text[2], digits);
}

/// The address with every character that a URI may not hold as %XX.
std::string uriOf(std::string_view address) {
    std::string uri;
    bool hasFragment = false;
    for (std::size_t at = 0; at < address.size(); ++at) {
        const char character = address[at];
        const auto byte = static_cast<unsigned char>(character);
        bool isAllowed = byte > 0x20 && byte < 0x7F && !isOneOf(character, "\"<>\\^`{|}");
        if (character == '%') isAllowed = isEscape(address.substr(at));
        if (character == '#') isAllowed = !std::exchange(hasFragment, true);
        if (isAllowed) {
            uri += character;
        } else {
            uri += percentEncoded(character);
        }
    }
    return uri;
}

}  // namespace

std::string DocumentRels::AddImageRelationship(std::string_view file) {
    return add("image", "media/" + std::string(file), false);
}

std::string DocumentRels::AddHyperlinkRelationship(std::string_view address) {
    return add("hyperlink", uriOf(address), true);
}

std::string DocumentRels::add(const std::string& type, std::string_view target, bool isExternal) {
    std::string id = "rId" + std::to_string(number_++);
    xml_ += "<Relationship";
    appendAttribute(xml_, "Id", id);
    appendAttribute(xml_, "Type", "http://schemas.openxmlformats.org/officeDocument/2006/relationships/" + type);
    appendAttribute(xml_, "Target", target);
    if (isExternal) appendAttribute(xml_, "TargetMode", "External");
    xml_ += "/>";
    return id;
}

}  // namespace folioport::fb2
