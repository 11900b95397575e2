#include "components/html/tree/PageTree.h"

#include <algorithm>
#include <vector>

#include "components/common/encoding/guessEncoding.h"
#include "components/html/tree/Tags.h"
#include "components/html/tree/parseHtml.h"
#include "components/html/tree/parseXhtml.h"
#include "components/html/tree/placeLateParts.h"
#include "platform/text/utf8.h"
#include "platform/xml/XmlDocument.h"

namespace folioport::html {

namespace {

/// The name behind `key=` in a tag, quoted or not; empty without one.
std::string nameAfter(std::string_view key, std::string_view tag) {
    const std::string text = lowerCase(tag);
    const std::size_t found = text.find(key);
    if (found == std::string::npos) return {};
    const std::size_t start = text.find_first_not_of("= \t\r\n\"'", found + key.size());
    if (start == std::string::npos) return {};
    return text.substr(start, text.find_first_of(" \t\r\n\"';/?>", start) - start);
}

std::string declaredEncodingOf(std::string_view start) {
    return start.starts_with("<?xml") ? nameAfter("encoding", start.substr(0, start.find('>'))) : std::string();
}

std::string metaCharsetOf(std::string_view start) {
    for (Tags tags(start); const std::optional<Tag> tag = tags.next();) {
        if (tag->name != "meta" || !tag->text.ends_with('>')) continue;
        if (std::string charset = nameAfter("charset", tag->text); !charset.empty()) return charset;
    }
    return {};
}

std::string decodePage(std::string_view bytes, std::string_view charset) {
    constexpr std::size_t searchedBytes = 1024;
    const std::string_view start = trim(bytes.substr(0, searchedBytes));
    return common::decodeGuessing(bytes, {charset, declaredEncodingOf(start), metaCharsetOf(start)});
}

bool claimsToBeXhtml(std::string_view text) {
    if (trim(text).starts_with("<?xml")) return true;
    const std::optional<Tag> root = Tags(text).next();
    return root && root->text.find("http://www.w3.org/1999/xhtml") != std::string_view::npos;
}

bool lacksCurrentDocumentType(std::string_view text) {
    const std::optional<Tag> first = Tags(text).next();
    const std::string prologue = lowerCase(text.substr(0, first ? first->text.data() - text.data() : 0));
    const auto has = [&](std::string_view word) { return prologue.find(word) != std::string::npos; };
    return !has("<!doctype") || (has("-//") && !has(".dtd"));
}

void dropSurplusAttributes(pugi::xml_node element) {
    pugi::xml_attribute last = element.first_attribute();
    for (int count = 1; last && count < PageTree::mostAttributes; ++count) last = last.next_attribute();
    while (last.next_attribute()) element.remove_attribute(last.next_attribute());
}

bool isPlainName(std::string_view name) {
    return std::ranges::none_of(name, [](char letter) { return letter == ':' || (letter >= 'A' && letter <= 'Z'); });
}

/// An attribute without a prefix goes before one with it, so the renamed ones move to the end.
void simplifyNames(pugi::xml_node element) {
    if (!isPlainName(element.name())) element.set_name(lowerCase(localName(element.name())).c_str());
    std::vector<std::pair<std::string, std::string>> renamed;
    for (pugi::xml_attribute attribute = element.first_attribute(), next; attribute; attribute = next) {
        next = attribute.next_attribute();
        const std::string_view name = attribute.name();
        if (isPlainName(name)) continue;
        if (!name.starts_with("xmlns:")) renamed.emplace_back(lowerCase(localName(name)), attribute.value());
        element.remove_attribute(attribute);
    }
    for (const auto& [name, value] : renamed) element.append_attribute(name.c_str()) = value.c_str();
}

/// Old pages hide their style sheets in comments.
void keepOnlyElementsAndTexts(pugi::xml_node element) {
    const bool isSheet = element.name() == std::string_view("style");
    for (pugi::xml_node child = element.first_child(), next; child; child = next) {
        next = child.next_sibling();
        if (child.type() == pugi::node_element || child.type() == pugi::node_pcdata) continue;
        if (child.type() == pugi::node_cdata || (isSheet && child.type() == pugi::node_comment))
            element.insert_child_before(pugi::node_pcdata, child).set_value(child.value());
        element.remove_child(child);
    }
}

/// Moves the first inner element, and all that follows it, behind `element`.
void liftInnerElements(pugi::xml_node element) {
    pugi::xml_node inner = element.find_child([](pugi::xml_node child) { return child.type() == pugi::node_element; });
    for (pugi::xml_node last = element, next; inner; last = inner, inner = next) {
        next = inner.next_sibling();
        element.parent().insert_move_after(inner, last);
    }
}

/// Makes the tree what PageTree promises, and counts its elements.
std::size_t simplify(pugi::xml_node root) {
    std::size_t count = 0;
    int depth = 1;
    for (pugi::xml_node node = root; node; node = nextNode(node, root, depth)) {
        if (node.type() != pugi::node_element) continue;
        ++count;
        dropSurplusAttributes(node);
        simplifyNames(node);
        keepOnlyElementsAndTexts(node);
        if (depth == PageTree::maximumDepth) liftInnerElements(node);
    }
    return count;
}

}  // namespace

PageTree::PageTree(std::string bytes, const PageHints& hints) {
    std::string text = decodePage(bytes, hints.charset);
    bytes = {};  // the parse takes much more memory
    const bool isXhtml = hints.isXhtml || claimsToBeXhtml(text);
    hasQuirks_ = !isXhtml && lacksCurrentDocumentType(text);
    const bool mayHaveLateParts = text.find("S:") != std::string::npos;  // their ids begin with it
    document_ = isXhtml ? parseXhtml(text, hints.checkpoint)
                        : parseHtml(std::move(text), EmptyTags::inSvgAndMath, hints.checkpoint);
    if (mayHaveLateParts) placeLateParts(root());
    elementCount_ = simplify(root());
}

}  // namespace folioport::html
