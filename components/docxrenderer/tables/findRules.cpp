#include "components/docxrenderer/tables/findRules.h"

#include <span>

#include "components/docxrenderer/thresholds.h"

namespace folioport::docxrenderer {
namespace {

Rule ruleOf(const Mark& mark, std::uint32_t number) {
    const graphics::Box& box = mark.box;
    if (mark.kind == Mark::levelRule) return {true, box.centre().y, box.x, box.right(), box, {number}};
    return {false, box.centre().x, box.y, box.bottom(), box, {number}};
}

void joinAlongLine(std::span<Rule> parts, std::vector<Rule>& rules) {
    std::ranges::sort(parts, {}, &Rule::from);
    rules.push_back(std::move(parts.front()));
    for (Rule& part : parts.subspan(1)) {
        Rule& rule = rules.back();
        if (part.from > rule.to + threshold::ruleGap) {
            rules.push_back(std::move(part));
            continue;
        }
        if (part.to - part.from > rule.to - rule.from) rule.at = part.at;
        rule.to = std::max(rule.to, part.to);
        rule.box = rule.box.joined(part.box);
        rule.marks.push_back(part.marks.front());
    }
}

}  // namespace

std::vector<Rule> findRules(const DrawnPage& page) {
    std::vector<Rule> parts;
    for (std::uint32_t number = 0; number < page.marks.size(); ++number) {
        const Mark& mark = page.marks[number];
        if (mark.isRule() && mark.use != Mark::taken) parts.push_back(ruleOf(mark, number));
        if (parts.size() > threshold::mostRules) return {};
    }
    std::ranges::sort(parts, {}, [](const Rule& part) { return std::pair(!part.isLevel, part.at); });

    std::vector<Rule> rules;
    for (auto first = parts.begin(); first != parts.end();) {
        const auto end = std::find_if(first, parts.end(), [&](const Rule& part) {
            return part.isLevel != first->isLevel || part.at - first->at > threshold::sameRuleLine;
        });
        joinAlongLine({first, end}, rules);
        first = end;
    }
    return rules;
}

void take(DrawnPage& page, const Rule& rule) {
    for (const std::uint32_t mark : rule.marks) page.marks[mark].use = Mark::taken;
}

}  // namespace folioport::docxrenderer
