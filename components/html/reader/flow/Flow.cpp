#include "components/html/reader/flow/Flow.h"

#include <algorithm>

#include "components/html/reader/formats/units.h"

namespace folioport::html {

using namespace document;

namespace {

constexpr int thinnestParagraph = 20;  // twips

bool isLineBreak(const ParagraphItem& item) {
    const auto* special = std::get_if<RtfCharSpecial>(&item);
    return special && special->Kind == RtfCharSpecial::LineBreak;
}

void setMark(RtfParagraphProperty& property, const ItemMark& mark) {
    Number& start = property.RightToLeft.isOn() ? property.RightIndent : property.LeftIndent;
    start = std::max<std::int64_t>(start.value_or(0), roomForSign);
    property.FirstIndent = std::min<std::int64_t>(property.FirstIndent.value_or(0), -mark.hanging);
    property.ListOverride = mark.listOverride;
    property.ListLevel = mark.level;
}

/// False for two headings of which the second doesn't belong to the first. Long rows of them would else move to the
/// next page together.
bool isAbove(const RtfParagraphProperty& one, const RtfParagraphProperty& next) {
    return !one.OutlineLevel.has_value() || !next.OutlineLevel.has_value() || *one.OutlineLevel < *next.OutlineLevel;
}

bool showsBox(const RtfParagraphProperty& property) {
    return property.Shading.isSet() || property.BorderLeft.isSet() || property.BorderRight.isSet() ||
           property.BorderBottom.isSet();
}

}  // namespace

int Flow::Gap::total() const {
    constexpr int widest = 7200;  // more would leave pages empty
    return std::min(closed + margin, widest);
}

Flow::Flow(Formats& formats, Links& links, const Box& area, Receiver receiver)
    : formats_(formats), links_(links), receiver_(std::move(receiver)), content_(formats, links), blocks_{{area}} {}

void Flow::setArea(int width, int overhang) {
    for (Block& block : blocks_) {
        block.box.areaWidth = width;
        block.box.overhang = overhang;
    }
}

void Flow::openBlock(const Box& inner) {
    endParagraph();
    const ComputedStyle& style = *inner.style;
    const int width = box().width();
    // The padding of a side with a line is that line's distance from the text.
    const auto spaceInside = [&](Side side) {
        return inner.borders[side].isSet() ? 0 : toTwips(style.padding[side], width);
    };
    blocks_.push_back({inner, toTwips(style.margin[topSide], width), spaceInside(bottomSide),
                       toTwips(style.margin[bottomSide], width), itemCount_, floats_});
    if (style.holdsFloats()) floats_ = {0, floats_.outside | floats_.open};
    gap_.addMargin(blocks_.back().marginTop);
    gap_.addPadding(spaceInside(topSide));
    lineAbove_.Merge(inner.borders[topSide]);
}

void Flow::closeBlock() {
    endParagraph();
    const Block& block = blocks_.back();
    if (block.isItem) endWaitingItem();
    if (block.box.style->holdsFloats()) {
        clearFloats(Clear::both);
        floats_ = block.floatsAround;
    }
    const RtfBorder& top = block.box.borders[topSide];
    const RtfBorder& bottom = block.box.borders[bottomSide];
    if (itemCount_ > block.itemsBefore) {
        if (last_ && !last_->property.BorderBottom.isSet()) last_->property.BorderBottom = bottom;
    } else if (top.isSet() || bottom.isSet()) {
        addRule(bottom.isSet() ? bottom : top);
    }
    gap_.addPadding(block.spaceInsideBottom);
    gap_.addMargin(block.marginBottom);
    if (last_ && itemCount_ > block.itemsBefore) last_->property.SpaceAfter = gap_.total();
    blocks_.pop_back();
}

void Flow::markItem(const ItemMark& mark) {
    endWaitingItem();
    mark_ = mark;
    blocks_.back().isItem = true;
}

void Flow::breakPage() {
    endParagraph();
    anchorFloats();
    endPage();
    beginsPage_ = itemCount_ > 0;
    gap_ = {};
    floats_ = {};
}

void Flow::addRule(const RtfBorder& line) {
    endParagraph();
    addThinParagraph(thinnestParagraph);
    RtfParagraphProperty& property = last_->property;
    property.BorderTop = property.BorderLeft = property.BorderRight = {};
    property.BorderBottom = line;
}

void Flow::addTable(const std::function<void(const Receiver&)>& make) {
    endParagraph();
    endWaitingItem();
    // A table has no space of its own and begins no page, and two that touch become one.
    if (last_ && !beginsPage_) {
        last_->property.SpaceAfter = gap_.total();
    } else if (itemCount_ > 0) {
        addSpacer();
    }
    release();
    make(receiver_);
    ++itemCount_;
    lineAbove_ = {};
    gap_ = {};
}

void Flow::addFloat(Float side, const std::function<void(const Receiver&)>& make) {
    endWaitingItem();
    release();
    make(receiver_);
    floats_.open |= static_cast<int>(side == Float::left ? Clear::left : Clear::right);
}

/// By a break in a paragraph of its own. The space since the last paragraph stays with the next one, which may have no
/// float above it, and so do the bookmarks that wait for it.
void Flow::clearFloats(Clear sides) {
    const int cleared = static_cast<int>(sides) & floats_.open & ~floats_.outside;
    if (cleared == 0) return;
    endParagraph();
    const Gap gap = std::exchange(gap_, {});
    const std::optional<ItemMark> mark = std::exchange(mark_, {});
    std::vector<std::string> bookmarks = links_.takeWaitingBookmarks();
    const bool followsParagraph = last_.has_value();
    const Number keepNext = last_ ? last_->property.KeepNext : Number();
    if (last_) last_->property.SpaceAfter = 0;
    addThinParagraph(thinnestParagraph);
    last_->property.KeepNext = keepNext;  // a heading stays with what follows the break
    last_->onlyClears = followsParagraph;
    last_->content.Items.push_back(RtfCharSpecial{.Kind = RtfCharSpecial::LineBreak, .Clear = cleared});
    gap_ = gap;
    mark_ = mark;
    links_.keepWaiting(std::move(bookmarks));
    floats_.open &= ~cleared;
}

void Flow::placeBookmarks() {
    endParagraph();
    if (!last_ || beginsPage_) return;
    for (ParagraphItem& item : content_.take(box().style->rightToLeft)) last_->content.Items.push_back(std::move(item));
}

void Flow::finish() {
    endParagraph();
    anchorFloats();
    beginsPage_ = false;
    if (itemCount_ == 0) {
        addParagraph();
    } else if (!last_) {
        addSpacer();
    }
    placeBookmarks();
    endPage();
    release();
}

/// A float stands on the page of the next paragraph, so the last one needs a paragraph too.
void Flow::anchorFloats() {
    if (hasFloats() && !last_) addThinParagraph(thinnestParagraph);
}

/// Nothing comes below the floats any more, and a full page has no room for their break. But a box that is seen reaches
/// as far down as they do.
void Flow::endPage() {
    const bool isSpare = last_ && last_->onlyClears && last_->content.Items.size() == 1;
    if (isSpare && !showsBox(last_->property)) last_.reset();
}

void Flow::endParagraph() {
    if (!content_.empty()) addParagraph();
}

void Flow::endWaitingItem() {
    if (mark_) addParagraph();
}

void Flow::addParagraph() { add(takeParagraph()); }

Flow::Paragraph Flow::takeParagraph() {
    const ComputedStyle& style = *box().style;
    const bool isRightToLeft = content_.isRightToLeft(style);
    Paragraph paragraph{{.Items = content_.take(isRightToLeft), .CharProperty = formats_.runOf(style, isRightToLeft)},
                        formats_.paragraphOf(box())};
    RtfParagraphProperty& property = paragraph.property;
    // With "unicode-bidi: plaintext" the text decides, not the style.
    property.RightToLeft = isRightToLeft ? Number(1) : Number();
    if (itemCount_ > blocks_.back().itemsBefore) property.FirstIndent.reset();
    // A word processor would stretch the lines before the breaks.
    if (property.Alignment == RtfParagraphProperty::Justified &&
        std::ranges::any_of(paragraph.content.Items, isLineBreak)) {
        property.Alignment.reset();
    }
    if (mark_) setMark(property, *std::exchange(mark_, std::nullopt));
    property.BorderTop.Merge(std::exchange(lineAbove_, {}));
    setSpaceBefore(property);
    if (std::exchange(beginsPage_, false)) property.PageBreakBefore = 1;
    return paragraph;
}

void Flow::add(Paragraph paragraph) {
    if (last_ && !isAbove(last_->property, paragraph.property)) last_->property.KeepNext.reset();
    release();
    last_ = std::move(paragraph);
    ++itemCount_;
}

void Flow::addThinParagraph(int height) {
    Paragraph paragraph = takeParagraph();
    RtfParagraphProperty& property = paragraph.property;
    property.Style = property.OutlineLevel = {};
    property.LineSpacing = -std::max(height, thinnestParagraph);
    property.LineSpacingMultiple = 0;
    add(std::move(paragraph));
}

/// Between two tables, or behind the last.
void Flow::addSpacer() {
    addThinParagraph(std::exchange(gap_, {}).total());
    RtfParagraphProperty& property = last_->property;
    if (box().frame) property.BorderTop = property.BorderRight = property.BorderBottom = property.BorderLeft = {};
}

/// Of the space after one paragraph and that before the next the larger counts. Where it can, a paragraph keeps the
/// margin of its own block, which its style has too.
void Flow::setSpaceBefore(RtfParagraphProperty& property) {
    const int gap = std::exchange(gap_, {}).total();
    const bool isGiven = last_ && !beginsPage_ && last_->property.SpaceAfter >= gap;
    const int own = itemCount_ > blocks_.back().itemsBefore ? 0 : blocks_.back().marginTop;
    property.SpaceBefore = isGiven ? std::clamp(own, 0, gap) : gap;
    property.SpaceAfter = 0;
}

void Flow::release() {
    if (!last_) return;
    last_->content.Property = formats_.shared(std::move(last_->property));
    receiver_(std::move(last_->content));
    last_.reset();
}

}  // namespace folioport::html
