#include "components/fo/elements/StoryWriter.h"

#include "components/fo/elements/Placement.h"
#include "components/fo/elements/writeTable.h"

namespace folioport::fo {
namespace {

// Older files let a table float by the frames of its paragraphs.
const document::RtfFrame& frameOf(const document::TextItem& item) {
    if (const auto* paragraph = std::get_if<document::RtfParagraph>(&item)) return paragraph->Property->Frame;
    return frameOf(std::get<document::RtfTable>(item).Rows.at(0).Cells.at(0).Items.at(0));
}

}  // namespace

void StoryWriter::write(const document::TextItem& item, bool isLast) {
    const auto* table = std::get_if<document::RtfTable>(&item);
    const std::optional<Placement> ownPlace = table ? placementOf(*table->Property) : std::nullopt;
    const bool isInTable = table && table->RowsBefore > 0;
    if (frames_ == Frames::floating && !isInTable) enterFrame(ownPlace ? document::RtfFrame() : frameOf(item));
    if (!table) return paragraphs_.write(std::get<document::RtfParagraph>(item), isLast);

    paragraphs_.endBlock();
    if (ownPlace) beginFrame(writing_.xml, *ownPlace, {});
    writeTable(writing_, *table);
    if (ownPlace) endFrame(writing_.xml);
}

void StoryWriter::finish() {
    paragraphs_.endBlock();
    enterFrame({});
}

void StoryWriter::enterFrame(const document::RtfFrame& frame) {
    if (frame == frame_) return;
    paragraphs_.endBlock();
    if (frame_.isSet()) endFrame(writing_.xml);
    frame_ = frame;
    if (frame_.isSet()) beginFrame(writing_.xml, placementOf(frame_), frame_);
}

void writeStory(Writing& writing, const document::TextItemContainer& story, Frames frames) {
    StoryWriter writer(writing, frames);
    for (const document::TextItem& item : story) writer.write(item, &item == &story.back());
    writer.finish();
}

}  // namespace folioport::fo
