#include "components/html/reader/content/AddedTexts.h"

#include <algorithm>

#include "platform/text/formatNumber.h"
#include "platform/text/utf8.h"

namespace folioport::html {

void AddedTexts::countChanges(pugi::xml_node scope, const ComputedStyle& style) {
    if (style.counterResets) {
        for (const auto& [name, value] : *style.counterResets) {
            std::vector<Counter>& counters = countersIn(scope, name);
            if (!counters.empty() && counters.back().scope == scope) counters.pop_back();
            counters.push_back({scope, value});
        }
    }
    if (style.counterSteps) {
        for (const auto& [name, step] : *style.counterSteps) {
            std::vector<Counter>& counters = countersIn(scope, name);
            if (counters.empty()) counters.push_back({scope, 0});
            counters.back().value += step;
        }
    }
}

std::vector<AddedTexts::Counter>& AddedTexts::countersIn(pugi::xml_node element, const std::string& name) {
    std::vector<Counter>& counters = counters_[name];
    while (!counters.empty() && !isInside(element, counters.back().scope)) counters.pop_back();
    return counters;
}

bool AddedTexts::isInside(pugi::xml_node element, pugi::xml_node scope) {
    while (element && element != scope && !effort_.isUsedUp()) {
        element = element.parent();
        effort_.spend();
    }
    return element == scope;
}

std::string AddedTexts::textOf(const ComputedStyle& added, pugi::xml_node element) {
    std::string text;
    for (const ContentPart& part : *added.content) {
        if (spareBytes_ == 0) return {};
        const std::string more = textOf(part, element);
        spareBytes_ -= std::min(spareBytes_, more.size());
        text += more;
    }
    return text;
}

std::string AddedTexts::textOf(const ContentPart& part, pugi::xml_node element) {
    using enum ContentPart::Kind;
    switch (part.kind) {
        case text: return part.text;
        case attribute: return element.attribute(lowerCase(part.text).c_str()).value();
        case openQuote: return quoteDepth_++ == 0 ? "“" : "‘";
        case closeQuote: return (quoteDepth_ = std::max(quoteDepth_ - 1, 0)) == 0 ? "”" : "’";
        default: break;
    }
    const std::vector<Counter>& counters = countersIn(element, part.text);
    if (counters.empty()) return formatNumber(0, part.format);
    if (part.kind == counter) return formatNumber(counters.back().value, part.format);
    std::string numbers;
    for (const Counter& one : counters) {
        if (!numbers.empty()) numbers += part.between;
        numbers += formatNumber(one.value, part.format);
    }
    return numbers;
}

std::optional<ItemSign> AddedTexts::signOf(const ComputedStyle& added, pugi::xml_node element) {
    constexpr std::size_t mostCharacters = 3;  // on each side of the number
    ItemSign sign;
    for (const ContentPart& part : *added.content) {
        if (part.kind == ContentPart::Kind::text) {
            (sign.number ? sign.behind : sign.before) += part.text;
        } else if (part.kind == ContentPart::Kind::counter && part.format < NumberFormat::Bullet && !sign.number) {
            const std::vector<Counter>& counters = countersIn(element, part.text);
            sign.number = counters.empty() ? 0 : counters.back().value;
            sign.format = part.format;
        } else {
            return std::nullopt;
        }
    }
    for (std::string* text : {&sign.before, &sign.behind}) {
        *text = trim(*text);
        if (toUtf16(*text).size() > mostCharacters || text->find('%') != std::string::npos) return std::nullopt;
    }
    if (!sign.number && sign.before.empty()) return std::nullopt;
    // A sign has no ground of its own, and white numbers would be lost.
    if (!added.backgroundColor && added.color != added.parent->color) sign.color = added.color;
    return sign;
}

}  // namespace folioport::html
