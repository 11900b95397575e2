#include "components/html/tree/Tags.h"

#include "components/html/tree/names.h"
#include "platform/text/utf8.h"

namespace folioport::html {

namespace {

bool beginsWithLetter(std::string_view text) {
    return !text.empty() && (text[0] | 0x20) >= 'a' && (text[0] | 0x20) <= 'z';
}

/// Behind the name that begins at `start`, and behind its value if it has one.
std::size_t endOfAttribute(std::string_view text, std::size_t start) {
    constexpr std::string_view blanks = " \t\n\f\r";
    std::size_t at = text.find_first_not_of(blanks, text.find_first_of(" \t\n\f\r/>=", start + 1));
    if (at == text.npos || text[at] != '=') return at;
    at = text.find_first_not_of(blanks, at + 1);
    if (at == text.npos || (text[at] != '"' && text[at] != '\'')) return text.find_first_of(" \t\n\f\r>", at);
    return std::min(text.find(text[at], at + 1), text.size()) + 1;
}

}  // namespace

std::optional<Tag> Tags::next() {
    for (std::size_t start; (start = rest_.find('<')) != std::string_view::npos;) {
        rest_.remove_prefix(start);
        if (beginsWithLetter(rest_.substr(rest_.starts_with("</") ? 2 : 1))) return takeTag();
        skipBehind(rest_.starts_with("<!--") ? "-->" : "<");
    }
    return std::nullopt;
}

Tag Tags::takeTag() {
    Tag tag{.isEnd = rest_.starts_with("</")};
    const std::size_t nameStart = tag.isEnd ? 2 : 1;
    std::size_t at = rest_.find_first_of(" \t\n\f\r/>", nameStart);
    tag.name = lowerCase(rest_.substr(nameStart, at - nameStart));
    for (; (at = rest_.find_first_not_of(" \t\n\f\r/", at)) != rest_.npos && rest_[at] != '>'; ++tag.attributeCount)
        at = endOfAttribute(rest_, at);
    tag.text = rest_.substr(0, std::min(at, rest_.size()) + 1);
    rest_.remove_prefix(tag.text.size());
    if (!tag.isEnd && !tag.closesItself() &&
        isOneOf(tag.name, {"script", "style", "textarea", "title", "xmp", "iframe", "noembed", "noframes"}))
        skipToEndTag(tag.name);
    return tag;
}

void Tags::skipBehind(std::string_view end) {
    const std::size_t found = rest_.find(end);
    rest_.remove_prefix(found == std::string_view::npos ? rest_.size() : found + end.size());
}

void Tags::skipToEndTag(std::string_view name) {
    std::size_t at = rest_.find("</");
    while (at != std::string_view::npos && !equalIgnoringCase(rest_.substr(at + 2, name.size()), name))
        at = rest_.find("</", at + 2);
    rest_.remove_prefix(std::min(at, rest_.size()));
}

bool isVoidElement(std::string_view name) {
    return isOneOf(name, {"br", "img", "hr", "meta", "link", "input", "col", "wbr", "area", "base", "basefont",
                          "bgsound", "embed", "frame", "keygen", "param", "source", "track"});
}

}  // namespace folioport::html
