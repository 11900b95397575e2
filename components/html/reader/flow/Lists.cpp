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
constexpr std::size_t mostLooks = 200;

}  // namespace

ItemSign signOf(const ListMarker& marker) {
    constexpr const char* bullets[] = {"•", "◦", "▪"};
    const bool isBullet = marker.format == NumberFormat::Bullet;
    return {{marker.format, isBullet ? bullets[static_cast<int>(marker.bullet)] : "", isBullet ? "" : "."}};
}

void Lists::open(pugi::xml_node list) {
    const bool isReversed = !list.attribute("reversed").empty();
    const auto items = list.children("li");
    const auto usualStart = isReversed ? static_cast<std::int32_t>(std::distance(items.begin(), items.end())) : 1;
    open_.push_back({.next = leadingNumberIfAny(list.attribute("start").value()).value_or(usualStart),
                     .step = isReversed ? -1 : 1});
}

std::optional<ItemMark> Lists::nextItem(pugi::xml_node item, const ItemSign& sign, bool isShaded) {
    OpenList& list = open_.back();
    const int level = std::clamp(static_cast<int>(open_.size()) - 2, 0, listLevelCount - 1);
    const std::optional<std::int32_t> value = leadingNumberIfAny(item.attribute("value").value());
    const std::int64_t number = sign.number ? *sign.number : value ? *value : list.next;
    const bool isExpected = std::exchange(list.next, number + list.step) == number && list.step > 0;
    const int before = std::exchange(list.listOverride, 0);

    if (sign.format == NumberFormat::None) return std::nullopt;
    if (looks_.size() >= mostLooks && !looks_.contains(sign)) return std::nullopt;
    looks_.insert(sign);
    if (sign.format == NumberFormat::Bullet) {
        const auto [known, isNew] = bulletLists_.try_emplace(sign);
        if (isNew) known->second = addOverride({.ListId = define(sign, bulletHanging, listLevelCount, 1)});
        return ItemMark{known->second, level, bulletHanging};
    }
    const int hanging = isShaded ? shadedNumberHanging : numberHanging;
    Counter& counter = counters_[{sign, hanging, level}];
    if (!isExpected || before == 0 || before != counter.listOverride) {
        const std::int64_t start = std::max<std::int64_t>(number, 0);
        if (counter.listId == 0 || document_.Lists.size() < mostDefinitions)
            counter.listId = define(sign, hanging, level + 1, start);
        counter.listOverride =
            addOverride({.ListId = counter.listId, .Levels = {{.LevelIndex = level, .Start = start}}});
    }
    list.listOverride = counter.listOverride;
    return ItemMark{list.listOverride, level, hanging};
}

/// `start` is that of the last level.
int Lists::define(const SignLook& look, int hanging, int levelCount, std::int64_t start) {
    const int number = static_cast<int>(document_.Lists.size()) + 1;
    RtfListProperty list{.ListId = number};
    for (int index = 0; index < levelCount; ++index) list.Levels.push_back(levelOf(look, hanging, index));
    list.Levels.back().Start = start;
    document_.Lists.AddItem(std::move(list));
    return number;
}

RtfListLevelProperty Lists::levelOf(const SignLook& look, int hanging, int index) {
    const bool isBullet = look.format == NumberFormat::Bullet;
    RtfListLevelProperty level;
    level.LevelIndex = index;
    level.Format = look.format;
    level.Start = 1;
    level.Alignment = hanging == numberHanging ? RtfListLevelProperty::Right : RtfListLevelProperty::Left;
    level.LevelText = look.before + (isBullet ? "" : '%' + std::to_string(index + 1)) + look.behind;
    level.LeftIndent = levelIndent * (index + 1);
    level.FirstIndent = -hanging;
    if (look.color) level.CharProperty.Color = document_.Colors.AddItem(RtfColor(*look.color));
    return level;
}

int Lists::addOverride(RtfListOverrideProperty entry) {
    const int number = static_cast<int>(document_.ListOverrides.size()) + 1;
    entry.Index = number;
    document_.ListOverrides.AddItem(std::move(entry));
    return number;
}

}  // namespace folioport::html
