#include "components/docxrenderer/writing/flow/FlowBuilder.h"

#include <algorithm>
#include <span>

#include "components/docxrenderer/structure/direction.h"
#include "components/docxrenderer/structure/findStructure.h"
#include "components/docxrenderer/text/lineText.h"
#include "components/docxrenderer/thresholds.h"
#include "components/docxrenderer/writing/twips.h"
#include "document/model/properties/bookSection.h"

namespace folioport::docxrenderer {

using namespace document;

namespace {

constexpr std::int64_t spaceStep = 6 * twipsPerPoint;

/// The white above a paragraph in a few steps, so that the paragraphs of a document look alike.
std::int64_t spaceBefore(const Block& block, const Block* above, double size) {
    if (!above) return spaceStep;
    const double white = (block.box.y - above->box.bottom()) / size;
    return spaceStep * std::ranges::count_if(threshold::paragraphGapsEm, [&](double gap) { return white > gap; });
}

RtfParagraph lineOfPicture(std::unique_ptr<RtfShape> shape, Extent picture, Extent area) {
    RtfParagraph paragraph;
    paragraph.AddItem(std::move(shape));
    RtfParagraphProperty& property = paragraph.Property.edit();
    property.SpaceBefore = spaceStep;
    const double before = picture.left - area.left, after = area.right - picture.right;
    if (before > after / 2)
        property.Alignment = after > before / 2 ? RtfParagraphProperty::Centred : RtfParagraphProperty::Right;
    return paragraph;
}

/// With room for the text, tables and pictures of the page.
RtfSectionProperty sectionFor(const DrawnPage& page, Extent reach) {
    RtfSectionProperty section = bookSection();
    const std::int64_t textWidth = *section.PageWidth - *section.MarginLeft - *section.MarginRight;
    if (inTwips(reach.width()) <= textWidth) return section;
    section.PageWidth = inTwips(page.width);
    section.PageHeight = std::max(*section.PageHeight, inTwips(page.height));
    section.MarginLeft = section.MarginRight = std::max<std::int64_t>(0, inTwips((page.width - reach.width()) / 2));
    return section;
}

const Paragraph* flowingText(const Block& block) {
    return block.floats ? nullptr : std::get_if<Paragraph>(&block.content);
}

std::vector<graphics::Box> boxesOfIllustrations(const Column& column) {
    std::vector<graphics::Box> boxes;
    for (const Block& block : column.blocks)
        if (std::holds_alternative<const Illustration*>(block.content)) boxes.push_back(block.box);
    return boxes;
}

/// What the lines of a paragraph could fill, as far as they tell; a single one does so only beside an illustration.
std::optional<Extent> reachOf(const Paragraph& paragraph, std::span<const graphics::Box> illustrations) {
    const Line& last = paragraph.lines.back();
    Extent reach = last;
    for (const Line& line : paragraph.lines) reach = line.joined(reach);
    if (paragraph.lines.size() > 1) return reach;

    const double gap = threshold::besideTextEm * last.size;
    std::optional<double> nearest;  // from the end of the line
    for (const graphics::Box& box : illustrations) {
        const double distance = last.rightToLeft ? last.left - box.right() : box.x - last.right;
        const bool isBeside = distance >= 0 && box.y < last.box.bottom() && box.bottom() + 2 * gap > last.box.y;
        if (isBeside) nearest = std::min(distance, nearest.value_or(distance));  // with a caption below it
    }
    if (!nearest) return std::nullopt;
    const double room = std::max(0.0, *nearest - gap);
    return last.rightToLeft ? Extent{last.left - room, last.right} : Extent{last.left, last.right + room};
}

/// Text beside an illustration or box may go on below it, in longer lines.
bool goesOnBelow(const Paragraph& above, const Paragraph& paragraph, std::span<const graphics::Box> illustrations) {
    const Line &last = above.lines.back(), &first = paragraph.lines.front();
    const double pitch = above.lines.size() > 1 ? above.pitch() : threshold::widestPitchEm * last.size;
    if (paragraph.mark || !endsInsideSentence(textOf(last)) || !beginsInsideSentence(textOf(first)) ||
        !isWithin(threshold::sizeShare * first.size, first.size, last.size) ||
        first.baseLine - last.baseLine > threshold::pitchTolerance * pitch)
        return false;
    const std::optional<Extent> reach = reachOf(above, illustrations);
    return reach && !hadRoomFor(first, last, *reach);
}

}  // namespace

FlowBuilder::FlowBuilder(const std::filesystem::path& folder) : writers_(folder) {}

void FlowBuilder::add(const DrawnPage& page, const PageContent& content) {
    const PageStructure structure = findStructure(page, content, Mode::flow, writers_.joints);
    page_ = &page;
    writers_.text.beginPage(page);
    if (!std::exchange(hasSection_, true)) section_ = sectionFor(page, structure.reach);

    for (const Block& block : structure.heads) addTo(following_, block, {structure.reach});
    for (const Band& band : structure.bands) {
        // Cells without lines around them are no sidebars of a text that may go on below.
        if (std::ranges::all_of(band.columns, &Column::isSidebar)) flush();
        for (const Column& column : band.columns) addColumn(column);
    }
    for (const Block& block : structure.feet) addTo(following_, block, {structure.reach});
    if (!open_ || open_->pagesPassed++ > threshold::mostPagesInsideParagraph) flush();
}

void FlowBuilder::finish(const RtfInformation& information) {
    flush();
    RtfParagraph rest;
    writers_.text.addBookmarks(rest);
    if (!rest.Items.empty()) writers_.body.item(std::move(rest));
    writers_.body.endSection(std::move(section_));
    writers_.document.Information = information;
    writers_.body.finish();
}

void FlowBuilder::addColumn(const Column& column) {
    const std::vector<graphics::Box> illustrations = boxesOfIllustrations(column);
    const Block* above = nullptr;  // the last paragraph
    for (const Block& block : column.blocks) {
        const Paragraph* paragraph = flowingText(block);
        if (!paragraph) {
            if (open_ && !column.isSidebar && std::holds_alternative<TableBlock>(block.content)) {
                open_->paragraph.Property.edit().SpaceAfter = spaceStep;
                flush();
            }
            addTo(following_, block, {column.reach});
            continue;
        }
        RtfParagraph next = writers_.text.paragraphOf(*paragraph, {.area = column.reach, .isOnWhite = true});
        next.Property.edit().SpaceBefore = spaceBefore(block, above, paragraph->size());
        const Block* before = std::exchange(above, &block);
        if (column.isSidebar) {  // the text beside it may go on below
            following_.emplace_back(std::move(next));
            continue;
        }
        if (open_ &&
            (before ? goesOnBelow(*flowingText(*before), *paragraph, illustrations) : continuesOpen(*paragraph))) {
            addJoint(open_->paragraph, writers_.joints.between(open_->lastLine, textOf(paragraph->lines.front())));
            for (ParagraphItem& item : next.Items) open_->paragraph.AddItem(std::move(item));
            next = std::move(open_->paragraph);
        } else {
            flush();
        }
        const Line& last = paragraph->lines.back();
        const double room = asRead(column.reach, last.rightToLeft).right - asRead(last, last.rightToLeft).right;
        open_ = Open{std::move(next), textWithEnd(last), last.size, room};
    }
}

bool FlowBuilder::continuesOpen(const Paragraph& paragraph) const {
    const Line& first = paragraph.lines.front();
    return open_ && !paragraph.mark && beginsInsideSentence(textOf(first)) &&
           isWithin(threshold::sizeShare * first.size, first.size, open_->size) &&
           open_->room < wordAsRead(first, 0).width() + threshold::roomToSpareEm * first.size;
}

void FlowBuilder::addTo(TextItemContainer& items, const Block& block, Setting setting) {
    if (const auto* paragraph = std::get_if<Paragraph>(&block.content)) {
        setting.isOnWhite = !setting.isShaded;
        setting.isPlain = block.floats;
        if (block.floats && !paragraph->mark) setting.area = block.extent();
        items.emplace_back(writers_.text.paragraphOf(*paragraph, setting));
    } else if (const auto* table = std::get_if<TableBlock>(&block.content)) {
        items.emplace_back(tableOf(*table, block.extent(), writers_.text,
                                   std::bind_front(&FlowBuilder::cellOf, this, table->holdsTexts)));
    } else if (const auto* anchor = std::get_if<const Anchor*>(&block.content)) {
        writers_.text.addAnchor(**anchor);
    } else if (const Illustration& picture = *std::get<const Illustration*>(block.content);
               !picture.isPiece || picture.role != Illustration::backdrop) {
        auto shape = writers_.pictures.shapeOf(*page_, picture, PictureStore::Labels::paintedIn);
        if (shape) shape->AlternativeText = picture.text;
        // What lies in a box leaves its place beside the text, and begins where the text does.
        const Extent area = block.isInBox ? block.extent() : setting.area;
        if (shape) items.emplace_back(lineOfPicture(std::move(shape), block.extent(), area));
    }
}

CellContent FlowBuilder::cellOf(bool holdsTexts, const Cell& cell, const Column& content) {
    TextItemContainer items;
    for (const Block& block : content.blocks)
        addTo(items, block, {.area = content.reach, .isAside = !holdsTexts, .isShaded = cell.shading.has_value()});
    if (auto* first = items.empty() ? nullptr : std::get_if<RtfParagraph>(&items.front()))
        first->Property.edit().SpaceBefore =
            inTwips(std::max(0.0, std::floor(content.blocks.front().box.y - cell.box.y - 1)));
    return {std::move(items)};
}

void FlowBuilder::flush() {
    if (open_) write(std::move(std::exchange(open_, std::nullopt)->paragraph));
    for (TextItem& item : std::exchange(following_, {})) write(std::move(item));
}

void FlowBuilder::write(TextItem item) {
    // Word processors make one table of two that touch.
    const bool isTable = std::holds_alternative<RtfTable>(item);
    if (std::exchange(endsWithTable_, isTable) && isTable) writers_.body.item(RtfParagraph());
    writers_.body.item(std::move(item));
}

}  // namespace folioport::docxrenderer
