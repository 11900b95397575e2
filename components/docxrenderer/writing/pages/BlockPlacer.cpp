#include "components/docxrenderer/writing/pages/BlockPlacer.h"

#include <algorithm>

#include "components/docxrenderer/structure/direction.h"
#include "components/docxrenderer/thresholds.h"
#include "components/docxrenderer/writing/twips.h"

namespace folioport::docxrenderer {

using namespace document;

namespace {

constexpr double baseLineShare = 0.8;  // where word processors put it in a line of exact height
constexpr double leastLineEm = 0.7;

double usualSpacing(const Paragraph& paragraph) {
    return paragraph.lines.size() > 1 ? paragraph.pitch() : threshold::singleLineEm * paragraph.size();
}

/// A single line makes do with the room that it has.
double spacingBetween(const Paragraph& paragraph, double top, double bottom) {
    if (paragraph.lines.size() > 1) return paragraph.pitch();
    const double baseLine = paragraph.lines.front().baseLine;
    const double room = std::min((baseLine - top) / baseLineShare, (bottom - baseLine) / (1 - baseLineShare));
    return std::clamp(room, leastLineEm * paragraph.size(), usualSpacing(paragraph));
}

/// The indents that TextWriter leaves open. A single line has all the room up to the area's end.
void setWidth(RtfParagraphProperty& property, const Paragraph& paragraph, Extent needed, Extent area) {
    area = asRead(area, paragraph.rightToLeft);
    double before = needed.left - area.left, after = area.right - needed.right;
    if (paragraph.lines.size() == 1) {
        before = paragraph.alignment == Alignment::centre ? before - std::max(after, 0.0) : std::min(before, 0.0);
        after = paragraph.alignment == Alignment::end ? after : std::min(after, 0.0);
    }
    const bool hasStart = paragraph.alignment == Alignment::start || paragraph.alignment == Alignment::justified;
    if (!hasStart && inTwips(before) != 0) startIndentOf(property) = inTwips(before);
    if (inTwips(after) != 0) endIndentOf(property) = inTwips(after);
}

void anchorToPage(RtfShape& shape, const graphics::Box& box) {
    shape.PictureHolder = false;
    shape.InLine = {};
    shape.HorizontalAnchor = RtfShape::PageX;
    shape.VerticalAnchor = RtfShape::PageY;
    shape.Left = inTwips(box.x);
    shape.Top = inTwips(box.y);
    shape.Right = inTwips(box.right());
    shape.Bottom = inTwips(box.bottom());
    shape.Wrap = RtfShape::NoWrap;
}

/// Measured from the page's edge, a table near the bottom doesn't float in all word processors.
void anchorToPage(RtfTable& table, const graphics::Box& box, double leftMargin) {
    RtfTableProperty& property = table.Property.edit();
    property.Indent = property.IndentUnit = {};
    property.HorizontalAnchor = RtfFrame::HorizontalMargin;
    property.VerticalAnchor = RtfFrame::VerticalPage;
    property.X = inTwips(box.x - leftMargin);
    property.Y = inTwips(box.y);
}

}  // namespace

void BlockPlacer::place(std::span<const Block> blocks, Extent area, Stack& stack) {
    for (const Block& block : blocks) {
        if (block.floats) {
            placeFloating(block, stack);
        } else {
            placeInFlow(block, {{area}, page_.height}, stack);
        }
        for (std::size_t i = 0; i < floatingInCells_.size(); ++i) {
            const Block& inCell = *floatingInCells_[i];
            if (textFlowOf({&inCell, 1}).has_value()) {
                textBoxes_.push_back(turnedBoxOf(inCell));
            } else {
                placeFloating(inCell, stack);
            }
        }
        floatingInCells_.clear();
    }
}

std::vector<std::unique_ptr<RtfShape>> BlockPlacer::anchoredShapes() {
    std::ranges::sort(anchored_);
    // In RTF, a text box after a picture moves the paragraph down in some word processors.
    std::vector<std::unique_ptr<RtfShape>> shapes = std::move(textBoxes_);
    const std::size_t count = shapes.size() + anchored_.size();
    for (const Illustration* illustration : anchored_) {
        auto shape = writers_.pictures.shapeOf(page_, *illustration, PictureStore::Labels::leftOut);
        if (!shape) continue;
        anchorToPage(*shape, illustration->box);
        shape->BelowText = illustration->role != Illustration::cover;
        // Behind the text, a greater number lies further back.
        shape->ZOrder = shape->BelowText.isOn() ? count - shapes.size() : shapes.size() + 1;
        shapes.push_back(std::move(shape));
    }
    return shapes;
}

double BlockPlacer::topOf(const Block& block) {
    const auto* paragraph = std::get_if<Paragraph>(&block.content);
    return paragraph ? paragraph->lines.front().baseLine - baseLineShare * usualSpacing(*paragraph) : block.box.y;
}

void BlockPlacer::placeInFlow(const Block& block, const Place& place, Stack& stack) {
    if (const auto* paragraph = std::get_if<Paragraph>(&block.content)) return placeParagraph(*paragraph, place, stack);
    if (const auto* table = std::get_if<TableBlock>(&block.content))
        return placeTable(*table, place.setting.area, stack);
    placeFigure(*std::get<const Illustration*>(block.content), place.setting.area, stack);
}

void BlockPlacer::placeParagraph(const Paragraph& paragraph, const Place& place, Stack& stack) {
    const Fit fit = fitter_.fit(paragraph);
    Setting setting = place.setting;
    setting.scaling = fit.scaling;
    RtfParagraph item = writers_.text.paragraphOf(paragraph, setting);
    const double spacing = spacingBetween(paragraph, double(stack.bottom()) / twipsPerPoint, place.bottom);
    setExactSpacing(item.Property.edit(), inTwips(spacing));
    setWidth(item.Property.edit(), paragraph, fit.extent, setting.area);
    const std::int64_t top = inTwips(paragraph.lines.front().baseLine - baseLineShare * spacing);
    stack.add(std::move(item), top, inTwips(spacing) * std::ssize(paragraph.lines));
}

void BlockPlacer::placeFigure(const Illustration& figure, Extent area, Stack& stack) {
    auto shape = writers_.pictures.shapeOf(page_, figure, PictureStore::Labels::leftOut);
    if (!shape) return;
    RtfParagraph item{.Property = writers_.document.DefaultParagraphProperty};
    item.AddItem(std::move(shape));
    writers_.text.markFigure(item);
    RtfParagraphProperty& property = item.Property.edit();
    property.LineSpacingMultiple = 1;
    property.LeftIndent = inTwips(figure.box.x - area.left);
    if (figure.box.right() > area.right) property.RightIndent = inTwips(area.right - figure.box.right());
    stack.add(std::move(item), inTwips(figure.box.y), inTwips(figure.box.height));
}

void BlockPlacer::placeTable(const TableBlock& table, Extent area, Stack& stack) {
    const graphics::Box box = table.table->box();
    // The lines at its top and bottom lie outside its rows by halves.
    const double top = box.y - table.table->cells.front().top.width / 2;
    const double bottom = box.bottom() + table.table->cells.back().bottom.width / 2;
    stack.add(tableOf(table, area, writers_.text, std::bind_front(&BlockPlacer::cellOf, this)), inTwips(top),
              inTwips(bottom - top));
}

CellContent BlockPlacer::cellOf(const Cell& cell, const Column& content) {
    if (textFlowOf(content.blocks).has_value()) return {turnedCellOf(cell, content)};
    const Place place{{.area = content.reach, .isAside = true, .isShaded = cell.shading.has_value()},
                      cell.box.bottom() - cell.bottom.width / 2};
    const std::int64_t top = inTwips(cell.box.y + cell.top.width / 2);
    Stack stack(top);
    for (const Block& block : content.blocks) {
        if (block.floats) {
            floatingInCells_.push_back(&block);
        } else {
            placeInFlow(block, place, stack);
        }
    }
    if (stack.items.empty()) {  // with a line to type in, where the row has room for it
        const std::int64_t room = inTwips(place.bottom) - stack.bottom();
        const std::int64_t line =
            inTwips(threshold::singleLineEm * double(writers_.document.DefaultCharProperty.FontSize.value_or(0)) / 2);
        stack.addSpacer(std::max(twipsPerPoint, std::min(line, room / std::int64_t(2 * cell.rowSpan - 1))));
    }
    stack.close();
    return {std::move(stack.items), stack.bottom() - top};
}

/// The lines begin at its top or bottom, and follow each other from one of its sides.
TextItemContainer BlockPlacer::turnedCellOf(const Cell& cell, const Column& content) {
    const bool runsDown = textFlowOf(content.blocks) == RtfCellProperty::DownLeftwards;
    Stack stack(0);
    for (const Block& block : content.blocks) {
        const graphics::Box& box = block.box;
        const double before = runsDown ? content.reach.right - box.right() : box.x - content.reach.left;
        const double indent = runsDown ? box.y - cell.box.y : cell.box.bottom() - box.bottom();
        const Paragraph& paragraph = std::get<Paragraph>(block.content);
        RtfParagraph item = turnedText(paragraph, cell.shading.has_value());
        // The cell's borders take a little of the room.
        item.Property.edit().LeftIndent = inTwips(std::max(0.0, indent - threshold::ruleGap));
        stack.add(std::move(item), inTwips(before), inTwips(paragraph.size()));
    }
    return std::move(stack.items);
}

RtfParagraph BlockPlacer::turnedText(const Paragraph& paragraph, bool isShaded) {
    const Setting setting{.area = paragraph.lines.front(),
                          .isAside = true,
                          .isShaded = isShaded,
                          .scaling = fitter_.fit(paragraph).scaling};
    RtfParagraph item = writers_.text.paragraphOf(paragraph, setting);
    setExactSpacing(item.Property.edit(), inTwips(paragraph.size()));
    return item;
}

void BlockPlacer::placeFloating(const Block& block, Stack& stack) {
    if (const auto* anchor = std::get_if<const Anchor*>(&block.content)) return writers_.text.addAnchor(**anchor);
    if (const auto* picture = std::get_if<const Illustration*>(&block.content)) return anchored_.push_back(*picture);
    const auto* paragraph = std::get_if<Paragraph>(&block.content);
    if (paragraph && !textFlowOf({&block, 1}).has_value()) return placeFloating(*paragraph, block.box, stack);

    RtfTable table = paragraph ? turnedTableOf(block)
                               : tableOf(std::get<TableBlock>(block.content), block.extent(), writers_.text,
                                         std::bind_front(&BlockPlacer::cellOf, this));
    anchorToPage(table, block.box, leftMargin_);
    stack.addFloating(std::move(table));
}

void BlockPlacer::placeFloating(const Paragraph& paragraph, const graphics::Box& box, Stack& stack) {
    const Line& first = paragraph.lines.front();
    Fit fit{.extent = {box.x, box.right() + threshold::widthToSpareEm * first.size}};
    double spacing = usualSpacing(paragraph), top = box.y;
    if (first.kind == Line::level) {
        fit = fitter_.fit(paragraph);
        // The sign of a font may be wider than a drawn bullet.
        if (paragraph.mark && paragraph.lines.size() == 1) fit.extent.right += first.size;
        fit.extent = asRead(fit.extent, paragraph.rightToLeft);
        top = first.baseLine - baseLineShare * spacing;
    } else if (first.kind == Line::vertical) {
        spacing = box.height / double(first.glyphs.size());
    }
    const Setting setting{
        .area = fit.extent, .isAside = true, .isPlain = first.kind != Line::level, .scaling = fit.scaling};
    RtfParagraph item = writers_.text.paragraphOf(paragraph, setting);
    RtfParagraphProperty& property = item.Property.edit();
    setExactSpacing(property, inTwips(spacing));
    // Some word processors show a frame in front of the picture that covers it, but no text box.
    if (isCovered(first)) {
        const double height = spacing * double(paragraph.lines.size());
        textBoxes_.push_back(textBoxAt({fit.extent.left, top, fit.extent.width(), height}, std::move(item)));
        return;
    }
    property.Frame = {.Width = inTwips(fit.extent.width()),
                      .HorizontalAnchor = RtfFrame::HorizontalPage,
                      .X = inTwips(fit.extent.left),
                      .VerticalAnchor = RtfFrame::VerticalPage,
                      .Y = std::max<std::int64_t>(1, inTwips(top)),
                      .Wrap = RtfFrame::Overlay};
    stack.addFloating(std::move(item));
}

bool BlockPlacer::isCovered(const Line& line) const {
    return page_.looks[line.segments.front().runs.front().format.look].sight == Look::covered;
}

RtfTable BlockPlacer::turnedTableOf(const Block& block) {
    const Paragraph& paragraph = std::get<Paragraph>(block.content);
    const std::int64_t width = inTwips(block.box.width);
    RtfTable table{.Grid = {static_cast<std::int32_t>(width)}};
    RtfTableProperty& property = table.Property.edit();
    property.MarginLeft = property.MarginRight = 0;
    property.MarginLeftUnit = property.MarginRightUnit = TableUnit::Twips;

    RtfTableRow& row = table.Rows.emplace_back();
    row.Property.edit().Height = -inTwips(block.box.height + paragraph.size() * threshold::widthToSpareEm);
    RtfTableCell& cell = row.Cells.emplace_back();
    cell.Property = RtfCellProperty{.TextFlow = textFlowOf({&block, 1}), .Width = width, .WidthUnit = TableUnit::Twips};
    cell.Items.emplace_back(turnedText(paragraph, false));
    return table;
}

std::unique_ptr<RtfShape> BlockPlacer::turnedBoxOf(const Block& block) {
    const Paragraph& paragraph = std::get<Paragraph>(block.content);
    const bool runsDown = textFlowOf({&block, 1}) == RtfCellProperty::DownLeftwards;
    const double spare = paragraph.size() * threshold::widthToSpareEm;
    auto shape =
        textBoxAt({block.box.x, block.box.y - (runsDown ? 0 : spare), block.box.width, block.box.height + spare},
                  turnedText(paragraph, false));
    shape->TextFlow = runsDown ? RtfShape::Downwards : RtfShape::Upwards;
    return shape;
}

std::unique_ptr<RtfShape> BlockPlacer::textBoxAt(const graphics::Box& box, RtfParagraph text) const {
    auto shape = std::make_unique<RtfShape>();
    shape->ShapeType = RtfShape::TextBox;
    anchorToPage(*shape, box);
    shape->ZOrder = textBoxes_.size() + 1;
    shape->Filled = shape->Stroked = 0;
    shape->TextLeft = shape->TextTop = shape->TextRight = shape->TextBottom = 0;
    shape->Text.emplace_back(std::move(text));
    return shape;
}

}  // namespace folioport::docxrenderer
