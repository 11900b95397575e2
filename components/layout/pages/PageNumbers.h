#pragma once

#include <unordered_map>

#include "components/layout/Box.h"
#include "components/layout/tree/Document.h"

namespace folioport::layout {

/// What fields show: of the page that is being set, and of all pages once they are counted.
class PageNumbers {
public:
    struct Page {
        std::int64_t number = 0;
        const Section* section = nullptr;
    };

    void beginPage(const Page& page) { page_ = page; }
    std::string textOf(const PageField& field);
    /// Tells whether something that was set in between has a field.
    std::size_t questions() const { return questions_; }

    /// Counts the notes of a page whose numbers begin anew on each. True when one showed a wrong number.
    bool renumberNotes(const Boxes& body);

    void countPage();
    void noteAnchors(const Boxes& boxes);
    /// Whether a field has asked for what only all pages together can tell.
    bool needTotals() const { return needTotals_; }
    /// Every page has been counted.
    void learnTotals();
    /// How much of the document so many pages are; nothing before all are counted.
    std::optional<double> shareOfPages(std::int64_t count) const;

private:
    struct Totals {
        std::int64_t pages = 0;
        std::unordered_map<const Section*, std::int64_t> pagesOfSections;
        std::unordered_map<std::string, Page> pagesOfAnchors;
    };

    std::optional<Page> numberOf(const PageField& field);

    std::optional<Totals> known_;
    Totals found_;  // so far
    bool needTotals_ = false;
    Page page_;
    std::unordered_map<const Footnote*, std::int64_t> notes_;
    std::size_t questions_ = 0;
};

}  // namespace folioport::layout
