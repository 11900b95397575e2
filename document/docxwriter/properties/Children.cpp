/*
 * Gathers attributes and inner markup for the children of one element and turns them into XML in a
 * fixed order. Each child has a slot whose index is its place in the sequence, so two objects with
 * the same sequence can be compared slot by slot. To write only what differs from a style, fill
 * both objects, call overrule, then removeInherited, and text last.
 */
#include "document/docxwriter/properties/Children.h"

#include <array>
#include <cassert>
#include <charconv>

#include "platform/text/numbers.h"
#include "platform/xml/XmlStringWriter.h"

namespace folioport::document {
namespace {

struct Limit {
    // Spelled as in the sequence, wrapper included, as in "w:footnotePr/w:numStart".
    std::string_view child;
    std::string_view attribute;
    std::int32_t least;
    std::int32_t most;
};

// 31680 twips, or 22 inches, are the largest page.
constexpr Limit limits[] = {
    {"w:sz", "w:val", 1, 3276},
    {"w:szCs", "w:val", 1, 3276},
    {"w:kern", "w:val", 0, 3276},
    {"w:w", "w:val", 1, 600},
    {"w:outlineLvl", "w:val", 0, 9},
    {"w:start", "w:val", 0, 32767},
    {"w:spacing", "w:before", 0, 31680},
    {"w:spacing", "w:after", 0, 31680},
    {"w:spacing", "w:line", 1, 31680},
    {"w:ind", "w:firstLine", 0, 31680},
    {"w:ind", "w:hanging", 0, 31680},
    {"w:ind", "w:left", -31680, 31680},
    {"w:ind", "w:right", -31680, 31680},
    {"w:framePr", "w:w", 0, 31680},
    {"w:framePr", "w:h", 0, 31680},
    {"w:framePr", "w:hSpace", 0, 31680},
    {"w:framePr", "w:vSpace", 0, 31680},
    {"w:framePr", "w:lines", 1, 10},
    {"w:tblInd", "w:w", -31680, 31680},
    {"w:trHeight", "w:val", 0, 31680},
    {"w:pgSz", "w:w", 1, 31680},
    {"w:pgSz", "w:h", 1, 31680},
    {"w:pgMar", "w:left", 0, 31680},
    {"w:pgMar", "w:right", 0, 31680},
    {"w:pgMar", "w:top", -31680, 31680},
    {"w:pgMar", "w:bottom", -31680, 31680},
    {"w:pgMar", "w:header", 0, 31680},
    {"w:pgMar", "w:footer", 0, 31680},
    {"w:pgMar", "w:gutter", 0, 31680},
    {"w:cols", "w:num", 1, 45},
    {"w:cols", "w:space", 0, 31680},
    {"w:lnNumType", "w:start", 0, 32767},
    {"w:lnNumType", "w:distance", 0, 31680},
    {"w:zoom", "w:percent", 10, 500},
    {"w:defaultTabStop", "w:val", 1, 31680},
    {"w:consecutiveHyphenLimit", "w:val", 0, 32767},
    {"w:hyphenationZone", "w:val", 0, 31680},
    {"w:footnotePr/w:numStart", "w:val", 1, 16383},
    {"w:endnotePr/w:numStart", "w:val", 1, 16383},
};

// Only values that begin with a digit or a minus sign are measured, so "auto" passes, and so does
// a number without an entry in the table. For w:sz, 3276 is accepted and 3277 refused.
bool isAccepted(std::string_view child, std::string_view attribute, std::string_view value) {
    const char first = value.empty() ? ' ' : value.front();
    if (first != '-' && (first < '0' || first > '9')) return true;
    for (const Limit& limit : limits) {
        if (limit.child != child || limit.attribute != attribute) continue;
        const std::int32_t number = leadingNumber(value);
        return number >= limit.least && number <= limit.most;
    }
    return true;
}

// A match counts only between a space and an equals sign with its quote, so a search for w:h
// passes over w:hRule. Each attribute in the string must start with a space, which also keeps at -
// 1 inside it.
bool hasAttribute(std::string_view attributes, std::string_view name) {
    for (std::size_t at = attributes.find(name); at != std::string_view::npos; at = attributes.find(name, at + 1))
        if (attributes[at - 1] == ' ' && attributes.substr(at + name.size()).starts_with("=\"")) return true;
    return false;
}

}  // namespace

void Children::set(std::string_view child, std::string_view attribute, std::string_view value) {
    std::string& attributes = find(child).attributes;
    // A refused number leaves no trace, so a later call may still set the attribute.
    if (!hasAttribute(attributes, attribute) && isAccepted(child, attribute, value))
        appendAttribute(attributes, attribute, value);
}

void Children::set(std::string_view child, std::string_view attribute, std::int64_t value) {
    // The longest value, -9223372036854775808, takes 20 characters, so there is room for any.
    std::array<char, 20> digits;
    const char* const end = std::to_chars(digits.begin(), digits.end(), value).ptr;
    set(child, attribute, std::string_view(digits.data(), end - digits.data()));
}

void Children::overrule(const Children& style, std::string_view child, std::string_view attribute,
                        std::string_view value) {
    // One index serves both objects only because their sequences are the same.
    if (hasAttribute(style.children_[placeOf(child)].attributes, attribute)) set(child, attribute, value);
}

void Children::removeInherited(const Children& style) {
    // Compares whole children: if one attribute differs, all of them stay.
    for (std::size_t i = 0; i < children_.size(); ++i)
        if (children_[i] == style.children_[i]) children_[i] = {};
}

std::string Children::text() const {
    std::string xml;
    std::string_view open;
    // Children of one wrapper must be neighbours in the sequence, since it is closed as soon as a
    // set child with another wrapper, or none, follows.
    const auto openWrapper = [&](std::string_view wrapper) {
        if (wrapper == open) return;
        if (!open.empty()) xml.append("</").append(open).append(">");
        if (!wrapper.empty()) xml.append("<").append(wrapper).append(">");
        open = wrapper;
    };
    for (std::size_t i = 0; i < children_.size(); ++i) {
        const Child& child = children_[i];
        if (!child.isSet()) continue;
        const std::size_t slash = sequence_[i].find('/');
        openWrapper(slash == std::string_view::npos ? std::string_view() : sequence_[i].substr(0, slash));
        // Without a slash, npos + 1 wraps round to 0 and the whole name is taken.
        const std::string_view name = sequence_[i].substr(slash + 1);
        if (name.empty()) {
            xml += child.content;
            continue;
        }
        xml.append("<").append(name).append(child.attributes);
        if (child.content.empty()) {
            xml += "/>";
        } else {
            xml.append(">").append(child.content).append("</").append(name).append(">");
        }
    }
    // Closes the wrapper of the last child, if there is one.
    openWrapper({});
    return xml;
}

std::size_t Children::placeOf(std::string_view name) const {
    const auto place = std::ranges::find(sequence_, name);
    // The name must be in the sequence, as the result is used as an index into the children.
    assert(place != sequence_.end());
    return place - sequence_.begin();
}

}  // namespace folioport::document
