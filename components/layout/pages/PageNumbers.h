#pragma once

#include <unordered_map>

#include "components/layout/boxes/Box.h"
#include "components/layout/tree/Document.h"

namespace folioport::layout {

/// What fields show: of the page that is being set, and of all pages as an earlier pass found them.
class PageNumbers {
public:
    struct Page {
        std::int64_t number = 0;
        const Section* section = nullptr;
    };

    /// What only a pass over all pages can tell.
    struct Totals {
        std::int64_t pages = 0;
        std::unordered_map<const Section*, std::int64_t> pagesOfSections;
        std::unordered_map<std::string, Page> pagesOfAnchors;
    };

    explicit PageNumbers(std::optional<Totals> known = std::nullopt) : known_(std::move(known)) {}

    void beginPage(const Page& page) { page_ = page; }
    std::string textOf(const PageField& field);
    /// Tells whether something that was set in between has a field.
    std::size_t questions() const { return questions_; }

    /// Counts the notes of a page whose numbers begin anew on each. True when one showed a wrong number.
    bool renumberNotes(const Boxes& body);

    void countPage();
    void noteAnchors(const Boxes& boxes);
    Totals takeTotals() { return std::move(found_); }

private:
    std::optional<Page> numberOf(const PageField& field);

    std::optional<Totals> known_;
    Totals found_;
    Page page_;
    std::unordered_map<const Footnote*, std::int64_t> notes_;
    std::size_t questions_ = 0;
};

}  // namespace folioport::layout
