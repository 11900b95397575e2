#pragma once

#include <pugixml.hpp>

#include "components/html/reader/Reading.h"
#include "components/html/reader/flow/Flow.h"
#include "components/html/reader/tables/TableParts.h"
#include "components/html/reader/tables/makeTable.h"

namespace folioport::html {

/// Walks the elements of a page, or of one of its cells, and feeds a flow with what is seen of them.
class PageWalker {
public:
    /// What an element has from those around it, besides its style.
    struct Context {
        Link link;
        int tableDepth = 0;
    };

    PageWalker(Reading& reading, Flow& flow, Context context) : reading_(reading), flow_(flow), context_(context) {}

    void addNode(pugi::xml_node node, const ComputedStyle& parent);
    /// No larger than the current block and the page.
    void addPicture(const PictureFile& file, Extent size, std::string_view alternativeText, bool isCropped = false);

private:
    void addChildren(pugi::xml_node element, const ComputedStyle& style);
    void addElement(pugi::xml_node element, const ComputedStyle& style);
    std::unique_ptr<TableParts> asFloat(pugi::xml_node element, const ComputedStyle& style);
    std::unique_ptr<TableParts> asTable(pugi::xml_node element, const ComputedStyle& style);
    void addHidden(pugi::xml_node element, const ComputedStyle& style);
    void addInline(pugi::xml_node element, const ComputedStyle& style);
    void addBlock(pugi::xml_node element, const ComputedStyle& style);
    Box boxOf(pugi::xml_node element, const ComputedStyle& style);
    void setFrame(Box& box, pugi::xml_node element);
    const ComputedStyle* textAddedTo(pugi::xml_node element, const ComputedStyle& style, Part part);
    bool markItem(pugi::xml_node item, const ComputedStyle& style, const ComputedStyle* before);
    void addContent(pugi::xml_node element, const ComputedStyle& style, const ComputedStyle* before);
    void addInside(pugi::xml_node element, const ComputedStyle& style);
    void addAddedText(pugi::xml_node element, const ComputedStyle* added);
    void addText(std::string_view text, const ComputedStyle& style);
    void addLink(pugi::xml_node link, const ComputedStyle& style);
    void addField(pugi::xml_node field, const std::optional<std::string>& text, const ComputedStyle& style);
    void addBetween(std::string_view open, pugi::xml_node element, const ComputedStyle& style, std::string_view close);
    void addImage(pugi::xml_node image, const ComputedStyle& style);
    int widthAround(const ComputedStyle& picture) const;
    void addAlternativeText(std::string_view text, std::string_view address, const ComputedStyle& style);
    void addDrawing(pugi::xml_node svg, const ComputedStyle& style);
    void addFormula(pugi::xml_node math, const ComputedStyle& style);
    CellReader cellReader();
    void addFloat(const TableParts& table);
    void addTable(const TableParts& table);
    void addCell(const TableParts::Cell& cell);
    void breakPage();

    Reading& reading_;
    Flow& flow_;
    Context context_;
};

}  // namespace folioport::html
