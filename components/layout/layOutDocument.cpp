#include "components/layout/layOutDocument.h"

#include <limits>

#include "components/layout/flow/FloatContents.h"
#include "components/layout/pages/decorations.h"
#include "components/layout/pages/layOutBody.h"
#include "components/layout/paint/paintPage.h"
#include "components/layout/tables/TableMeasures.h"
#include "graphics/drawing/WorkOfThread.h"
#include "platform/object/Failure.h"

namespace folioport::layout {
namespace {

constexpr std::int64_t mostPages = 100'000;

/// A file of some KB can hold gigabytes of text, and tables deep inside each other are set again and again until they
/// find their room. The file of a plain text has a byte for each letter, that of equal letters to many people one
/// for 40.
void restart(graphics::Workload& work, IKwRenderer& recorder, const LayoutEvents& events) {
    constexpr double ofAnyFile = 5e9, ofByte = 5000;
    AddParam fileSize;
    recorder.GetAddParam("FileSize", fileSize);
    const double* bytes = std::get_if<double>(&fileSize);
    work.restart(bytes ? ofAnyFile + ofByte * *bytes : std::numeric_limits<double>::infinity(),
                 "all pages together are too complex for so small a file", [&](double) { events.checkpoint(); });
}

/// Sets a document page by page.
class DocumentLayout {
public:
    /// Where a page begins.
    struct Place : Progress {
        bool atStartOfSection = true;
        std::int64_t nextNumber = 1;
        std::int64_t pages = 0;  // before it
    };

    DocumentLayout(const Document& document, PageNumbers& numbers, const graphics::Workload& work,
                   const LayoutEvents& events)
        : document_(document),
          numbers_(numbers),
          paragraphs_(document.settings),
          context_{document.settings,
                   paragraphs_,
                   tables_,
                   floats_,
                   [&numbers](const PageField& field) { return numbers.textOf(field); },
                   [this, &events] {
                       constexpr double costOfStep = 2000;
                       context_.work.count(costOfStep);
                       events.checkpoint();
                   },
                   work},
          headers_(context_, numbers) {
        place_.nextNumber = section().firstPageNumber.value_or(1);
    }

    const Place& place() const { return place_; }
    void goBackTo(const Place& place) { place_ = place; }

    /// Nothing after the last page.
    std::optional<PageBoxes> nextPage() {
        context_.checkpoint();
        paragraphs_.endPage();
        tables_.endPage();
        floats_.endPage();
        if (!place_.token && place_.notes.empty()) {
            if (place_.section + 1 == document_.sections.size()) return std::nullopt;
            if (needsBlankPageBefore(document_.sections[place_.section + 1])) return blankPage();
            beginNextSection();
        }
        return filledPage();
    }

private:
    const Section& section() const { return document_.sections[place_.section]; }

    /// Where the numbers begin anew, the sheet decides what is odd.
    bool needsBlankPageBefore(const Section& next) const {
        const bool odd = (next.firstPageNumber ? place_.pages + 1 : place_.nextNumber) % 2 != 0;
        return next.start == (odd ? Section::Start::evenPage : Section::Start::oddPage);
    }

    void beginNextSection() {
        ++place_.section;
        place_.token = BreakToken{};
        place_.atStartOfSection = true;
        place_.nextNumber = section().firstPageNumber.value_or(place_.nextNumber);
    }

    PageGeometry beginPage() {
        if (++place_.pages > mostPages) throw Failure(errorFileFormat, "the document has more than 100,000 pages");
        numbers_.beginPage({place_.nextNumber, &section()});
        numbers_.countPage();
        return PageGeometry(section(), document_.settings, place_.nextNumber++ % 2 != 0);
    }

    PageBoxes blankPage() {
        const Rect paper = beginPage().paper;
        return {paper.width, paper.height, document_.settings.pageColor};
    }

    PageBoxes filledPage() {
        const Section& own = section();
        const bool first = std::exchange(place_.atStartOfSection, false);
        const PageGeometry geometry = beginPage();
        if (own.lineNumbers && (own.lineNumbers->restart == Section::Restart::eachPage ||
                                (first && own.lineNumbers->restart == Section::Restart::eachSection))) {
            place_.numberedLines = 0;
        }

        PageFrame frame = headers_.frameOf(own, first, geometry);
        PageBody body = layOutBody(document_, place_, geometry, frame, context_);
        if (numbers_.renumberNotes(body.boxes)) body = layOutBody(document_, place_, geometry, frame, context_);
        static_cast<Progress&>(place_) = std::move(body.after);
        if (&section() != &own) goOnInContinuousSection();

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
        place_.atStartOfSection = place_.token && place_.token->isAtBeginning();
        if (section().firstPageNumber)
            place_.nextNumber = *section().firstPageNumber + (place_.atStartOfSection ? 0 : 1);
    }

    const Document& document_;
    PageNumbers& numbers_;
    ShapedParagraphs paragraphs_;
    TableMeasures tables_;
    FloatContents floats_;
    LayoutContext context_;
    HeadersAndFooters headers_;
    Place place_;
};

/// Forgets what stands before a place, but for the paragraph above it.
void letGoBefore(const Progress& place, Document& document) {
    std::deque<Section>& sections = document.sections;
    for (std::size_t i = place.section; i-- > 0 && sections[i].blocks.size() > 0;) sections[i].blocks = {};
    SectionText& text = sections[place.section].blocks;
    place.token ? text.letGoBefore(place.token->block, place.token->row) : text.letGoBefore(text.size(), 0);
}

/// What stays in memory is read in one go: between the passing things of each page it would be scattered.
void readToEnd(Document& document) {
    for (std::size_t i = 0; i < document.sections.size(); ++i) document.sections[i].blocks.has(SIZE_MAX);
}

}  // namespace

void layOutDocument(Document& document, IKwRenderer& recorder, const LayoutEvents& events) {
    PageNumbers numbers;
    graphics::Workload work;
    restart(work, recorder, events);
    const graphics::WorkOfThread workHere(work);
    DocumentLayout layout(document, numbers, work, events);
    const auto noteAnchors = [&](const PageBoxes& page) {
        numbers.noteAnchors(page.body);
        numbers.noteAnchors(page.headerAndFooter);
    };
    for (std::int32_t percent = 0;;) {
        const DocumentLayout::Place before = layout.place();
        std::optional<PageBoxes> page = layout.nextPage();
        if (numbers.needTotals()) {
            readToEnd(document);
            for (; page; page = layout.nextPage()) noteAnchors(*page);
            numbers.learnTotals();
            restart(work, recorder, events);  // or a number of pages in a header would halve what a text may hold
            layout.goBackTo(before);
            continue;
        }
        if (!page) return;
        noteAnchors(*page);
        paintPage(*page, recorder);
        letGoBefore(before, document);  // what the caches have of it goes when the next page begins
        const double share = numbers.shareOfPages(layout.place().pages).value_or(document.source->progress());
        percent = std::max(percent, static_cast<std::int32_t>(100 * share));
        events.pageDone(percent);
    }
}

}  // namespace folioport::layout
