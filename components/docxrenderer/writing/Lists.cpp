#include "components/docxrenderer/writing/Lists.h"

#include "components/docxrenderer/structure/direction.h"
#include "components/docxrenderer/thresholds.h"

namespace folioport::docxrenderer {

using namespace document;

namespace {

RtfListLevelProperty levelOf(const ListMark& mark, int index, double size, const RtfCharProperty& format) {
    const bool hasTab = mark.textStart - mark.place.right > threshold::blankAfterMarkEm * size;
    return {.LevelIndex = index,
            .Format = mark.form.format,
            .Alignment = RtfListLevelProperty::Left,
            .Follow = hasTab ? RtfListLevelProperty::Tab : RtfListLevelProperty::Space,
            .Start = mark.isNumber() ? mark.value : 1,
            .LevelText = mark.form.before + (mark.isNumber() ? '%' + std::to_string(index + 1) : "") + mark.form.after,
            .CharProperty = format};
}

}  // namespace

void Lists::makeItem(RtfParagraphProperty& property, const ListMark& mark, double size, double columnStart,
                     const RtfCharProperty& format) {
    const int index = levelAt({mark.place.left - columnStart, mark.textStart - columnStart}, size);
    const RtfListLevelProperty level = levelOf(mark, index, size, format);
    List& list = last_[index][mark.form];
    const bool looksAlike = list.level == level || document_.Lists.size() >= threshold::mostLists;
    const bool goesOn = list.number != 0 && (mark.isNumber() ? list.value + 1L == mark.value : looksAlike);
    if (!goesOn) list = {.number = add(level), .level = level};
    list.value = mark.value;
    property.ListOverride = list.number;
    property.ListLevel = index;
}

void Lists::interrupt(double indent, double size) {
    while (!indents_.empty() && indents_.back().mark > indent - threshold::sameStartEm * size) indents_.pop_back();
}

int Lists::levelAt(Indent indent, double size) {
    // Numbers that end at one place begin at several, but their texts agree.
    const double tolerance = threshold::sameStartEm * size;
    while (!indents_.empty() &&
           (indents_.back().mark > indent.mark - tolerance || isWithin(tolerance, indents_.back().text, indent.text) ||
            std::ssize(indents_) == listLevelCount))
        indents_.pop_back();
    indents_.push_back(indent);
    return static_cast<int>(indents_.size()) - 1;
}

/// A list serves one level. It has those above too, since word processors expect them.
int Lists::add(const RtfListLevelProperty& level) {
    const int number = static_cast<int>(document_.Lists.size()) + 1;
    RtfListProperty list{.ListId = number};
    for (int index = 0; index < *level.LevelIndex; ++index)
        list.Levels.push_back({.LevelIndex = index, .Format = NumberFormat::Bullet, .Start = 1, .LevelText = "•"});
    list.Levels.push_back(level);
    document_.Lists.AddItem(std::move(list));
    document_.ListOverrides.AddItem({.ListId = number, .Index = number});
    return number;
}

}  // namespace folioport::docxrenderer
