#pragma once

#include <algorithm>
#include <functional>
#include <optional>
#include <vector>

#include "components/html/reader/flow/InlineContent.h"
#include "components/html/reader/flow/Lists.h"

namespace folioport::html {

/// Makes the paragraphs of one story, the body or a cell, out of nested blocks. Their margins collapse into the spaces
/// between paragraphs, so it stays one paragraph behind.
class Flow {
public:
    using Receiver = std::function<void(document::TextItem)>;

    Flow(Formats& formats, Links& links, const Box& area, Receiver receiver);

    const Box& box() const { return blocks_.back().box; }
    /// Of the body or the cell.
    const ComputedStyle& areaStyle() const { return *blocks_.front().box.style; }
    InlineContent& content() { return content_; }
    bool empty() const { return itemCount_ == 0 && content_.empty(); }
    std::size_t itemCount() const { return itemCount_; }
    /// For the body, whose paper may change between two paragraphs.
    void setArea(int width, int overhang);
    /// The colour of the paper, so that white blocks stay white on it.
    void setGround(Color color) { blocks_.front().box.ground = color; }

    void openBlock(const Box& box);
    void closeBlock();
    /// Does nothing while the paragraph has no content.
    void endParagraph();
    void addMargin(int twips) { gap_.addMargin(twips); }
    /// The next paragraph has that sign; an empty one, when the block has no other.
    void markItem(const ItemMark& mark);
    /// What follows begins a page, unless nothing came before.
    void breakPage();
    /// An empty paragraph with a line below it.
    void addRule(const document::RtfBorder& line);
    /// `make` runs when all before the table is complete, and gives it as a whole or in parts.
    void addTable(const std::function<void(const Receiver& receive)>& make);

    /// For what stands beside the next paragraph.
    void addFloat(Float side, const std::function<void(const Receiver& receive)>& make);
    bool hasFloats() const { return floats_.open != 0; }
    /// What follows begins below the floats at these sides.
    void clearFloats(Clear sides);

    /// Gives the bookmarks that still wait to the last paragraph.
    void placeBookmarks();
    /// A story has a paragraph at its end, even when it is empty.
    void finish();

private:
    /// The sides at which something may float beside the text, as bits of `Clear`.
    struct Floats {
        int open = 0;
        int outside = 0;  // of the innermost block that holds its floats
    };
    struct Block {
        Box box;
        int marginTop = 0;
        int spaceInsideBottom = 0;
        int marginBottom = 0;
        std::size_t itemsBefore = 0;
        Floats floatsAround{};
        bool isItem = false;
    };
    /// The space since the last paragraph or table, in twips.
    struct Gap {
        int closed = 0;
        int margin = 0;  // collapses with the next one

        void addMargin(int twips) { margin = std::max(margin, twips); }
        void addPadding(int twips) { closed += twips > 0 ? std::exchange(margin, 0) + twips : 0; }
        int total() const;
    };
    struct Paragraph {
        document::RtfParagraph content;
        document::RtfParagraphProperty property;
        bool onlyClears = false;  // and follows another paragraph
    };

    void endWaitingItem();
    void addParagraph();
    Paragraph takeParagraph();
    void add(Paragraph paragraph);
    void addThinParagraph(int height);
    void addSpacer();
    void anchorFloats();
    void endPage();
    void setSpaceBefore(document::RtfParagraphProperty& property);
    void release();

    Formats& formats_;
    Links& links_;
    Receiver receiver_;
    InlineContent content_;
    std::vector<Block> blocks_;
    std::size_t itemCount_ = 0;
    std::optional<Paragraph> last_;  // none at the beginning and behind a table
    Floats floats_;
    // What waits for the next paragraph.
    Gap gap_;
    document::RtfBorder lineAbove_;
    std::optional<ItemMark> mark_;
    bool beginsPage_ = false;
};

}  // namespace folioport::html
