/*
 * Turns a page into short text that tests can compare. The page is parsed and walked in document
 * order, the cascade styles each element from its parent's style, and the style of the element
 * with id x is written out as its differences from a default style. Linked sheets come from an
 * in-memory map that also counts reads. The styles are handed around as pointers, so the cascade
 * has to outlive their use.
 */
#pragma once

#include <map>
#include <sstream>
#include <string>

#include "components/html/css/Cascade.h"
#include "components/html/tree/PageTree.h"
#include "components/html/tree/resources/Resources.h"
#include "platform/text/hexadecimal.h"
#include "platform/xml/XmlDocument.h"

namespace folioport::html {

/// Sheets by their address, and how often one was read.
class MadeResources : public Resources {
public:
    std::map<std::string, std::string, std::less<>> files;
    // Mutable because readHeld is const but still has to count.
    mutable int reads = 0;

private:
    std::optional<std::string> findHeld(std::string_view address, std::string_view base) const override {
        // The address is put behind the folder of the base: b.css named by css/a.css becomes
        // css/b.css. For a base without a slash, rfind gives npos, and adding 1 wraps to 0, so the
        // address stands alone. Dots in paths aren't resolved.
        const std::string name = std::string(base.substr(0, base.rfind('/') + 1)).append(address);
        return files.contains(name) ? std::optional(name) : std::nullopt;
    }
    std::optional<Resource> readHeld(const std::string& name) const override {
        ++reads;
        return Resource{files.at(name)};
    }
};

/// Styles all elements of a page; answers the styles of those with an id.
inline std::map<std::string, const ComputedStyle*> stylesOf(std::string_view page, Cascade& cascade,
                                                            const Resources& resources = MadeResources()) {
    const PageTree tree{std::string(page)};
    cascade.beginPage(tree, "page", resources);
    std::map<std::string, const ComputedStyle*> styles;
    // The first entry stands in as the parent of the root element, so above.back() is valid from
    // the start.
    std::vector<const ComputedStyle*> above{&cascade.initialStyle()};
    int depth = 1;
    for (pugi::xml_node node = tree.root(); node; node = nextNode(node, tree.root(), depth)) {
        if (node.type() != pugi::node_element) continue;
        // Cuts the stack back to the ancestors of this element. At depth 2 it keeps the initial
        // style and the root, which drops an earlier sibling and everything below it.
        above.resize(depth);
        // Elements without an id share the empty key, and for a repeated id the last element wins.
        above.push_back(styles[node.attribute("id").value()] = &cascade.styleOf(node, *above.back()));
    }
    return styles;
}

inline std::ostream& operator<<(std::ostream& text, const Length& length) {
    if (length.isAutomatic()) return text << "auto";
    return text << length.value << (length.unit == Length::Unit::percent ? "%" : "");
}

/// What is not as at the start, but for `display`.
inline std::string describe(const ComputedStyle& style) {
    const ComputedStyle initial{};
    std::ostringstream text;
    // Four significant digits keep 14.94 whole but turn 100000 into 1e+05, as some expectations
    // show.
    text.precision(4);
    const auto color = [](Color value) { return hexadecimal(value, 6, Letters::lowerCase); };
    // Zero writes nothing; any other value picks a name by position, so 3 for textAlign gives
    // right. The names must follow the order of the enumeration and cover it, or the index runs
    // past the list.
    const auto choice = [&](auto value, std::initializer_list<const char*> names) {
        if (const auto index = static_cast<int>(value)) text << ' ' << names.begin()[index - 1];
    };
    const auto sides = [&](const char* name, const Sides<Length>& lengths) {
        if (lengths == Sides<Length>{}) return;
        text << ' ' << name << '=' << lengths[0] << ',' << lengths[1] << ',' << lengths[2] << ',' << lengths[3];
    };
    if (style.fontFamily.name != initial.fontFamily.name) text << " '" << style.fontFamily.name << "'";
    if (style.fontSize != initial.fontSize) text << ' ' << style.fontSize << "pt";
    choice(style.bold, {"bold"});
    choice(style.italic, {"italic"});
    choice(style.smallCaps, {"small-caps"});
    choice(style.upperCase, {"upper"});
    choice(style.underline, {"underline"});
    choice(style.lineThrough, {"through"});
    if (style.color) text << " #" << color(*style.color);
    if (style.backgroundColor) text << " on#" << color(*style.backgroundColor);
    choice(style.verticalAlign, {"sub", "super", "top", "middle", "bottom"});
    choice(style.textAlign, {"end", "left", "right", "center", "justify"});
    choice(style.whiteSpace, {"keep", "keep-lines", "unbroken", "verbatim"});
    choice(style.rightToLeft, {"rtl"});
    choice(style.pageBreakBefore, {"break-before"});
    choice(style.pageBreakAfter, {"break-after"});
    choice(style.listMarker.bullet, {"circle", "square"});
    if (style.listMarker.format != NumberFormat::Bullet) text << " list=" << static_cast<int>(style.listMarker.format);
    if (style.textIndent.value) text << " indent=" << style.textIndent;
    // The value follows without a space, which gives line*1.5 for a factor and line=30 for a
    // length.
    choice(style.lineHeight.unit, {"line*", "line="});
    if (style.lineHeight.value) text << style.lineHeight.value;
    sides("margin", style.margin);
    sides("padding", style.padding);
    // The letter advances for invisible borders too, otherwise a lone bottom border would be
    // labelled T.
    for (const char* side = "TRBL"; const Border& border : style.border) {
        if (border.isVisible()) text << ' ' << *side << border.width << '/' << static_cast<int>(border.style);
        if (border.isVisible() && border.color) text << '#' << color(*border.color);
        ++side;
    }
    if (!style.width.isAutomatic()) text << " width=" << style.width;
    if (!style.height.isAutomatic()) text << " height=" << style.height;
    // Removes the leading space; on an empty text this does nothing.
    return text.str().erase(0, 1);
}

/// The style of the element "x".
inline std::string describe(std::string_view page, const Resources& resources = MadeResources()) {
    Cascade cascade;
    return describe(*stylesOf(page, cascade, resources).at("x"));
}

}  // namespace folioport::html
