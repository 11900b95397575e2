#include "components/layout/pages/layOutBody.h"

#include <algorithm>

#include "components/layout/pages/Columns.h"
#include "components/layout/pages/decorations.h"

namespace folioport::layout {
namespace {

bool movesWithText(const Box& box) {
    const auto* floating = std::get_if<FloatBox>(&box.content);
    return !floating || floating->source->vertical.from == Position::From::text ||
           floating->source->vertical.from == Position::From::character;
}

/// One try at filling a page, band by band.
class PageLayout {
public:
    PageLayout(const Document& document, const Progress& from, const PageGeometry& geometry, const PageFrame& frame,
               Exclusions floats, const LayoutContext& context)
        : document_(document),
          geometry_(geometry),
          frame_(frame),
          context_(context),
          floats_(std::move(floats)),
          progress_(from),
          top_(frame.bodyTop) {
        while (addBand()) {
        }
        alignVertically(document.sections[from.section].alignment);
    }

    PageBody takeBody() {
        std::ranges::move(notes_, std::back_inserter(boxes_));
        return {std::move(boxes_), std::move(progress_)};
    }
    /// Floats that lie over a column or a band that was set before theirs.
    const std::vector<PlacedFloat>& covering() const { return covering_; }
    bool holds(const PlacedFloat& placed) const { return std::ranges::find(anchored_, placed) != anchored_.end(); }

private:
    const Section& section() const { return document_.sections[progress_.section]; }

    /// True when another section follows on this page.
    bool addBand() {
        const BreakToken from = progress_.token.value_or(BreakToken{.block = section().blocks.size()});
        const std::vector<Rect> rooms = roomsOfColumns();
        const Columns columns(document_, section(), pageSpace(), rooms, context_);
        Band band = columns.fill(from, progress_.notes);
        const std::optional<Section::Start> following = band.next || band.endsPage ? std::nullopt : startOnThisPage();
        const bool below = following == Section::Start::continuous && band.notesLeft.empty();
        const bool beside = following == Section::Start::nextColumn && band.columns.size() < rooms.size();
        if (below) band = columns.balance(from, std::move(band));

        progress_.token = band.next;
        progress_.notes = below ? band.allNotes : band.notesLeft;
        progress_.spaceAbove = band.next ? 0 : band.columns.back().text.spaceAfter;
        if (!below) std::ranges::move(band.notes, std::back_inserter(notes_));
        addText(band);
        if (!below && !beside) return false;

        firstColumn_ = beside ? firstColumn_ + band.columns.size() : 0;
        if (below) top_ = textBottom_ + progress_.spaceAbove;
        ++progress_.section;
        progress_.token = BreakToken{};
        if (section().lineNumbers && section().lineNumbers->restart == Section::Restart::eachSection)
            progress_.numberedLines = 0;
        return true;
    }

    /// How the next section begins, if there is one and it has this paper.
    std::optional<Section::Start> startOnThisPage() const {
        if (progress_.section + 1 == document_.sections.size()) return std::nullopt;
        const Section& next = document_.sections[progress_.section + 1];
        const PageGeometry nextGeometry(next, context_.settings, geometry_.oddPage);
        if (nextGeometry.paper != geometry_.paper) return std::nullopt;
        if (next.start != Section::Start::nextColumn) return next.start;
        const PageGeometry own(section(), context_.settings, geometry_.oddPage);
        return nextGeometry.columns.size() == own.columns.size() ? std::optional(next.start) : std::nullopt;
    }

    std::vector<Rect> roomsOfColumns() const {
        std::vector<Rect> rooms = PageGeometry(section(), context_.settings, geometry_.oddPage).columns;
        rooms.erase(rooms.begin(), rooms.begin() + firstColumn_);
        for (Rect& room : rooms) room = {room.x, top_, room.width, std::max<Length>(frame_.bodyBottom - top_, 0)};
        return rooms;
    }

    Space pageSpace() const {
        return {.story = Space::Story::body,
                .atTop = top_ == frame_.bodyTop,
                .spaceAbove = progress_.spaceAbove,
                .ground = context_.settings.pageColor,
                .gridPitch = section().gridPitch,
                .paper = geometry_.paper,
                .margins = frame_.bodyIn(PageGeometry(section(), context_.settings, geometry_.oddPage).margins),
                .oddPage = geometry_.oddPage,
                .floats = floats_};
    }

    void addText(Band& band) {
        Boxes beside;
        if (section().lineBetweenColumns) addLinesBetweenColumns(band, beside);
        if (section().lineNumbers && document_.plainStyle) {
            addLineNumbers(band, *section().lineNumbers, *document_.plainStyle, progress_.numberedLines, beside);
        }
        for (auto& [room, text] : band.columns) {
            for (const PlacedFloat& placed : text.floats) addFloat(placed);
            filled_.push_back({room.x, room.y, room.width, text.height - room.y});
            std::ranges::move(text.boxes, std::back_inserter(boxes_));
        }
        std::ranges::move(beside, std::back_inserter(boxes_));
        textBottom_ = std::max(textBottom_, band.bottom());
    }

    void addFloat(const PlacedFloat& placed) {
        anchored_.push_back(placed);
        if (floats_.find(*placed.source)) return;
        floats_.add(placed);
        if (std::ranges::any_of(filled_, [&](const Rect& area) { return wrapsTextIn(placed, area); }))
            covering_.push_back(placed);
    }

    /// Justified text is spread over a page that it has filled.
    void alignVertically(VerticalAlignment alignment) {
        const Length free = (notes_.empty() ? frame_.bodyBottom : boundsOf(notes_).y) - textBottom_;
        if (alignment == VerticalAlignment::top || free <= 0 || boxes_.empty()) return;
        const Length lastTop =
            std::ranges::max(boxes_, {}, [](const Box& box) { return box.rect.y; }).rect.y - frame_.bodyTop;
        for (Box& box : boxes_) {
            if (!movesWithText(box)) continue;
            if (alignment != VerticalAlignment::justified) {
                box.rect.y += alignment == VerticalAlignment::centre ? free / 2 : free;
            } else if (progress_.token && lastTop > 0) {
                box.rect.y += std::llround(static_cast<double>(box.rect.y - frame_.bodyTop) / lastTop * free);
            }
        }
    }

    const Document& document_;
    const PageGeometry& geometry_;
    const PageFrame& frame_;
    const LayoutContext& context_;
    Exclusions floats_;
    Progress progress_;
    Length top_;  // of the next band
    std::size_t firstColumn_ = 0;
    Length textBottom_ = 0;
    Boxes boxes_, notes_;
    std::vector<Rect> filled_;
    std::vector<PlacedFloat> anchored_, covering_;
};

}  // namespace

/// A column sees to the floats that cover its own lines. Those that cover another's are fixed here, and the page is set
/// again around them, unless that pushes an anchor off it.
PageBody layOutBody(const Document& document, const Progress& from, const PageGeometry& geometry,
                    const PageFrame& frame, const LayoutContext& context) {
    PageLayout first(document, from, geometry, frame, frame.floats, context);
    if (first.covering().empty()) return first.takeBody();

    Exclusions fixed = frame.floats;
    for (const PlacedFloat& placed : first.covering()) fixed.add(placed);
    PageLayout second(document, from, geometry, frame, fixed, context);
    const bool keepsAnchors =
        std::ranges::all_of(first.covering(), [&](const PlacedFloat& placed) { return second.holds(placed); });
    return (keepsAnchors ? second : first).takeBody();
}

}  // namespace folioport::layout
