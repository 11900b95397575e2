#pragma once

#include <optional>
#include <string>

#include "components/html/writer/text/LineWriter.h"
#include "components/html/writer/text/OpenLists.h"
#include "components/html/writer/text/blockLook.h"

namespace folioport::html::writer {

/// What a story has from the element that holds it.
struct Surroundings {
    Ink ink;
    bool isRightToLeft = false;
    std::int64_t lineWidth = 0;  // twips; 0 where it isn't known
};

/// Writes the blocks of one story to the page's body. A paragraph is held back until the next block is known, since
/// space and borders between them depend on both.
class StoryWriter {
public:
    StoryWriter(Writing& writing, Surroundings around)
        : writing_(writing), around_(around), lists_(writing, around.isRightToLeft) {}

    void write(const document::SeenBlock& block);
    void breakPage() { breaksPage_ = true; }
    /// Closes what is open; further blocks may follow.
    void finish();

private:
    void writeBlock(const document::SeenParagraph& paragraph);
    void writeBlock(const document::SeenTable& table);
    void writeBlock(const document::SeenBox& box);
    void writePart(const document::SeenParagraph& paragraph, Pieces pieces, bool isFirst);
    BlockTag beginTag(const document::SeenParagraph& paragraph, Pieces pieces, Ink ink);
    void release();
    void setQuoted(bool isQuoted);

    Writing& writing_;
    Surroundings around_;
    OpenLists lists_;
    bool isQuoted_ = false;
    bool breaksPage_ = false;  // before the next block
    std::optional<BlockTag> held_;
    std::string heldContent_;
};

void writeStory(Writing& writing, const document::SeenStory& story, Surroundings around);

}  // namespace folioport::html::writer
