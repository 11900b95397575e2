#include "components/docxrenderer/structure/DrawnText.h"

#include <algorithm>

#include "components/docxrenderer/text/lineText.h"
#include "components/docxrenderer/thresholds.h"

namespace folioport::docxrenderer {

namespace {

Extent freeAround(Extent stretch, const std::vector<Extent>& words, Extent reach) {
    const auto first = std::ranges::lower_bound(words, stretch.left, {}, &Extent::centre);
    const auto next = std::ranges::upper_bound(words, stretch.right, {}, &Extent::centre);
    return {first == words.begin() ? reach.left : (first - 1)->right, next == words.end() ? reach.right : next->left};
}

}  // namespace

double Stretch::firstWord() const {
    double first = 0;
    for (const Extent& word : line->words) {
        if (word.centre() <= left || word.centre() >= right) continue;
        first = word.width();
        if (!line->rightToLeft) break;
    }
    return first;
}

bool Stretch::beginsInside() const { return beginsInsideSentence(segment->runs.front().text); }

std::vector<Stretch> stretchesOf(const std::vector<DrawnPart>& parts) {
    std::vector<Stretch> stretches;
    if (parts.empty()) return stretches;
    Extent reach = parts.front();
    for (const DrawnPart& part : parts) reach = part.joined(reach);
    for (const DrawnPart& part : parts) {
        for (const Segment& segment : part.line->segments) {
            const Extent both{std::max(part.left, segment.left), std::min(part.right, segment.right)};
            if (both.left >= both.right) continue;
            Stretch& stretch =
                stretches.emplace_back(Stretch{part, &segment, freeAround(both, part.line->words, reach)});
            static_cast<Extent&>(stretch) = both;
        }
        if (stretches.size() > threshold::mostDrawnParts) return {};
    }
    return stretches;
}

bool DrawnText::add(const Stretch& next) {
    const Stretch& last = lines.back();
    const double step = next.baseLine - last.baseLine;
    const Extent all = next.joined(*this);
    const Extent between{std::max(free.left, next.free.left), std::min(free.right, next.free.right)};
    if (step <= (1 - threshold::overlapEm) * last.size || step > threshold::widestPitchEm * last.size ||
        !isWithin(threshold::sizeShare * last.size, next.size, last.size) || !next.touches(*this) ||
        next.line->rightToLeft != last.line->rightToLeft || all.left < between.left || all.right > between.right)
        return false;
    lines = {lines.data(), lines.size() + 1};
    static_cast<Extent&>(*this) = all;
    free = between;
    return true;
}

graphics::Box DrawnText::box() const {
    return graphics::Box::between({left, lines.front().line->box.y}, {right, lines.back().line->box.bottom()});
}

bool DrawnText::isTorn() const {
    const auto areTorn = [&](const Stretch& above, const Stretch& next) {
        return above.read(*above.line).right > above.read(*this).right ||
               next.read(*next.line).left < next.read(*this).left || areApart(above, next);
    };
    return std::ranges::adjacent_find(lines, areTorn) != lines.end();
}

bool DrawnText::runsOn() const {
    const auto isEntry = [](const Stretch& line) { return line.firstWord() >= line.width() || !line.beginsInside(); };
    if (lines.size() >= threshold::fewestEntries && std::ranges::all_of(lines, isEntry)) return false;
    std::size_t running = 0;
    for (std::size_t i = 1; i < lines.size(); ++i) running += goesOn(lines[i - 1], lines[i]);
    return 2 * running >= lines.size();
}

bool DrawnText::showsWidth() const {
    return runsOn() && 2 * std::ranges::count_if(lines.subspan(1), &Stretch::beginsInside) >= std::ssize(lines) - 1;
}

/// By a line of a neighbour, which stands higher or lower.
bool DrawnText::areApart(const Stretch& above, const Stretch& next) const {
    return std::any_of(above.line + 1, next.line,
                       [&](const Line& line) { return line.left < left || line.right > right; });
}

bool DrawnText::goesOn(const Stretch& above, const Stretch& next) const {
    const bool isInside = endsInsideSentence(above.segment->runs.back().text);
    const bool isSentence = beginsSmall(next.segment->runs.front().text) && 2 * above.width() >= width();
    const double end = above.read(free).right - threshold::gutterEm * above.size;
    const bool hadNoRoom = next.firstWord() + threshold::roomToSpareEm * above.size > end - above.read(above).right;
    return (hadNoRoom && (isInside || above.width() >= threshold::columnSegmentEm * above.size)) ||
           (isInside && (isSentence || areApart(above, next)));
}

std::vector<DrawnText> textsOf(const std::vector<Stretch>& stretches) {
    std::vector<DrawnText> texts;
    for (const Stretch& stretch : stretches)
        if (texts.empty() || !texts.back().add(stretch)) texts.emplace_back(stretch);
    return texts;
}

std::vector<DrawnGroup> divide(std::span<const DrawnText> texts, double graphics::Box::*side, double overlapEm) {
    std::vector<DrawnGroup> groups;
    for (const DrawnText& text : texts) {
        DrawnGroup group{{&text, 1}, text.box()};
        const double tolerance = overlapEm * text.lines.front().size;
        const auto reachesInto = [&](const DrawnGroup& other) {
            return other.box.intersection(group.box).*side > tolerance;
        };
        for (auto first = groups.begin(); (first = std::ranges::find_if(groups, reachesInto)) != groups.end();) {
            group.texts = {first->texts.data(), &text + 1};
            for (auto other = first; other != groups.end(); ++other) group.box = group.box.joined(other->box);
            groups.erase(first, groups.end());
        }
        groups.push_back(group);
    }
    return groups;
}

}  // namespace folioport::docxrenderer
