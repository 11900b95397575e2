#include "components/layout/pages/PageGeometry.h"

#include <algorithm>

namespace folioport::layout {
namespace {

constexpr std::int32_t mostColumns = 45;
constexpr Length narrowestColumn = points(10);  // of a given width, as for the numbers beside a text

Rect paperOf(const Section& section) {
    const auto isSound = [](Length side) { return side >= points(7.2) && side <= points(1584); };
    if (isSound(section.pageWidth) && isSound(section.pageHeight)) return {0, 0, section.pageWidth, section.pageHeight};
    return {0, 0, points(595.3), points(841.9)};
}

/// Two margins that leave too little between them both give way.
void leaveRoom(Length& one, Length& other, Length whole) {
    const Length most = std::max<Length>(whole - leastRoom, 0), sum = one + other;
    if (sum <= most) return;
    one = std::llround(static_cast<double>(one) / sum * most);
    other = most - one;
}

Rect marginsOf(const Section& section, const Settings& settings, const Rect& paper, bool oddPage) {
    Length top = std::abs(section.margins.top), bottom = std::abs(section.margins.bottom);
    Length left = std::max<Length>(section.margins.left, 0), right = std::max<Length>(section.margins.right, 0);
    (settings.gutterAtTop ? top : section.gutterAtRight ? right : left) += std::max<Length>(section.gutter, 0);
    if (settings.mirrorMargins && !oddPage) std::swap(left, right);
    leaveRoom(left, right, paper.width);
    leaveRoom(top, bottom, paper.height);
    return {left, top, paper.width - left - right, paper.height - top - bottom};
}

std::vector<Section::Column> columnWidths(const Section& section, Length whole) {
    const auto isSound = [](const Section::Column& column) {
        return column.width >= narrowestColumn && column.spaceAfter >= 0;
    };
    if (section.columns.size() > 1 && section.columns.size() <= mostColumns &&
        std::ranges::all_of(section.columns, isSound)) {
        return section.columns;
    }
    const Length count =
        std::clamp<Length>(section.columnCount, 1, std::clamp<Length>(whole / leastRoom, 1, mostColumns));
    const Length space =
        count == 1 ? 0 : std::clamp<Length>(section.columnSpace, 0, (whole - count * leastRoom) / (count - 1));
    return std::vector<Section::Column>(count, {(whole - space * (count - 1)) / count, space});
}

}  // namespace

PageGeometry::PageGeometry(const Section& section, const Settings& settings, bool oddPage)
    : paper(paperOf(section)), margins(marginsOf(section, settings, paper, oddPage)), oddPage(oddPage) {
    Length start = 0;
    for (const auto& [width, spaceAfter] : columnWidths(section, margins.width)) {
        const Length x = section.rightToLeft ? margins.right() - start - width : margins.x + start;
        columns.push_back({x, margins.y, width, margins.height});
        start += width + spaceAfter;
    }
}

}  // namespace folioport::layout
