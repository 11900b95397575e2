#include "components/html/reader/flow/Lists.h"

#include <algorithm>

#include "platform/text/numbers.h"

namespace folioport::html {

using namespace document;

namespace {

// Twips. As in a browser, numbers of any width end just before the text.
constexpr int bulletHanging = 280;
constexpr int numberHanging = 100;
constexpr int levelIndent = 600;

RtfListLevelProperty levelOf(const ListMarker& marker, int index) {
    constexpr std::string_view bullets[] = {"•", "◦", "▪"};
    const bool isBullet = marker.format == NumberFormat::Bullet;
    RtfListLevelProperty level;
    level.LevelIndex = index;
    level.Format = marker.format;
    level.Start = 1;
    level.Alignment = isBullet ? RtfListLevelProperty::Left : RtfListLevelProperty::Right;
    level.LevelText = isBullet ? bullets[static_cast<int>(marker.bullet)] : '%' + std::to_string(index + 1) + '.';
    level.LeftIndent = levelIndent * (index + 1);
    level.FirstIndent = isBullet ? -bulletHanging : -numberHanging;
    return level;
}

}  // namespace

void Lists::open(pugi::xml_node list) {
    open_.push_back({leadingNumberIfAny(list.attribute("start").value()).value_or(1)});
}

std::optional<ItemMark> Lists::nextItem(pugi::xml_node item, const ListMarker& marker) {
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
        if (bullets == 0) bullets = define(marker, listLevelCount, 1);
        return ItemMark{bullets, level, bulletHanging};
    }
    if (!goesOn) list.listOverride = define(marker, level + 1, number);
    return ItemMark{list.listOverride, level, numberHanging};
}

/// `start` is that of the last level.
int Lists::define(const ListMarker& marker, int levelCount, std::int64_t start) {
    const int number = static_cast<int>(document_.Lists.size()) + 1;
    RtfListProperty list{.ListId = number};
    for (int index = 0; index < levelCount; ++index) list.Levels.push_back(levelOf(marker, index));
    list.Levels.back().Start = std::max<std::int64_t>(start, 0);
    document_.Lists.AddItem(std::move(list));
    document_.ListOverrides.AddItem({.ListId = number, .Index = number});
    return number;
}

}  // namespace folioport::html
