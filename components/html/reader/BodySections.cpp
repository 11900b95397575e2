#include "components/html/reader/BodySections.h"

#include "document/model/text/plainText.h"

namespace folioport::html {

using namespace document;

namespace {

RtfParagraph thinParagraph() {
    constexpr int height = 20;  // twips
    RtfParagraphProperty property;
    property.LineSpacing = -height;
    property.LineSpacingMultiple = 0;
    return {.Property = std::move(property)};
}

bool beginsPage(const TextItem& item) {
    const auto* paragraph = std::get_if<RtfParagraph>(&item);
    return paragraph && paragraph->Property->PageBreakBefore.isOn();
}

}  // namespace

void BodySections::add(TextItem item, bool isOnTurnedPaper) {
    if (!isOnTurnedPaper && mayFollowNext(item)) return waiting_.push_back(std::move(item));
    if (isOnTurnedPaper != isTurned_) turnPaper();
    writeWaiting();
    write(std::move(item));
}

void BodySections::end() {
    writeWaiting();
    endSection();
    isTurned_ = false;
}

/// A heading or a caption goes with its table. So does a short text between two tables or from the beginning of a page
/// on, which would else have a sheet of its own.
bool BodySections::mayFollowNext(const TextItem& item) {
    constexpr std::size_t longestText = 1200;  // bytes; a paragraph counts as some more
    constexpr std::size_t costOfParagraph = 40;
    const auto* paragraph = std::get_if<RtfParagraph>(&item);
    if (!paragraph) return false;
    if (!isTurned_ && beginsPage(item)) writeWaiting();
    const bool isAtPageStart = isEmpty_ || beginsPage(waiting_.empty() ? item : waiting_.front());
    const bool needsNext = paragraph->Items.empty() || paragraph->Property->KeepNext.isOn();
    if (!isTurned_ && !isAtPageStart && !needsNext) return false;
    waitingLength_ += plainText(paragraph->Items).size() + costOfParagraph;
    return waitingLength_ <= longestText;
}

void BodySections::turnPaper() {
    if (!isEmpty_) endSection();
    isTurned_ = !isTurned_;
}

void BodySections::write(TextItem item) {
    endsWithTable_ = std::holds_alternative<RtfTable>(item);
    isEmpty_ = false;
    writer_.item(std::move(item));
}

void BodySections::writeWaiting() {
    for (TextItem& item : std::exchange(waiting_, {})) write(std::move(item));
    waitingLength_ = 0;
}

void BodySections::endSection() {
    // A section ends with a paragraph, for which the table may have left no room.
    if (endsWithTable_) writer_.item(thinParagraph());
    writer_.endSection(makePaper_(isTurned_));
    isEmpty_ = true;
    endsWithTable_ = false;
}

}  // namespace folioport::html
