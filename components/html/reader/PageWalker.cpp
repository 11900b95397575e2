#include "components/html/reader/PageWalker.h"

#include <algorithm>
#include <ranges>

#include "components/html/reader/content/equationOf.h"
#include "components/html/reader/content/fieldText.h"
#include "components/html/reader/content/svgContent.h"
#include "components/html/reader/formats/contrast.h"
#include "components/html/reader/formats/indentedBlocks.h"
#include "components/html/reader/formats/units.h"
#include "components/html/reader/tables/asLineOrRow.h"
#include "components/html/reader/tables/floatAsTable.h"
#include "components/html/reader/tables/joinFloatingTables.h"
#include "components/html/reader/tables/makeTable.h"
#include "components/html/reader/tables/tableFor.h"
#include "components/html/tree/names.h"
#include "components/html/tree/resources/addresses.h"
#include "platform/text/utf8.h"

namespace folioport::html {

using namespace document;

namespace {

/// The cells of tables that are nested deeper are plain blocks.
constexpr int deepestTable = 16;

/// Paragraphs share a frame only while they follow each other with the same indents.
bool breaksFrame(pugi::xml_node node) { return isOneOf(node.name(), {"li", "dd", "blockquote", "table", "pre", "hr"}); }

/// Whether one colour on the other would only look like a stain.
bool isNearly(Color one, Color other) {
    constexpr int leastContrast = 80;
    return contrast(one, other) < leastContrast;
}

bool isCentredPicture(pugi::xml_node element, const ComputedStyle& style) {
    return isOneOf(element.name(), {"img", "svg"}) && style.margin[leftSide].isAutomatic() &&
           style.margin[rightSide].isAutomatic();
}

constexpr double usualBlank = 4;  // points

/// The space at that side of an inline element, in blanks. That of a large initial is less than one.
double gapOf(const ComputedStyle& style, Side side, double widthOfBlank = usualBlank) {
    constexpr double leastShare = 0.25;  // of the font's size
    if (style.standsApart(side)) return 1;
    const double gap = style.margin[side].resolve(0) + style.padding[side].resolve(0);
    return gap / std::max(widthOfBlank, leastShare * style.fontSize);
}

/// How many points of that space lie outside of its box.
double marginOf(const ComputedStyle& style, Side side) {
    return style.standsApart(side) ? style.fontSize : style.margin[side].resolve(0);
}

bool isBlankText(pugi::xml_node node) { return node.type() != pugi::node_element && trim(node.value()).empty(); }

/// Whether an element is a button made of its padding, on the ground of the block or cell whose only content it is.
bool fillsBlock(pugi::xml_node element, const ComputedStyle& style) {
    constexpr float leastPadding = 5;  // points
    if (style.padding[topSide].value < leastPadding || style.backgroundColor || element.name() != std::string_view("a"))
        return false;
    const auto isOther = [&](pugi::xml_node node) { return node != element && !isBlankText(node); };
    return !element.parent().find_child(isOther);
}

}  // namespace

void PageWalker::addNode(pugi::xml_node node, const ComputedStyle& parent) {
    if (node.type() != pugi::node_element) return addText(node.value(), parent);
    reading_.countElement();
    if (const ComputedStyle* style = reading_.styleIfSeen(node, parent)) {
        reading_.addedTexts.count(node.parent(), *style);
        return addElement(node, asLineOrRow(node, *style, reading_));
    }
    // What only ends floats is often folded to nothing.
    if (const ComputedStyle& style = reading_.styleOf(node, parent); style.display != Display::none)
        flow_.clearFloats(style.clears);
    // Books hide the marks of their printed pages, and link to them all the same.
    if (reading_.links.isBook()) reading_.links.addTarget(node.attribute("id").value());
}

void PageWalker::addChildren(pugi::xml_node element, const ComputedStyle& style) {
    if (context_.tableDepth < deepestTable) joinFloatingTables(element, 1.0 * flow_.box().width() / twipsPerPixel);
    for (const pugi::xml_node child : element.children()) {
        addNode(child, style);
        if (style.partsItems()) flow_.content().addGap(1, style.items.gap.resolve(0), style);
    }
}

void PageWalker::addElement(pugi::xml_node element, const ComputedStyle& style) {
    if (style.isHidden) return addHidden(element, style);
    // A cell without a table is a piece of a line.
    const bool isInLine = style.display == Display::inlined || style.display == Display::cell;
    const bool isBlock = !isInLine || isFormulaBlock(element) || fillsBlock(element, style);
    const bool isBreak = element.name() == std::string_view("br");
    const bool breaksBefore = (isBlock || isBreak) && style.pageBreakBefore == PageBreak::always;
    const bool breaksAfter = (isBlock || isBreak) && style.pageBreakAfter == PageBreak::always;
    if (breaksBefore) breakPage();
    if (const auto table = asFloat(element, style)) return addFloat(*table);
    if (isBlock) flow_.clearFloats(style.clears);
    if (isBreak) {
        if (!breaksBefore && !breaksAfter) flow_.content().addLineBreak(style, context_.link);
        flow_.clearFloats(style.clears);
    } else if (!isBlock) {
        addInline(element, style);
    } else if (const auto table = asTable(element, style)) {
        addTable(*table);
    } else {
        addBlock(element, style);
    }
    if (breaksAfter) breakPage();
}

/// Only what is visible again inside is seen.
void PageWalker::addHidden(pugi::xml_node element, const ComputedStyle& style) {
    if (style.display != Display::inlined) {
        flow_.endParagraph();
        flow_.clearFloats(style.clears);
    }
    reading_.links.addTarget(element.attribute("id").value());
    addChildren(element, style);
    if (style.display != Display::inlined) flow_.endParagraph();
}

/// A float in the middle of a line stays there, and one in a cell: not all word processors let text run round it.
std::unique_ptr<TableParts> PageWalker::asFloat(pugi::xml_node element, const ComputedStyle& style) {
    if (style.floating == Float::none || context_.tableDepth > 0 || !flow_.content().empty()) return nullptr;
    return floatAsTable(element, style, flow_.box().width() / twipsInPoint, reading_);
}

std::unique_ptr<TableParts> PageWalker::asTable(pugi::xml_node element, const ComputedStyle& style) {
    if (context_.tableDepth >= deepestTable) return nullptr;
    return tableFor(element, style, flow_.box(), context_.tableDepth > 0, reading_);
}

void PageWalker::addInline(pugi::xml_node element, const ComputedStyle& style) {
    const bool isEmbedded = style.embedding != Embedding::none;
    if (!style.touchesWords) flow_.content().addEdge(*style.parent);
    flow_.content().addGap(gapOf(style, style.sideBefore()), marginOf(style, style.sideBefore()), *style.parent);
    if (isEmbedded) flow_.content().beginEmbedding(style, context_.link);
    addContent(element, style, textAddedTo(element, style, Part::before));
    if (isEmbedded) flow_.content().endEmbedding(style, context_.link);
    flow_.content().addGap(gapOf(style, style.sideBehind()), marginOf(style, style.sideBehind()), *style.parent);
    if (!style.touchesWords) flow_.content().addEdge(*style.parent);
}

void PageWalker::addBlock(pugi::xml_node element, const ComputedStyle& style) {
    if (!style.pageName.empty() && context_.tableDepth == 0 && reading_.usePaper) reading_.usePaper(style.pageName);
    flow_.openBlock(boxOf(element, style));
    const ComputedStyle* before = textAddedTo(element, style, Part::before);
    if (markItem(element, style, before)) before = nullptr;
    if (isList(element.name())) reading_.lists.open(element);
    addContent(element, style, before);
    if (isList(element.name())) reading_.lists.close();
    if (flow_.hasFloats()) flow_.clearFloats(reading_.cascade.clearedBehind(element, style));
    flow_.closeBlock();
}

Box PageWalker::boxOf(pugi::xml_node element, const ComputedStyle& style) {
    const std::string_view name = element.name();
    const Box& outer = flow_.box();
    Box box =
        context_.tableDepth == 0 ? reading_.boxInBody(element, style, outer) : reading_.formats.boxInside(outer, style);
    if (const Number named = reading_.styles.numberOf(name, style); named.has_value()) box.paragraphStyle = named;
    if (const int level = headingLevelOf(name)) box.headingLevel = level;
    box.isCentred = isFormulaBlock(element) || isCentredPicture(element, style);
    if (box.isWindow && box.background && isNearly(*box.background, box.ground)) box.background.reset();
    setFrame(box, element);
    return box;
}

void PageWalker::setFrame(Box& box, pugi::xml_node element) {
    const auto frame = reading_.formats.frameOf(box);
    const bool isEven = frame && element.name() != std::string_view("body") && !element.find_node(breaksFrame) &&
                        !(box.isWindow && holdsIndentedBlock(element, *box.style, reading_));
    if (isEven) {
        box.frame = box.borders = *frame;
    } else if (box.isWindow && (box.borders[leftSide].isSet() || box.borders[rightSide].isSet())) {
        box.borders = {};  // they would break at each list and table
    }
}

/// The style of that text; null without one.
const ComputedStyle* PageWalker::textAddedTo(pugi::xml_node element, const ComputedStyle& style, Part part) {
    const ComputedStyle* added = reading_.cascade.styleOfText(part, element, style);
    if (added) reading_.addedTexts.count(element, *added);
    return added;
}

/// True when the text that a sheet puts before an item without a sign has become one.
bool PageWalker::markItem(pugi::xml_node item, const ComputedStyle& style, const ComputedStyle* before) {
    const bool isListItem = style.display == Display::listItem;
    const bool hasSign = isListItem && style.listMarker.format != NumberFormat::None;
    const bool mayGetSign = !hasSign && before && (isListItem || isOneOf(item.name(), {"li"}));
    const std::optional<ItemSign> made = mayGetSign ? reading_.addedTexts.signOf(*before, item) : std::nullopt;
    if (!made && !isListItem) return false;
    const bool isShaded = flow_.box().shading().has_value();
    const auto mark = reading_.lists.nextItem(item, made ? *made : signOf(style.listMarker), isShaded);
    if (mark) flow_.markItem(*mark);
    return made && mark;
}

void PageWalker::addContent(pugi::xml_node element, const ComputedStyle& style, const ComputedStyle* before) {
    const std::string_view name = element.name();
    reading_.links.addTarget(element.attribute("id").value());
    if (name == "img") return addImage(element, style);
    if (name == "hr") return flow_.addRule(reading_.formats.ruleOf(style));
    if (isOneOf(name, {"textarea", "button"})) return addField(element, std::nullopt, style);
    if (const std::optional<std::string> text = fieldText(element)) return addField(element, text, style);
    if (name == "svg") return addDrawing(element, style);
    if (name == "math") return addFormula(element, style);
    addAddedText(element, before);
    addInside(element, style);
    addAddedText(element, textAddedTo(element, style, Part::after));
}

void PageWalker::addInside(pugi::xml_node element, const ComputedStyle& style) {
    const std::string_view name = element.name();
    if (name == "a") return addLink(element, style);
    if (name == "rt") return addBetween("(", element, style, ")");
    // The drawing has letters of its own, which need another size than those of the text.
    if (const pugi::xml_node math = formulaBesideDrawing(element)) return addNode(math, *style.parent);
    addChildren(name == "switch" ? element.child("default") : element, style);
}

void PageWalker::addAddedText(pugi::xml_node element, const ComputedStyle* added) {
    if (!added) return;
    const std::string text = reading_.addedTexts.textOf(*added, element);
    // The text of a flex container stands in its line, though a browser calls it a block.
    const bool isBlock = added->display != Display::inlined && !added->parent->arrangesItems();
    if (isBlock && trim(text).empty()) return;
    if (isBlock) flow_.openBlock(reading_.formats.boxInside(flow_.box(), *added));
    constexpr double widthOfBlank = 2;  // a sign needs less than a word
    if (gapOf(*added, added->sideBefore(), widthOfBlank) >= 1) addText(" ", *added->parent);
    addText(text, *added);
    if (gapOf(*added, added->sideBehind(), widthOfBlank) >= 1) addText(" ", *added->parent);
    if (isBlock) flow_.closeBlock();
}

void PageWalker::addText(std::string_view text, const ComputedStyle& style) {
    if (style.isHidden || (style.hidesLetters() && !trim(text).empty())) return;
    flow_.content().addText(text, style, context_.link);
}

void PageWalker::addLink(pugi::xml_node link, const ComputedStyle& style) {
    reading_.links.addTarget(link.attribute("name").value());
    const Link outer = context_.link;
    if (const Link own = reading_.links.linkTo(link.attribute("href").value())) context_.link = own;
    addChildren(link, style);
    context_.link = outer;
}

/// A browser draws a box round it, so it touches no word. An invisible one lies over what the page draws itself.
void PageWalker::addField(pugi::xml_node field, const std::optional<std::string>& text, const ComputedStyle& style) {
    if (style.isTransparent) return;
    addText(" ", *style.parent);
    if (text) {
        addText(*text, style);
    } else {
        addChildren(field, style);
    }
    addText(" ", *style.parent);
}

void PageWalker::addBetween(std::string_view open, pugi::xml_node element, const ComputedStyle& style,
                            std::string_view close) {
    addText(open, style);
    addChildren(element, style);
    addText(close, style);
}

void PageWalker::addImage(pugi::xml_node image, const ComputedStyle& style) {
    const std::string_view address = image.attribute("src").value();
    const std::string_view text = image.attribute("alt").value();
    const PictureFile* file = reading_.pictureOf(image, style);
    if (!file) return addAlternativeText(text, address, style);
    addPicture(*file, wantedSize(*file, style, widthAround(style)), text, style.objectFit == ObjectFit::cover);
}

/// What is 100 % for a picture: unlike text, it keeps to the width of a small box round it.
int PageWalker::widthAround(const ComputedStyle& picture) const {
    std::vector<const ComputedStyle*> around;
    for (const ComputedStyle* outer = picture.parent; outer && outer->parent && outer != &flow_.areaStyle();
         outer = outer->parent)
        around.push_back(outer);
    double width = flow_.box().areaWidth;
    for (const ComputedStyle* outer : std::views::reverse(around)) {
        // The columns of a container already have the widths of its items.
        if (outer->parent->arrangesItems()) continue;
        const double own = toTwips(outer->width, static_cast<int>(width));
        width = boundedWidth(own > 0 ? std::min(own, width) : width, *outer, static_cast<int>(width));
    }
    return std::min(static_cast<int>(width), flow_.box().width());
}

void PageWalker::addAlternativeText(std::string_view text, std::string_view address, const ComputedStyle& style) {
    if (text.empty()) return;
    const bool becomesLink = !context_.link && isOnWeb(reading_.links.addressOutside(address));
    const double blanks = toUtf16(text).size() > 1 ? 1 : 0;  // a single letter may be drawn as part of a word
    flow_.content().addGap(blanks, 0, *style.parent);
    flow_.content().addText(text, style, becomesLink ? reading_.links.linkTo(address) : context_.link);
    flow_.content().addGap(blanks, 0, *style.parent);
}

void PageWalker::addDrawing(pugi::xml_node svg, const ComputedStyle& style) {
    const DrawingScale scale(svg, flow_.box().width());
    std::string_view title = svg.child("title").text().get();  // goes to its first picture
    for (const pugi::xml_node part : svgContent(svg)) {
        if (part.name() == std::string_view("text")) {
            addBetween(" ", part, style, " ");
        } else if (const PictureFile* file = reading_.pictureAt(part.attribute("href").value(), style)) {
            addPicture(*file, scale.sizeOf(part, file->size), std::exchange(title, {}));
        } else {
            addAlternativeText(std::exchange(title, {}), part.attribute("href").value(), style);
        }
    }
}

void PageWalker::addPicture(const PictureFile& file, Extent size, std::string_view alternativeText, bool isCropped) {
    constexpr int roomForLine = 300;  // twips of the page's height, for what the line has below the picture
    if (size.width <= 0 || size.height <= 0) return;
    const Box& box = flow_.box();
    const int indent = std::clamp(toTwips(box.style->textIndent, box.width()), 0, box.width() / 2);
    const Extent room{std::min<double>(box.width() - indent, reading_.textArea.width),
                      reading_.textArea.height - roomForLine};
    std::unique_ptr<RtfShape> shape = pictureShape(file, size, room, isCropped);
    shape->AlternativeText = alternativeText;
    flow_.content().addObject(std::move(shape), context_.link);
}

void PageWalker::addFormula(pugi::xml_node math, const ComputedStyle& style) {
    if (auto equation = equationOf(math, reading_.formats.runOf(style)))
        flow_.content().addObject(std::move(equation), context_.link);
}

CellReader PageWalker::cellReader() {
    return [this, inside = Context{context_.link, context_.tableDepth + 1}](std::span<const TableParts::Cell> cells,
                                                                            const Box& area) {
        TextItemContainer story;
        Flow flow(reading_.formats, reading_.links, area, [&](TextItem item) { story.push_back(std::move(item)); });
        for (const TableParts::Cell& cell : cells) PageWalker(reading_, flow, inside).addCell(cell);
        flow.finish();
        return story;
    };
}

void PageWalker::addFloat(const TableParts& table) {
    for (const pugi::xml_node other : table.others) addNode(other, *table.style);
    flow_.addFloat(table.floating, [&](const Flow::Receiver& receive) {
        makeTable(table, flow_.box(), reading_, cellReader(), receive, false);
    });
}

void PageWalker::addTable(const TableParts& table) {
    const ComputedStyle& style = *table.style;
    const CellReader readCell = cellReader();
    flow_.endParagraph();
    reading_.links.addTarget(table.element.attribute("id").value());
    const int width = flow_.box().width();
    flow_.addMargin(toTwips(style.margin[topSide], width));
    for (const pugi::xml_node other : table.others) addNode(other, style);
    flow_.addTable([&](const Flow::Receiver& receive) {
        const auto make = [&] { makeTable(table, flow_.box(), reading_, readCell, receive, context_.tableDepth == 0); };
        try {
            return make();
        } catch (const PaperTooNarrow& paper) {
            if (paper.isForWholePage) throw;
        }
        reading_.turnPaperForTable();
        return make();
    });
    flow_.addMargin(toTwips(style.margin[bottomSide], width));
}

void PageWalker::addCell(const TableParts::Cell& cell) {
    if (cell.columns > 0) {
        addNode(cell.element, *cell.style);
        return flow_.endParagraph();
    }
    reading_.countElement();
    reading_.addedTexts.count(cell.element.parent(), *cell.style);
    addContent(cell.element, *cell.style, textAddedTo(cell.element, *cell.style, Part::before));
    flow_.endParagraph();
}

/// A word processor would move the whole row for a break in a cell.
void PageWalker::breakPage() {
    if (context_.tableDepth == 0) flow_.breakPage();
}

}  // namespace folioport::html
