#include "document/docxreader/text/ListNumbers.h"

#include <algorithm>

#include "document/docxreader/properties/RunFormat.h"
#include "document/model/formatNumber.h"

namespace folioport::document {
namespace {

const RtfListOverrideProperty::Level* ownLevel(const RtfListOverrideProperty& listOverride, std::int64_t level) {
    const auto found =
        std::ranges::find(listOverride.Levels, Number(level), &RtfListOverrideProperty::Level::LevelIndex);
    return found == listOverride.Levels.end() ? nullptr : &*found;
}

}  // namespace

const RtfListLevelProperty* ListNumbers::levelOf(const RtfDocument& document,
                                                 const RtfListOverrideProperty& listOverride, std::int64_t level) {
    const auto* own = ownLevel(listOverride, level);
    if (own && own->Property) return &*own->Property;
    const RtfListProperty* list = document.Lists.GetList(listOverride.ListId);
    return list ? list->getLevel(level) : nullptr;
}

void ListNumbers::count(const RtfDocument& document, const RtfListOverrideProperty& listOverride, std::size_t level,
                        Counters& counters) {
    const RtfListLevelProperty* counted = levelOf(document, listOverride, static_cast<std::int64_t>(level));
    const auto* own = ownLevel(listOverride, level);
    if (own && own->Start.has_value() && started_.emplace(listOverride.Index.value_or(0), level).second) {
        counters[level] = own->Start;
    } else {
        counters[level] = counters[level].has_value() ? *counters[level] + 1 : counted->Start.value_or(0);
    }
    // Levels above that had no paragraph yet begin with this one.
    for (std::size_t i = 0; i < level; ++i) {
        const RtfListLevelProperty* above = levelOf(document, listOverride, static_cast<std::int64_t>(i));
        if (above && !counters[i].has_value()) counters[i] = above->Start.value_or(0);
    }
    for (std::size_t i = level + 1; i < counters.size(); ++i) {
        const auto restart = restarts_.find({listOverride.ListId.value_or(0), i});
        if (restart == restarts_.end() || level < restart->second) counters[i].reset();
    }
}

const Shared<RtfCharProperty>& ListNumbers::format(const Shared<RtfCharProperty>& mark,
                                                   const RtfListLevelProperty& level) {
    constexpr std::size_t mostFormats = 10'000;
    const std::pair key(mark.identity(), &level);
    if (const auto found = formats_.find(key); found != formats_.end()) return found->second.number;
    if (formats_.size() >= mostFormats) formats_.clear();
    RtfCharProperty property = *mark;
    property.UnderlineKind = {};  // that of the mark doesn't pass to the number
    property.Merge(level.CharProperty);
    return formats_.emplace(key, Format{mark, RunFormat(std::move(property)).latin()}).first->second.number;
}

std::vector<ParagraphItem> ListNumbers::next(const RtfDocument& document, const RtfParagraphProperty& property,
                                             const Shared<RtfCharProperty>& mark, bool isEnglish) {
    std::vector<ParagraphItem> items;
    const RtfListOverrideProperty* listOverride = document.ListOverrides.GetList(property.ListOverride);
    if (!listOverride) return items;
    const std::int64_t index = property.ListLevel.value_or(0);
    const RtfListLevelProperty* level = levelOf(document, *listOverride, index);
    Counters& counters = counters_[listOverride->ListId.value_or(0)];
    if (!level || index < 0 || index >= std::ssize(counters)) return items;
    count(document, *listOverride, static_cast<std::size_t>(index), counters);

    std::string text;
    const std::string_view pattern = level->LevelText;
    for (std::size_t i = 0; i < pattern.size(); ++i) {
        if (pattern[i] != '%' || i + 1 == pattern.size() || pattern[i + 1] < '1' || pattern[i + 1] > '9') {
            text += pattern[i];
            continue;
        }
        const std::size_t shown = pattern[++i] - '1';
        const RtfListLevelProperty* other = levelOf(document, *listOverride, static_cast<std::int64_t>(shown));
        if (!other) continue;
        const bool isLegal = level->Legal == 1 && static_cast<std::int64_t>(shown) != index;
        const Number format = isLegal ? Number(NumberFormat::Decimal) : other->Format;
        text += formatNumber(counters[shown].value_or(other->Start.value_or(0)),
                             isEnglish ? format : formatOutsideEnglish(format));
    }
    if (text.empty()) return items;

    const Shared<RtfCharProperty>& characters = format(mark, *level);
    if (level->Follow == RtfListLevelProperty::Space) text += ' ';
    items.push_back(RtfChar{std::move(text), characters});
    if (level->Follow.value_or(RtfListLevelProperty::Tab) == RtfListLevelProperty::Tab)
        items.push_back(RtfCharSpecial{.Kind = RtfCharSpecial::Tab, .Property = characters});
    return items;
}

}  // namespace folioport::document
