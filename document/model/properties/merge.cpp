#include <algorithm>

#include "document/model/FieldTable.h"
#include "document/model/cells/RtfTableProperty.h"
#include "document/model/cells/tableFields.h"
#include "document/model/properties/RtfCharProperty.h"
#include "document/model/properties/RtfParagraphProperty.h"
#include "document/model/properties/characterFields.h"
#include "document/model/properties/paragraphFields.h"

namespace folioport::document {
namespace {

template <class Record, class Fields>
void mergeBorders(Record& lower, const Record& upper, const Fields& borders) {
    for (const auto& border : borders) (lower.*border.member).Merge(upper.*border.member);
}

void mergeConditions(CellConditionFlags& lower, const CellConditionFlags& upper) {
    if (upper.isSet()) lower = upper;
}

}  // namespace

void RtfCharProperty::SetDefaultRtf() {
    *this = {};
    FontSize = 24;
}

void RtfCharProperty::SetDefaultOOX() {
    *this = {};
    FontSize = 20;
}

void RtfCharProperty::Merge(const RtfCharProperty& upper) {
    // Raising and lowering undo each other.
    if (upper.Up.has_value()) Down.reset();
    if (upper.Down.has_value()) Up.reset();
    if (upper.Subscript.isOn()) Superscript.reset();
    if (upper.Superscript.isOn()) Subscript.reset();
    mergeFields(*this, upper);
    Border.Merge(upper.Border);
    Shading.Merge(upper.Shading);
}

void RtfParagraphProperty::SetDefaultRtf() {
    *this = {};
    SpaceAfter = 0;
    LineSpacing = 240;
}

void RtfParagraphProperty::SetDefaultOOX() {
    SetDefaultRtf();
    LineSpacingMultiple = 1;
}

void RtfParagraphProperty::Merge(const RtfParagraphProperty& upper) {
    mergeFields(*this, upper);
    mergeBorders(*this, upper, paragraphBorders);
    Shading.Merge(upper.Shading);
    mergeConditions(Conditions, upper.Conditions);
    Frame.Merge(upper.Frame);
    Tabs.Merge(upper.Tabs);
}

void exchangeSides(RtfParagraphProperty& property) {
    if (!property.Alignment.has_value() || property.Alignment == RtfParagraphProperty::Left) {
        property.Alignment = RtfParagraphProperty::Right;
    } else if (property.Alignment == RtfParagraphProperty::Right) {
        property.Alignment = RtfParagraphProperty::Left;
    }
    std::swap(property.LeftIndent, property.RightIndent);
}

bool RtfFrame::isFrameInRtf() const {
    RtfFrame place = *this;
    place.Lock = place.Wrap = {};
    return place.isSet();
}

void RtfFrame::Merge(const RtfFrame& upper) { mergeFields(*this, upper); }

void RtfTabs::Add(const RtfTab& tab) {
    constexpr std::size_t mostTabs = 256;
    if (!tab.Position.has_value()) return;
    const auto place = std::ranges::lower_bound(tabs_, tab.Position, {}, &RtfTab::Position);
    if (place != tabs_.end() && place->Position == tab.Position) {
        *place = tab;
    } else if (tabs_.size() < mostTabs) {
        tabs_.insert(place, tab);
    }
}

void RtfTabs::Merge(const RtfTabs& upper) {
    for (const RtfTab& tab : upper) Add(tab);
}

void RtfTableProperty::SetDefault() {
    *this = {};
    MarginLeft = MarginRight = 108;
    MarginTop = MarginBottom = 0;
    MarginLeftUnit = MarginRightUnit = MarginTopUnit = MarginBottomUnit = TableUnit::Twips;
    for (const auto& border : tableBorders) this->*border.member = {RtfBorder::NoLine, 0, 0, {}};
}

void RtfTableProperty::Merge(const RtfTableProperty& upper) {
    mergeFields(*this, upper);
    mergeBorders(*this, upper, tableBorders);
    Shading.Merge(upper.Shading);
}

void RtfRowProperty::Merge(const RtfRowProperty& upper) {
    RtfTableProperty::Merge(upper);
    mergeFields(*this, upper, ownRowFields);
    mergeConditions(Conditions, upper.Conditions);
}

void RtfCellProperty::Merge(const RtfCellProperty& upper) {
    mergeFields(*this, upper);
    mergeBorders(*this, upper, cellBorders);
    Shading.Merge(upper.Shading);
    mergeConditions(Conditions, upper.Conditions);
}

}  // namespace folioport::document
