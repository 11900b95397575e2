#pragma once

#include "components/docxrenderer/writing/twips.h"
#include "document/model/RtfDocument.h"

namespace folioport::docxrenderer {

/// The items of a column or cell, one below the other. It knows where they end from the rounded values that the
/// document will hold, so errors don't add up. All lengths are twips.
class Stack {
public:
    explicit Stack(std::int64_t top) : bottom_(top) {}

    std::int64_t bottom() const { return bottom_; }

    bool hasFloatingTable() const;

    /// Space before it brings it to `top`, unless that is passed already.
    void add(document::RtfParagraph paragraph, std::int64_t top, std::int64_t height);
    void add(document::RtfTable table, std::int64_t top, std::int64_t height);
    /// A frame or a floating table; it takes no room.
    void addFloating(document::TextItem item);
    /// The next column of a band.
    void addBeside(Stack column);
    /// An empty paragraph, else of the least height.
    document::RtfParagraph& addSpacer(std::int64_t height = twipsPerPoint);
    /// Ends with a paragraph of the flow, whose space after it reaches `place`. A word processor may drop an
    /// empty one that ends a section, so another follows it there.
    void skipTo(std::int64_t place, bool endsSection = false);
    /// Ends with a paragraph of the flow.
    void close() { skipTo(0); }
    /// Begins with a paragraph of the flow, and answers it.
    document::RtfParagraph& firstParagraph();

    document::TextItemContainer items;

private:
    bool endsWithParagraph() const;

    std::int64_t bottom_;
};

/// Lines of exactly this height, without widow control.
void setExactSpacing(document::RtfParagraphProperty& property, std::int64_t twips);

}  // namespace folioport::docxrenderer
