#pragma once

#include <memory>
#include <vector>

#include "components/docxrenderer/structure/PageStructure.h"
#include "components/docxrenderer/writing/Writers.h"
#include "components/docxrenderer/writing/pages/Fitter.h"
#include "components/docxrenderer/writing/pages/Stack.h"
#include "components/docxrenderer/writing/tableOf.h"

namespace folioport::docxrenderer {

/// Makes items of the blocks of one page, and gives each the spacing, indents or frame that bring it to its place.
class BlockPlacer {
public:
    BlockPlacer(Writers& writers, const DrawnPage& page, double leftMargin)
        : writers_(writers), page_(page), leftMargin_(leftMargin), fitter_(page) {}

    /// `area` is what the column takes in the document.
    void place(std::span<const Block> blocks, Extent area, Stack& stack);
    /// Turned text on tables and covered text, then the pictures that are in no line, in the order of drawing; all
    /// anchored to the page.
    std::vector<std::unique_ptr<document::RtfShape>> anchoredShapes();

    /// Where the room of a block of the flow begins.
    static double topOf(const Block& block);

private:
    struct Place {
        Setting setting;
        double bottom = 0;  // beyond which it would grow
    };

    void placeInFlow(const Block& block, const Place& place, Stack& stack);
    void placeParagraph(const Paragraph& paragraph, const Place& place, Stack& stack);
    void placeFigure(const Illustration& figure, Extent area, Stack& stack);
    void placeTable(const TableBlock& table, Extent area, Stack& stack);
    CellContent cellOf(const Cell& cell, const Column& content);
    document::TextItemContainer turnedCellOf(const Cell& cell, const Column& content);
    document::RtfParagraph turnedText(const Paragraph& paragraph, bool isShaded);

    void placeFloating(const Block& block, Stack& stack);
    void placeFloating(const Paragraph& paragraph, const graphics::Box& box, Stack& stack);
    bool isCovered(const Line& line) const;
    document::RtfTable turnedTableOf(const Block& block);
    std::unique_ptr<document::RtfShape> turnedBoxOf(const Block& block);
    std::unique_ptr<document::RtfShape> textBoxAt(const graphics::Box& box, document::RtfParagraph text) const;

    Writers& writers_;
    const DrawnPage& page_;
    double leftMargin_;
    Fitter fitter_;
    std::vector<const Block*> floatingInCells_;  // they follow their table
    std::vector<const Illustration*> anchored_;
    std::vector<std::unique_ptr<document::RtfShape>> textBoxes_;
};

}  // namespace folioport::docxrenderer
