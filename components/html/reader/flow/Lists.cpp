#include "components/html/reader/flow/Lists.h"

#include <algorithm>

#include "platform/text/numbers.h"

namespace folioport::html {

using namespace document;

namespace {

// Twips. As in a browser, numbers of any width end just before the text. They then stand outside a
// paragraph's shading, where white ones would be lost: so there they hang as bullets do.
constexpr int bulletHanging = 280;
constexpr int numberHanging = 100;
constexpr int shadedNumberHanging = 360;
constexpr int levelIndent = 600;

RtfListLevelProperty levelOf(const ListMarker& marker, int hanging, int index) {
    constexpr std::string_view bullets[] = {"•", "◦", "▪"};
    const bool isBullet = marker.format == NumberFormat::Bullet;
    RtfListLevelProperty level;
    level.LevelIndex = index;
    level.Format = marker.format;
    level.Start = 1;
    level.Alignment = hanging == numberHanging ? RtfListLevelProperty::Right : RtfListLevelProperty::Left;
    level.LevelText = isBullet ? bullets[static_cast<int>(marker.bullet)] : '%' + std::to_string(index + 1) + '.';
    level.LeftIndent = levelIndent * (index + 1);
    level.FirstIndent = -hanging;
    return level;
}

}  // namespace

void Lists::open(pugi::xml_node list) {
    open_.push_back({leadingNumberIfAny(list.attribute("start").value()).value_or(1)});
}

std::optional<ItemMark> Lists::nextItem(pugi::xml_node item, const ListMarker& marker, bool isShaded) {
    OpenList& list = open_.back();
    const int level = std::clamp(static_cast<int>(open_.size()) - 2, 0, listLevelCount - 1);
    const std::int64_t expected = list.next;
    const std::optional<std::int32_t> value = leadingNumberIfAny(item.attribute("value").value());
    const std::int64_t number = value ? *value : expected;
    const bool goesOn = std::exchange(list.format, marker.format) == marker.format && number == expected;
    list.next = number + 1;

    if (marker.format == NumberFormat::None) return std::nullopt;
    if (marker.format == NumberFormat::Bullet) {
        int& bullets = bulletLists_[static_cast<int>(marker.bullet)];
        if (bullets == 0) bullets = define(marker, bulletHanging, listLevelCount, 1);
        return ItemMark{bullets, level, bulletHanging};
    }
    const int hanging = isShaded ? shadedNumberHanging : numberHanging;
    if (!goesOn) list.mark = {define(marker, hanging, level + 1, number), level, hanging};
    return list.mark;
}

/// `start` is that of the last level.
int Lists::define(const ListMarker& marker, int hanging, int levelCount, std::int64_t start) {
    const int number = static_cast<int>(document_.Lists.size()) + 1;
    RtfListProperty list{.ListId = number};
    for (int index = 0; index < levelCount; ++index) list.Levels.push_back(levelOf(marker, hanging, index));
    list.Levels.back().Start = std::max<std::int64_t>(start, 0);
    document_.Lists.AddItem(std::move(list));
    document_.ListOverrides.AddItem({.ListId = number, .Index = number});
    return number;
}

}  // namespace folioport::html
