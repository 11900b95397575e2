#include "components/html/tree/rewriteTags.h"

#include <algorithm>

#include "components/html/tree/Tags.h"
#include "platform/text/utf8.h"

namespace folioport::html {

namespace {

constexpr std::string_view foreignPrefix = "x-foreign:";

bool isForeignRoot(std::string_view name) { return equalIgnoringCase(name, "svg") || equalIgnoringCase(name, "math"); }

}  // namespace

std::string withEndTags(std::string_view text, EmptyTags where) {
    if (text.find("/>") == std::string_view::npos) return std::string(text);
    std::string html;
    auto copied = text.begin();
    int foreignDepth = 0;
    for (Tags tags(text); const std::optional<Tag> tag = tags.next();) {
        const bool isRoot = isForeignRoot(tag->name);
        if (!tag->closesItself()) {
            if (isRoot) foreignDepth = std::max(foreignDepth + (tag->isEnd ? -1 : 1), 0);
        } else if ((where == EmptyTags::everywhere || isRoot || foreignDepth > 0) && !isVoidElement(tag->name)) {
            html.append(copied, tag->text.end() - 2).append("></").append(tag->name) += '>';
            copied = tag->text.end();
        }
    }
    return html.append(copied, text.end());
}

// Not by Tags: none may slip through where that and the parser disagree on what is a tag.
std::string withoutForeignElements(std::string_view text) {
    constexpr std::size_t longestName = 8;
    std::string html;
    for (std::size_t at; (at = text.find('<')) != std::string_view::npos;) {
        at += text.substr(at).starts_with("</") ? 2 : 1;
        html += text.substr(0, at);
        text.remove_prefix(at);
        const std::string_view start = text.substr(0, longestName + 1);
        const std::string_view name = start.substr(0, start.find_first_of(" \t\n\f\r/>"));
        if (isForeignRoot(name) || equalIgnoringCase(name, "image") || equalIgnoringCase(name, "noscript"))
            html += foreignPrefix;
    }
    return html += text;
}

std::string withoutForeignPrefixes(std::string_view text) {
    std::string plain;
    for (std::size_t at; (at = text.find(foreignPrefix)) != std::string_view::npos;
         text.remove_prefix(at + foreignPrefix.size()))
        plain += text.substr(0, at);
    return plain.append(text);
}

}  // namespace folioport::html
