#pragma once

#include <utility>

#include "components/layout/tree/reading/FoReading.h"

namespace folioport::layout {

/// Gathers blocks. Inline content opens a paragraph, which the next block or the end of its own block ends.
class StoryReader {
public:
    /// `format` holds inside the story.
    StoryReader(FoReading& reading, const Format& format) : reading_(reading), format_(format) {}

    /// The children of an element, which are the whole story.
    Blocks read(pugi::xml_node node);

    /// The only child of an XML document, for a story that comes in pieces.
    void readChild(pugi::xml_node node) { readContent({.node = node.parent(), .format = format_, .block = format_}); }
    /// The places of these anchors lie before what comes next.
    void addAnchorsOf(const Paragraph& paragraph);
    /// Those that are complete.
    Blocks takeBlocks() { return std::exchange(blocks_, {}); }
    Blocks finish() {
        endParagraph();
        return takeBlocks();
    }

private:
    /// What holds for the content of an element.
    struct Place {
        pugi::xml_node node;
        Format format;
        Format block;  // of the innermost one
        const std::string* link = nullptr;
        std::int32_t list = 0;
        bool isInBlock = false;
        std::size_t firstBlock = 0;  // that the element gives
        bool beginsParagraph = false;
    };

    void readContent(const Place& outer);
    Place enter(pugi::xml_node node, Place place);
    bool readWhole(const Place& place);
    bool readInline(const Place& place);
    void leave(const Place& place);
    void endBlock(const Place& place);
    void readListItem(pugi::xml_node node, const Place& place);
    void readFootnote(pugi::xml_node node, const Place& place);
    void addPageField(PageField::Kind kind, const Place& place);
    void breakPageBefore(std::size_t block);

    void addText(std::string_view text, const Place& place);
    void addInline(Inline::Content content, const Place& place);
    void addFloat(const std::shared_ptr<const Float>& placed, const Place& place);
    void addBlock(Block block);
    Paragraph& paragraph(const Place& place);
    void endParagraph();

    FoReading& reading_;
    Format format_;
    bool isFrame_ = false;
    Blocks blocks_;
    std::optional<Paragraph> paragraph_;  // that is open
    std::size_t length_ = 0;              // of that: bytes of text, and one for anything else
    std::vector<std::string> waitingAnchors_;
};

/// The children of an element as blocks; `format` holds inside it. Throws Failure when stories are nested too deeply.
Blocks readStory(FoReading& reading, pugi::xml_node node, const Format& format);

/// The same for a note, a frame or a text box, which take nothing from the text around them.
inline Blocks readStory(FoReading& reading, pugi::xml_node node) {
    return readStory(reading, node, reading.formats.of(node, reading.rootFormat));
}

}  // namespace folioport::layout
