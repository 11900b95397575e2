/*
 * Sets a document page by page and paints each page before the next one is set. Every page goes on
 * from the progress that the page before it left behind, and page numbers, notes and headers draw
 * on the same state, so pages can only be made in order. A document marked as needing two passes
 * is first run through once without painting, and the totals of that run go into the numbers of
 * the second.
 */
#include "components/layout/DocumentLayout.h"

#include "components/layout/floats/FloatContents.h"
#include "components/layout/pages/PageLayout.h"
#include "components/layout/pages/decorations.h"
#include "components/layout/paint/paintPage.h"
#include "components/layout/tables/TableMeasures.h"
#include "platform/object/Failure.h"

namespace folioport::layout {
namespace {

constexpr std::int64_t mostPages = 100'000;

/// One pass over a document, page by page.
class DocumentLayout {
public:
    // Reads the first section at once, so the document must have one. The document and the numbers
    // are held by reference and must outlive this object.
    DocumentLayout(const Document& document, PageNumbers& numbers, const LayoutEvents& events)
        : document_(document),
          numbers_(numbers),
          context_{document.settings,
                   paragraphs_,
                   tables_,
                   floats_,
                   [&numbers](const PageField& field) { return numbers.textOf(field); },
                   events.checkpoint},
          headers_(context_, numbers),
          nextNumber_(section().firstPageNumber.value_or(1)) {
        // Running sums with one entry more than there are sections: sections of 3 and 5 blocks
        // give 0, 3, 8.
        for (const Section& each : document.sections)
            blocksBefore_.push_back(blocksBefore_.back() + each.blocks.size());
    }

    /// Nothing after the last page.
    std::optional<PageBoxes> nextPage() {
        context_.checkpoint();
        // Notes that are left over keep the section going, so they get a page even when its blocks
        // are used up.
        if (!progress_.token && progress_.notes.empty()) {
            if (progress_.section + 1 == document_.sections.size()) return std::nullopt;
            // The section isn't advanced here. The blank page uses up one sheet and one number, so
            // the next call finds the parity right and begins the section.
            if (needsBlankPageBefore(document_.sections[progress_.section + 1])) return blankPage();
            beginNextSection();
        }
        return filledPage();
    }

    // Counts whole blocks only; one that is split over pages counts once the token has passed it.
    // With sections of 3 and 5 blocks and the token at block 1 of the second, this is 100 * 4 / 8
    // = 50.
    std::int32_t percent() const {
        const std::size_t done =
            blocksBefore_[progress_.section] + (progress_.token ? progress_.token->block : section().blocks.size());
        return blocksBefore_.back() == 0 ? 100 : static_cast<std::int32_t>(100 * done / blocksBefore_.back());
    }

private:
    const Section& section() const { return document_.sections[progress_.section]; }

    /// Where the numbers begin anew, the sheet decides what is odd.
    bool needsBlankPageBefore(const Section& next) const {
        // With 3 pages made, a section that restarts its numbers would begin on sheet 4; if it
        // wants an odd page, a blank one comes first.
        const bool odd = (next.firstPageNumber ? pages_ + 1 : nextNumber_) % 2 != 0;
        return next.start == (odd ? Section::Start::evenPage : Section::Start::oddPage);
    }

    void beginNextSection() {
        ++progress_.section;
        // Only the place in the text is reset. The count of numbered lines stays in progress_, so
        // that numbering can run on across sections.
        progress_.token = BreakToken{};
        firstOfSection_ = true;
        nextNumber_ = section().firstPageNumber.value_or(nextNumber_);
    }

    PageGeometry beginPage() {
        // Page 100,000 is still made, the one after it fails. This also ends a layout that would
        // never finish.
        if (++pages_ > mostPages) throw Failure(errorFileFormat, "the document has more than 100,000 pages");
        // Must come before any text of the page is set, because fields ask these numbers for their
        // text.
        numbers_.beginPage({nextNumber_, &section()});
        numbers_.countPage();
        return PageGeometry(section(), document_.settings, nextNumber_++ % 2 != 0);
    }

    PageBoxes blankPage() {
        const Rect paper = beginPage().paper;
        return {paper.width, paper.height, document_.settings.pageColor};
    }

    PageBoxes filledPage() {
        // Taken before the body is set: a continuous section that begins on this page moves
        // progress_ on, but the page keeps the geometry, headers and borders of the section it
        // began with.
        const Section& own = section();
        const bool first = std::exchange(firstOfSection_, false);
        const PageGeometry geometry = beginPage();
        if (own.lineNumbers && (own.lineNumbers->restart == Section::Restart::eachPage ||
                                (first && own.lineNumbers->restart == Section::Restart::eachSection))) {
            progress_.numberedLines = 0;
        }

        PageFrame frame = headers_.frameOf(own, first, geometry);
        PageBody body = layOutBody(document_, progress_, geometry, frame, context_);
        // When the notes get other numbers, the body is set once more. progress_ is replaced only
        // after that, so both attempts start at the same place.
        if (numbers_.renumberNotes(body.boxes)) body = layOutBody(document_, progress_, geometry, frame, context_);
        progress_ = std::move(body.after);
        if (&section() != &own) goOnInContinuousSection();
        // The caches are emptied only here, so that a second setting of the body can still use
        // them.
        paragraphs_.endPage();
        tables_.endPage();
        floats_.endPage();

        PageBoxes page{.width = geometry.paper.width,
                       .height = geometry.paper.height,
                       .color = document_.settings.pageColor,
                       .headerAndFooter = std::move(frame.boxes),
                       .body = std::move(body.boxes)};
        if (first ? own.borders.onFirstPage : own.borders.onOtherPages) {
            (own.borders.behindText ? page.behind : page.inFront) = pageBorders(own.borders, geometry);
        }
        return page;
    }

    /// The page on which such a section has begun was its first, unless nothing of it found room there.
    void goOnInContinuousSection() {
        // A token still at the beginning means that nothing of the section was placed, so the next
        // page is its first. For a section that starts at number 5, that page gets 5; if the
        // section has already begun on this page, the next one gets 6.
        firstOfSection_ = progress_.token && progress_.token->isAtBeginning();
        if (section().firstPageNumber) nextNumber_ = *section().firstPageNumber + (firstOfSection_ ? 0 : 1);
    }

    const Document& document_;
    PageNumbers& numbers_;
    ShapedParagraphs paragraphs_;
    TableMeasures tables_;
    FloatContents floats_;
    LayoutContext context_;
    HeadersAndFooters headers_;
    Progress progress_;
    bool firstOfSection_ = true;
    // Initialised through section(), which reads document_ and progress_, so it must be declared
    // after both.
    std::int64_t nextNumber_;
    std::int64_t pages_ = 0;
    std::vector<std::size_t> blocksBefore_{0};  // each section, and the end
};

// Comes to the checkpoint like the painting pass, but never calls pageDone, so no progress is
// reported while it runs.
PageNumbers::Totals paginate(const Document& document, const LayoutEvents& events) {
    PageNumbers numbers;
    DocumentLayout layout(document, numbers, events);
    while (const auto page = layout.nextPage()) {
        numbers.noteAnchors(page->body);
        numbers.noteAnchors(page->headerAndFooter);
    }
    return numbers.takeTotals();
}

}  // namespace

void layOutDocument(const Document& document, IKwRenderer& recorder, const LayoutEvents& events) {
    PageNumbers numbers(document.needsTwoPasses ? std::optional(paginate(document, events)) : std::nullopt);
    DocumentLayout layout(document, numbers, events);
    while (const auto page = layout.nextPage()) {
        paintPage(*page, recorder);
        events.pageDone(layout.percent());
    }
}

}  // namespace folioport::layout
