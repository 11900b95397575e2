#include "components/docxrenderer/writing/pages/PagesBuilder.h"

#include <algorithm>
#include <optional>
#include <ranges>

#include "components/docxrenderer/structure/direction.h"
#include "components/docxrenderer/structure/findStructure.h"
#include "components/docxrenderer/thresholds.h"
#include "components/docxrenderer/writing/pages/BlockPlacer.h"
#include "components/docxrenderer/writing/twips.h"

namespace folioport::docxrenderer {

using namespace document;

namespace {

/// Where the flow begins; nothing when all blocks float.
std::optional<double> topOf(const Column& column) {
    const auto first = std::ranges::find(column.blocks, false, &Block::floats);
    return first == column.blocks.end() ? std::nullopt : std::optional(BlockPlacer::topOf(*first));
}

std::optional<double> topOf(const Band& band) {
    std::optional<double> top;
    for (const Column& column : band.columns)
        if (const auto own = topOf(column)) top = std::min(top.value_or(*own), *own);
    return top;
}

/// What each column takes in the document, as read: the outer ones reach the margins, and each has a part of the gutter
/// after it.
std::vector<Extent> areasOf(const Band& band, Extent margins) {
    std::vector<Extent> areas;
    for (const Column& column : band.columns) {
        const Extent reach = asRead(column.reachWithFlow(), band.rightToLeft);
        if (!areas.empty()) areas.back().right += (reach.left - areas.back().right) / 4;
        areas.push_back(reach);
    }
    areas.front().left = asRead(margins, band.rightToLeft).left;
    areas.back().right = asRead(margins, band.rightToLeft).right;
    return areas;
}

void setColumns(RtfSectionProperty& section, std::span<const Extent> areas, bool rightToLeft) {
    section.ColumnCount = areas.size();
    if (rightToLeft) section.RightToLeft = 1;
    for (std::size_t i = 0; i < areas.size(); ++i) {
        const std::int64_t end = inTwips(areas[i].right),
                           next = i + 1 < areas.size() ? inTwips(areas[i + 1].left) : end;
        section.Columns.push_back({.Space = next - end, .Width = end - inTwips(areas[i].left)});
    }
}

/// Inside the page, and with some room between them.
Extent marginsOf(const DrawnPage& page, Extent reach) {
    const double left = std::clamp(reach.left, 0.0, page.width - threshold::shortestPageSide);
    return {left, std::min(page.width, std::max(reach.right, left + threshold::shortestPageSide))};
}

/// The margins are the box of the flow.
RtfSectionProperty paperOf(const DrawnPage& page, const PageStructure& structure, Extent margins) {
    double top = 0;
    for (const Band& band : structure.bands | std::views::reverse) top = topOf(band).value_or(top);
    RtfSectionProperty paper;
    paper.PageWidth = inTwips(page.width);
    paper.PageHeight = inTwips(page.height);
    if (page.width > page.height) paper.Landscape = 1;
    paper.MarginLeft = inTwips(margins.left);
    paper.MarginRight = *paper.PageWidth - inTwips(margins.right);
    paper.MarginTop = inTwips(std::max(0.0, top));
    paper.MarginBottom = inTwips(std::min(structure.bottomMargin, page.height / 2));
    paper.Gutter = paper.HeaderDistance = paper.FooterDistance = 0;
    return paper;
}

/// Makes the sections of one page: one for each band that has a flow.
class PageSections {
public:
    PageSections(Writers& writers, const DrawnPage& page, const PageStructure& structure)
        : writers_(writers),
          margins_(marginsOf(page, structure.reach)),
          placer_(writers, page, margins_.left),
          paper_(paperOf(page, structure, margins_)) {
        sections_.push_back({paper_, Stack(*paper_.MarginTop)});
        sections_.back().property.Break = RtfSectionProperty::NextPage;
        placer_.place(structure.heads, margins_, sections_.back().stack);
        for (const Band& band : structure.bands) add(band);
        placer_.place(structure.feet, margins_, sections_.back().stack);
        if (sections_.front().stack.hasFloatingTable()) addOpeningSection();
        addAnchoredShapes();
    }

    void write() {
        sections_.back().stack.close();
        writers_.text.addBookmarks(std::get<RtfParagraph>(sections_.back().stack.items.back()));
        for (Section& section : sections_) {
            for (TextItem& item : section.stack.items) writers_.body.item(std::move(item));
            writers_.body.endSection(std::move(section.property));
        }
    }

private:
    struct Section {
        RtfSectionProperty property;
        Stack stack;
    };

    void add(const Band& band) {
        const std::optional<double> top = topOf(band);
        if (top && std::exchange(hasFlow_, true)) beginSection(band, *top);
        if (top && band.columns.size() > 1) return addColumns(band, sections_.back());
        for (const Column& column : band.columns) placer_.place(column.blocks, margins_, sections_.back().stack);
    }

    /// Space before the first paragraph of a band would move all its columns.
    void beginSection(const Band& band, double top) {
        Section& above = sections_.back();
        above.stack.skipTo(band.columns.size() > 1 && above.property.ColumnCount == 1 ? inTwips(top) : 0, true);
        sections_.push_back({paper_, Stack(above.stack.bottom())});
        sections_.back().property.Break = RtfSectionProperty::Continuous;
    }

    void addColumns(const Band& band, Section& section) {
        const std::vector<Extent> areas = areasOf(band, margins_);
        setColumns(section.property, areas, band.rightToLeft);
        const std::int64_t top = section.stack.bottom();
        for (std::size_t i = 0; i < areas.size(); ++i) {
            const Column& column = band.columns[i];
            Stack stack(top);
            if (i > 0) {
                stack.addSpacer().AddItem(RtfCharSpecial{RtfCharSpecial::ColumnBreak});
            } else if (const auto own = topOf(column); own && inTwips(*own) > top + twipsPerPoint) {
                stack.addSpacer();
            }
            placer_.place(column.blocks, asRead(areas[i], band.rightToLeft), stack);
            stack.close();
            section.stack.addBeside(std::move(stack));
        }
    }

    /// In a section that begins a page, tables don't float in all word processors.
    void addOpeningSection() {
        Section opening{paper_, Stack(0)};
        opening.property.Break = std::exchange(sections_.front().property.Break, RtfSectionProperty::Continuous);
        opening.stack.close();
        sections_.insert(sections_.begin(), std::move(opening));
        makeRoomForSpacer();
    }

    void makeRoomForSpacer() {
        for (Section& section : sections_)
            section.property.MarginTop = std::max<std::int64_t>(0, *section.property.MarginTop - twipsPerPoint);
    }

    /// They hang on the first paragraph, which stays on the page whatever is typed.
    void addAnchoredShapes() {
        auto shapes = placer_.anchoredShapes();
        if (shapes.empty()) return;
        Stack& stack = sections_.front().stack;
        const std::size_t itemCount = stack.items.size();
        RtfParagraph& first = stack.firstParagraph();
        if (stack.items.size() > itemCount) makeRoomForSpacer();
        first.Items.insert(first.Items.begin(), std::make_move_iterator(shapes.begin()),
                           std::make_move_iterator(shapes.end()));
    }

    Writers& writers_;
    Extent margins_;
    BlockPlacer placer_;
    RtfSectionProperty paper_;
    std::vector<Section> sections_;
    bool hasFlow_ = false;
};

}  // namespace

PagesBuilder::PagesBuilder(const std::filesystem::path& folder) : writers_(folder) {
    writers_.document.Property.WidowControl = writers_.document.DefaultParagraphProperty.WidowControl = 0;
}

void PagesBuilder::add(const DrawnPage& page, const PageContent& content) {
    const PageStructure structure = findStructure(page, content, Mode::pages, writers_.joints);
    writers_.text.beginPage(page);
    PageSections(writers_, page, structure).write();
}

}  // namespace folioport::docxrenderer
