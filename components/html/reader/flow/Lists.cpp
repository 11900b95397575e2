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

// Not every word processor heeds the start that an override gives, but a definition takes kilobytes.
constexpr std::size_t mostDefinitions = 2000;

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
    const bool isReversed = !list.attribute("reversed").empty();
    const auto items = list.children("li");
    const auto usualStart = isReversed ? static_cast<std::int32_t>(std::distance(items.begin(), items.end())) : 1;
    open_.push_back({.next = leadingNumberIfAny(list.attribute("start").value()).value_or(usualStart),
                     .step = isReversed ? -1 : 1});
}

std::optional<ItemMark> Lists::nextItem(pugi::xml_node item, const ListMarker& marker, bool isShaded) {
    OpenList& list = open_.back();
    const int level = std::clamp(static_cast<int>(open_.size()) - 2, 0, listLevelCount - 1);
    const std::optional<std::int32_t> value = leadingNumberIfAny(item.attribute("value").value());
    const std::int64_t number = value ? *value : list.next;
    const bool isExpected = std::exchange(list.next, number + list.step) == number && list.step > 0;
    const int before = std::exchange(list.listOverride, 0);

    if (marker.format == NumberFormat::None) return std::nullopt;
    if (marker.format == NumberFormat::Bullet) {
        int& bullets = bulletLists_[static_cast<int>(marker.bullet)];
        if (bullets == 0) bullets = addOverride({.ListId = define(marker, bulletHanging, listLevelCount, 1)});
        return ItemMark{bullets, level, bulletHanging};
    }
    const int hanging = isShaded ? shadedNumberHanging : numberHanging;
    Counter& counter = counters_[{marker.format, hanging, level}];
    if (!isExpected || before == 0 || before != counter.listOverride) {
        const std::int64_t start = std::max<std::int64_t>(number, 0);
        if (counter.listId == 0 || document_.Lists.size() < mostDefinitions)
            counter.listId = define(marker, hanging, level + 1, start);
        counter.listOverride =
            addOverride({.ListId = counter.listId, .Levels = {{.LevelIndex = level, .Start = start}}});
    }
    list.listOverride = counter.listOverride;
    return ItemMark{list.listOverride, level, hanging};
}

/// `start` is that of the last level.
int Lists::define(const ListMarker& marker, int hanging, int levelCount, std::int64_t start) {
    const int number = static_cast<int>(document_.Lists.size()) + 1;
    RtfListProperty list{.ListId = number};
    for (int index = 0; index < levelCount; ++index) list.Levels.push_back(levelOf(marker, hanging, index));
    list.Levels.back().Start = start;
    document_.Lists.AddItem(std::move(list));
    return number;
}

int Lists::addOverride(RtfListOverrideProperty entry) {
    const int number = static_cast<int>(document_.ListOverrides.size()) + 1;
    entry.Index = number;
    document_.ListOverrides.AddItem(std::move(entry));
    return number;
}

}  // namespace folioport::html
