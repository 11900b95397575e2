#include "components/layout/pages/decorations.h"

#include <algorithm>

namespace folioport::layout {

Boxes pageBorders(const Section::PageBorders& borders, const PageGeometry& geometry) {
    const auto& [top, right, bottom, left] = borders.lines;
    const Rect& from = borders.fromPageEdge ? geometry.paper : geometry.margins;
    const auto outwards = [&](const Border& line) {
        return borders.fromPageEdge ? -line.space : line.space + line.width;
    };
    const Rect outer{from.x - outwards(left), from.y - outwards(top), from.width + outwards(left) + outwards(right),
                     from.height + outwards(top) + outwards(bottom)};
    Boxes boxes;
    addBorders(outer, borders.lines, boxes);
    return boxes;
}

void addLinesBetweenColumns(const Band& band, Boxes& boxes) {
    constexpr Border line{LineKind::single, points(0.5)};
    for (std::size_t i = 1; i < band.columns.size(); ++i) {
        const Rect &one = band.columns[i - 1].room, &other = band.columns[i].room;
        const Length middle = (std::min(one.right(), other.right()) + std::max(one.x, other.x)) / 2;
        boxes.push_back(
            {{middle - line.width / 2, one.y, line.width, band.bottom() - one.y}, Rule{line, Rule::Course::down}});
    }
}

void addLineNumbers(const Band& band, const Section::LineNumbers& numbers, const TextStyle& style, std::int64_t& count,
                    Boxes& boxes) {
    const graphics::Font font = graphics::findFont(style.family->name, style.bold, style.italic);
    for (const auto& [room, text] : band.columns) {
        for (const Box& box : text.boxes) {
            const auto* line = std::get_if<Group>(&box.content);
            if (!line || line->role != Group::Role::numberedLine) continue;
            const std::int64_t number = numbers.first + count++;
            if (number % std::max(numbers.step, 1) != 0) continue;

            auto runs = graphics::shapeText(font, inPoints(style.size), std::to_string(number));
            const Length width = fromMillimetres(graphics::widthOf(runs));
            const Rect place{room.x - numbers.distance - width, box.rect.y + line->baseLine, width, 0};
            for (auto& run : runs)
                boxes.push_back({place, Glyphs{std::move(run), &style, style.size, style.color.value_or(0)}});
        }
    }
}

}  // namespace folioport::layout
