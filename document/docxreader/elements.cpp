#include "document/docxreader/elements.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "platform/text/numbers.h"
#include "platform/text/utf8.h"
#include "platform/xml/XmlDocument.h"

namespace folioport::document {
namespace {

struct LengthUnit {
    std::string_view name;
    double points;
};
constexpr auto lengthUnits = std::to_array<LengthUnit>(
    {{"pt", 1}, {"in", 72}, {"cm", 72 / 2.54}, {"mm", 7.2 / 2.54}, {"pc", 12}, {"pi", 12}, {"px", 0.75}});

// Whether a branch of alternative content holds more than empty frames.
bool isUsable(pugi::xml_node branch) {
    int depth = 0;
    for (pugi::xml_node node = branch; node; node = nextNode(node, branch, depth)) {
        if (xmlName(node.parent()) == "w:rPr"_xml) continue;
        switch (xmlName(node)) {
            case ""_xml:  // white space
            case "mc:Choice"_xml:
            case "mc:Fallback"_xml:
            case "w:r"_xml:
            case "w:rPr"_xml:
            case "w:pict"_xml:
            case "w:drawing"_xml: break;
            default: return true;
        }
    }
    return false;
}

bool needsShapes(pugi::xml_node choice) {
    const std::string_view needs = valueOf(choice, "Requires");
    return std::ranges::any_of(std::array{"wps", "wpg", "wpc"},
                               [&](const char* prefix) { return needs.find(prefix) != needs.npos; });
}

// Also of what is too long to search.
bool hasText(pugi::xml_node content) {
    int left = 1000;  // nodes
    return content.find_node([&](pugi::xml_node node) {
        return xmlName(node) == "w:t"_xml || xmlName(node) == "v:textpath"_xml || --left == 0;
    });
}

pugi::xml_node usableBranch(pugi::xml_node alternatives, Content::Branch preferred) {
    const pugi::xml_node fallback = alternatives.child("mc:Fallback");
    if (preferred == Content::Branch::drawingMl ||
        (preferred == Content::Branch::withText && !hasText(fallback) && hasText(alternatives))) {
        for (const pugi::xml_node choice : alternatives.children("mc:Choice"))
            if (needsShapes(choice) && isUsable(choice)) return choice;
    }
    if (fallback && isUsable(fallback)) return fallback;
    for (const pugi::xml_node choice : alternatives.children("mc:Choice"))
        if (isUsable(choice)) return choice;
    return {};
}

}  // namespace

Number measure(std::string_view value, int perPoint) {
    if (value.empty()) return {};
    const char last = value.back();
    if (last >= 'a' && last <= 'z') {
        for (const LengthUnit& unit : lengthUnits) {
            if (!value.ends_with(unit.name)) continue;
            const auto length = parseNumber<double>(trim(value.substr(0, value.size() - unit.name.size())));
            if (!length) break;
            constexpr double most = 2e9;
            return static_cast<std::int64_t>(std::round(std::clamp(*length * unit.points * perPoint, -most, most)));
        }
    }
    return leadingNumber(value);
}

Content::Iterator::Iterator(pugi::xml_node parent, Branch branch) : node_(parent.first_child()), branch_(branch) {
    settle();
}

Content::Iterator& Content::Iterator::operator++() {
    pass();
    settle();
    return *this;
}

// Goes on behind the node, out of the open elements that end here.
void Content::Iterator::pass() {
    for (;;) {
        if (const pugi::xml_node next = node_.next_sibling()) {
            node_ = next;
            return;
        }
        if (depth_ == 0) break;
        --depth_;
        node_ = node_.parent();
        const XmlName name = xmlName(node_);
        if (name == "w:sdtContent"_xml || name == "mc:Fallback"_xml || name == "mc:Choice"_xml) node_ = node_.parent();
    }
    node_ = {};
}

void Content::Iterator::settle() {
    while (node_) {
        pugi::xml_node open;
        switch (wrapperOf(xmlName(node_))) {
            case Wrapper::none: return;
            case Wrapper::open: open = node_; break;
            case Wrapper::control: open = node_.child("w:sdtContent"); break;
            case Wrapper::alternatives: open = usableBranch(node_, branch_); break;
            case Wrapper::deleted: break;
        }
        if (const pugi::xml_node first = open.first_child()) {
            node_ = first;
            ++depth_;
        } else {
            pass();
        }
    }
}

bool appendContent(std::string& key, pugi::xml_node node) {
    constexpr std::size_t longest = 4096;
    constexpr int deepest = 7;
    const std::size_t limit = key.size() + longest;
    int depth = 0;
    for (pugi::xml_node inner = node.first_child(); inner;) {
        const XmlName name = xmlName(inner);
        // What is never read must not hide that two elements are equal.
        const bool isRead =
            name != "w:lang"_xml && name != "w:noProof"_xml && name != "w:rPrChange"_xml && name != "w:pPrChange"_xml;
        if (isRead) {
            key += static_cast<char>(1 + depth);  // below the characters that text can hold
            key += inner.name();
            for (auto attribute = inner.first_attribute(); attribute; attribute = attribute.next_attribute()) {
                key += '\x0E';
                key += attribute.name();
                key += '\x0F';
                key += attribute.value();
            }
            if (key.size() > limit || depth == deepest) return false;
        }
        pugi::xml_node next = isRead ? inner.first_child() : pugi::xml_node();
        if (next) ++depth;
        for (; !next && !(next = inner.next_sibling()) && depth > 0; --depth) inner = inner.parent();
        inner = next;
    }
    return true;
}

}  // namespace folioport::document
