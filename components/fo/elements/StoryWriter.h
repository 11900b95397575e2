#pragma once

#include "components/fo/elements/ParagraphWriter.h"

namespace folioport::fo {

/// Only in the body, in headers and in footers do paragraphs with a frame leave the flow.
enum class Frames { floating, inFlow };

/// Writes paragraphs and tables as blocks. Neighbours with equal frames share one float.
class StoryWriter {
public:
    StoryWriter(Writing& writing, Frames frames) : writing_(writing), frames_(frames), paragraphs_(writing) {}

    void addAnchor(std::string_view name) { paragraphs_.addAnchor(name); }
    void write(const document::TextItem& item, bool isLast = false);
    /// Ends what is still open.
    void finish();

private:
    void enterFrame(const document::RtfFrame& frame);

    Writing& writing_;
    Frames frames_;
    ParagraphWriter paragraphs_;
    document::RtfFrame frame_;  // the one that is open
};

/// The blocks of a cell, a note, a header or a text box.
void writeStory(Writing& writing, const document::TextItemContainer& story, Frames frames = Frames::inFlow);

}  // namespace folioport::fo
