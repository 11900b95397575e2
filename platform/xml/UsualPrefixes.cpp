#include "platform/xml/UsualPrefixes.h"

#include <algorithm>
#include <utility>

#include "platform/xml/XmlDocument.h"

namespace folioport {

namespace {

struct Namespace {
    std::string_view address;
    std::string_view prefix;
};

constexpr Namespace namespaces[] = {
    {"http://schemas.openxmlformats.org/wordprocessingml/2006/main", "w"},
    {"http://purl.oclc.org/ooxml/wordprocessingml/main", "w"},
    {"http://schemas.openxmlformats.org/officeDocument/2006/relationships", "r"},
    {"http://purl.oclc.org/ooxml/officeDocument/relationships", "r"},
    {"http://schemas.openxmlformats.org/officeDocument/2006/math", "m"},
    {"http://purl.oclc.org/ooxml/officeDocument/math", "m"},
    {"http://schemas.openxmlformats.org/drawingml/2006/main", "a"},
    {"http://purl.oclc.org/ooxml/drawingml/main", "a"},
    {"http://schemas.openxmlformats.org/drawingml/2006/picture", "pic"},
    {"http://purl.oclc.org/ooxml/drawingml/picture", "pic"},
    {"http://schemas.openxmlformats.org/drawingml/2006/wordprocessingDrawing", "wp"},
    {"http://purl.oclc.org/ooxml/drawingml/wordprocessingDrawing", "wp"},
    {"http://schemas.openxmlformats.org/markup-compatibility/2006", "mc"},
    {"http://schemas.microsoft.com/office/word/2010/wordprocessingDrawing", "wp14"},
    {"http://schemas.microsoft.com/office/word/2010/wordprocessingShape", "wps"},
    {"http://schemas.microsoft.com/office/word/2010/wordprocessingGroup", "wpg"},
    {"http://schemas.microsoft.com/office/word/2010/wordprocessingCanvas", "wpc"},
    {"http://schemas.microsoft.com/office/word/2010/wordml", "w14"},
    {"http://schemas.microsoft.com/office/word/2008/9/16/wordprocessingDrawing", "wp14"},
    {"http://schemas.microsoft.com/office/word/2008/6/28/wordprocessingShape", "wps"},
    {"http://schemas.microsoft.com/office/word/2008/6/28/wordprocessingGroup", "wpg"},
    {"http://schemas.microsoft.com/office/word/2008/6/28/wordprocessingCanvas", "wpc"},
    {"http://schemas.microsoft.com/office/word/2009/2/wordml", "w14"},
    {"http://schemas.openxmlformats.org/drawingml/2006/diagram", "dgm"},
    {"http://purl.oclc.org/ooxml/drawingml/diagram", "dgm"},
    {"http://schemas.microsoft.com/office/drawing/2008/diagram", "dsp"},
    {"http://schemas.openxmlformats.org/drawingml/2006/lockedCanvas", "lc"},
    {"http://purl.oclc.org/ooxml/drawingml/lockedCanvas", "lc"},
    {"urn:schemas-microsoft-com:vml", "v"},
    {"urn:schemas-microsoft-com:office:office", "o"},
    {"urn:schemas-microsoft-com:office:word", "w10"},
    {"http://schemas.openxmlformats.org/package/2006/metadata/core-properties", "cp"},
    {"http://purl.org/dc/elements/1.1/", "dc"},
    {"http://purl.org/dc/terms/", "dcterms"},
    // The usual way to write these is without a prefix.
    {"http://schemas.openxmlformats.org/package/2006/relationships", ""},
    {"http://schemas.openxmlformats.org/package/2006/content-types", ""},
    {"http://schemas.openxmlformats.org/officeDocument/2006/extended-properties", ""},
    {"http://purl.oclc.org/ooxml/officeDocument/extendedProperties", ""},
};

/// What names with `prefix` get when it stands for `address`; nothing when they stay as they are.
std::optional<std::string_view> newPrefix(std::string_view prefix, std::string_view address) {
    if (const auto* known = std::ranges::find(namespaces, address, &Namespace::address);
        known != std::end(namespaces)) {
        return known->prefix == prefix ? std::nullopt : std::optional(known->prefix);
    }
    // A foreign namespace under one of the usual prefixes must not pass for the real one.
    const bool isTaken =
        !prefix.empty() && std::ranges::find(namespaces, prefix, &Namespace::prefix) != std::end(namespaces);
    return isTaken ? std::optional<std::string_view>("foreign") : std::nullopt;
}

/// The prefix that "xmlns" or "xmlns:PREFIX" declares.
std::optional<std::string_view> declaredPrefix(std::string_view attribute) {
    if (!attribute.starts_with("xmlns")) return std::nullopt;
    attribute.remove_prefix(5);
    if (attribute.empty()) return attribute;
    if (attribute[0] != ':') return std::nullopt;
    return attribute.substr(1);
}

/// Whether a name begins with the prefix; many documents declare more than they use.
bool isUsed(std::string_view prefix, std::string_view xml) {
    if (prefix.empty()) return true;
    const std::string start = std::string(prefix) + ':';
    for (std::size_t at = xml.find(start); at != std::string_view::npos; at = xml.find(start, at + 1)) {
        if (at > 0 && std::string_view("</ \t\r\n").find(xml[at - 1]) != std::string_view::npos) return true;
    }
    return false;
}

}  // namespace

bool UsualPrefixes::holdIn(std::string_view xml) const {
    constexpr int mostSearches = 10;
    int searches = 0;
    const auto isOther = [&](std::string_view prefix) { return ++searches > mostSearches || isUsed(prefix, xml); };
    for (const Declaration* declaration : replaced_) {
        if (isOther(declaration->prefix)) return false;
    }
    for (std::size_t at = xml.find("xmlns"); at != std::string_view::npos; at = xml.find("xmlns", at)) {
        const std::size_t equals = xml.find_first_of("=<>\"'", at);
        const std::size_t open = xml.find_first_of("\"'", at);
        if (open == std::string_view::npos || xml[equals] != '=') return false;
        const std::size_t close = xml.find(xml[open], open + 1);
        if (close == std::string_view::npos) return false;
        const auto prefix = declaredPrefix(xml.substr(at, xml.find_first_of("= \t\r\n", at) - at));
        const std::string_view address = xml.substr(open + 1, close - open - 1);
        const bool isUsual = prefix && address.find('&') == std::string_view::npos && !newPrefix(*prefix, address);
        if (!isUsual && (!prefix || isOther(*prefix))) return false;
        at = close;
    }
    return true;
}

void UsualPrefixes::enter(pugi::xml_node element, int depth) {
    for (const pugi::xml_attribute attribute : element.attributes()) {
        const auto prefix = declaredPrefix(attribute.name());
        if (!prefix) continue;
        Declaration& declaration =
            declarations_.emplace_back(std::string(*prefix), newPrefix(*prefix, attribute.value()), depth);
        const Declaration*& current = current_[declaration.prefix];
        declaration.hidden = std::exchange(current, &declaration);
        if (declaration.replacement) replaced_.push_back(&declaration);
    }
}

void UsualPrefixes::leave(int depth) {
    for (; !declarations_.empty() && declarations_.back().depth >= depth; declarations_.pop_back()) {
        const Declaration& last = declarations_.back();
        if (!replaced_.empty() && replaced_.back() == &last) replaced_.pop_back();
        if (last.hidden) {
            current_[last.prefix] = last.hidden;
        } else {
            current_.erase(last.prefix);
        }
    }
}

void UsualPrefixes::give(pugi::xml_node root, int depth) {
    const int outside = depth;
    for (pugi::xml_node node = root; node; node = nextNode(node, root, depth)) {
        if (node.type() != pugi::node_element) continue;
        leave(depth);
        enter(node, depth);
        rename(node, false);
        for (const pugi::xml_attribute attribute : node.attributes()) rename(attribute, true);
    }
    leave(outside);
}

template <class Node>
void UsualPrefixes::rename(Node node, bool isAttribute) {
    const std::string_view name = node.name();
    const std::size_t colon = name.find(':');
    if (isAttribute && (colon == std::string_view::npos || name.starts_with("xmlns:"))) return;
    const auto known = current_.find(colon == std::string_view::npos ? std::string_view() : name.substr(0, colon));
    if (known == current_.end() || !known->second->replacement) return;
    name_ = *known->second->replacement;
    if (!name_.empty()) name_ += ':';
    name_ += localName(name);
    node.set_name(name_.c_str());
}

}  // namespace folioport
