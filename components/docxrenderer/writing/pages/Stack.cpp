#include "components/docxrenderer/writing/pages/Stack.h"

#include <algorithm>

namespace folioport::docxrenderer {

using namespace document;

namespace {

bool isFlowingParagraph(const TextItem& item) {
    const auto* paragraph = std::get_if<RtfParagraph>(&item);
    return paragraph && !paragraph->Property->Frame.isSet();
}

bool isFloatingTable(const TextItem& item) {
    const auto* table = std::get_if<RtfTable>(&item);
    return table && table->Property->VerticalAnchor.has_value();
}

/// A word processor may hide a paragraph that ends with hidden text together with all that hangs on it, and may count
/// places from the right where the paragraph is read so.
bool isFitToCarry(const RtfParagraph& paragraph) {
    const auto* text = paragraph.Items.empty() ? nullptr : std::get_if<RtfChar>(&paragraph.Items.back());
    return !(text && text->Property->Hidden.isOn()) && !paragraph.Property->RightToLeft.isOn();
}

RtfParagraph spacer(std::int64_t height = twipsPerPoint) {
    RtfParagraph spacer;
    setExactSpacing(spacer.Property.edit(), height);
    return spacer;
}

}  // namespace

void Stack::add(RtfParagraph paragraph, std::int64_t top, std::int64_t height) {
    if (top > bottom_) paragraph.Property.edit().SpaceBefore = top - bottom_;
    bottom_ = std::max(bottom_, top) + height;
    items.emplace_back(std::move(paragraph));
}

void Stack::add(RtfTable table, std::int64_t top, std::int64_t height) {
    if (!items.empty() || top > bottom_ + twipsPerPoint) skipTo(top);
    bottom_ += height;
    items.emplace_back(std::move(table));
}

void Stack::addFloating(TextItem item) {
    // Word processors make one table of two that touch.
    if (std::holds_alternative<RtfTable>(item) && !endsWithParagraph()) addSpacer();
    items.push_back(std::move(item));
}

void Stack::addBeside(Stack column) {
    if (!items.empty() && isFloatingTable(items.back())) addSpacer();  // the column may begin with a table
    std::ranges::move(column.items, std::back_inserter(items));
    bottom_ = std::max(bottom_, column.bottom_);
}

RtfParagraph& Stack::addSpacer(std::int64_t height) {
    bottom_ += height;
    return std::get<RtfParagraph>(items.emplace_back(spacer(height)));
}

void Stack::skipTo(std::int64_t place, bool endsSection) {
    // The table hangs on the next paragraph, and one that only ends a section may be dropped.
    if (!items.empty() && isFloatingTable(items.back())) {
        addSpacer();
        addSpacer();
    }
    if (!endsWithParagraph()) addSpacer();
    if (place <= bottom_) return;
    // Not every word processor counts the space after the line of a picture only once.
    if (std::get<RtfParagraph>(items.back()).Property->LineSpacingMultiple.isOn()) addSpacer();
    RtfParagraph& last = std::get<RtfParagraph>(items.back());
    const bool mayBeDropped = endsSection && last.Items.empty();
    const std::int64_t space = std::max<std::int64_t>(0, place - bottom_ - (mayBeDropped ? twipsPerPoint : 0));
    last.Property.edit().SpaceAfter = space;
    bottom_ += space;
    if (mayBeDropped) addSpacer();
}

RtfParagraph& Stack::firstParagraph() {
    if (items.empty() || !isFlowingParagraph(items.front()) || !isFitToCarry(std::get<RtfParagraph>(items.front())))
        items.emplace(items.begin(), spacer());
    return std::get<RtfParagraph>(items.front());
}

bool Stack::hasFloatingTable() const { return std::ranges::any_of(items, isFloatingTable); }

bool Stack::endsWithParagraph() const { return !items.empty() && isFlowingParagraph(items.back()); }

void setExactSpacing(RtfParagraphProperty& property, std::int64_t twips) {
    property.LineSpacing = -twips;
    property.LineSpacingMultiple = property.WidowControl = 0;
}

}  // namespace folioport::docxrenderer
