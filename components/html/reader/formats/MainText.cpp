#include "components/html/reader/formats/MainText.h"

#include <algorithm>

#include "components/html/tree/names.h"
#include "platform/text/utf8.h"

namespace folioport::html {

namespace {

constexpr std::size_t leastTextOfPage = 3000;  // bytes

/// Menus can be longer than what they lead to, and a listing has a place of its own in the text.
bool isBesideText(pugi::xml_node element) {
    const std::string_view name = element.name();
    return isOneOf(name, {"script", "style", "noscript", "template", "pre"}) ||
           (name == "a" && element.attribute("href"));
}

/// Goes through a page once.
struct TextMeter {
    struct Piece {
        pugi::xml_node node;
        std::size_t length;  // of the text in a block, in bytes; or up to the end of a text
    };

    void measure(pugi::xml_node element) {
        if (isBesideText(element)) return;
        const std::size_t before = length;
        for (const pugi::xml_node child : element.children()) {
            if (child.type() == pugi::node_element) {
                measure(child);
            } else if (const std::size_t own = trim(child.value()).size()) {
                texts.push_back({child, length += own});
            }
        }
        if (isPlainBlock(element)) blocks.push_back({element, length - before});
    }

    std::size_t length = 0;
    std::vector<Piece> blocks;
    std::vector<Piece> texts;
};

}  // namespace

bool isPlainBlock(pugi::xml_node element) {
    return isOneOf(element.name(), {"html", "body", "div", "main", "section", "article", "center", "form"});
}

bool isNote(pugi::xml_node element) {
    std::size_t length = 0;  // a node counts as one byte more
    return !element.find_node(
        [&](pugi::xml_node node) { return (length += trim(node.value()).size() + 1) >= leastTextOfPage; });
}

MainText::MainText(pugi::xml_node body) {
    constexpr std::size_t sampleCount = 15;
    TextMeter meter;
    meter.measure(body);
    length_ = meter.length;
    for (const TextMeter::Piece& block : meter.blocks) {
        if (block.length > length_ / 2) blocks_.push_back(block.node);
    }
    for (std::size_t sample = 0; sample < sampleCount && length_ > 0; ++sample) {
        const std::size_t place = length_ * sample / sampleCount;
        samples_.push_back(std::ranges::upper_bound(meter.texts, place, {}, &TextMeter::Piece::length)->node);
    }
}

bool MainText::fillsPage() const { return length_ >= leastTextOfPage; }

bool MainText::isIn(pugi::xml_node block) const { return std::ranges::find(blocks_, block) != blocks_.end(); }

bool MainText::isAsWideAsPaper(pugi::xml_node block, const Box& box, const Box& outer) const {
    if (isOneOf(block.name(), {"html", "body"}) || isIn(block)) return true;
    const bool keepsColumn = outer.width() - box.width() > outer.areaWidth / 4;
    return length_ > 0 && keepsColumn && isPlainBlock(block) && !isNote(block);
}

}  // namespace folioport::html
