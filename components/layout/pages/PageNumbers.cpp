#include "components/layout/pages/PageNumbers.h"

#include "platform/object/Failure.h"
#include "platform/text/formatNumber.h"

namespace folioport::layout {

std::string PageNumbers::textOf(const PageField& field) {
    constexpr std::size_t mostQuestions = 5'000'000;  // a header may hold thousands, and stands on all pages
    if (++questions_ > mostQuestions) throw Failure(errorFileFormat, "the pages show too many numbers");
    const std::optional<Page> found = numberOf(field);
    const bool leadsNowhere = known_ && field.kind == PageField::Kind::pageOfAnchor;
    if (!found) return field.stored.empty() && !leadsNowhere ? "0" : field.stored;
    const std::int32_t format = field.format.value_or(found->section ? found->section->pageNumberFormat : 0);
    return formatNumber(found->number, static_cast<NumberFormat>(format));
}

/// Only the number of a page comes with a section, whose format it has.
std::optional<PageNumbers::Page> PageNumbers::numberOf(const PageField& field) {
    using Kind = PageField::Kind;
    if (field.kind == Kind::page) return page_;
    if (field.kind == Kind::noteOnPage) return Page{notes_.try_emplace(field.note, 1).first->second};
    if (!known_) {
        needTotals_ = true;
        return std::nullopt;
    }
    if (field.kind == Kind::pageCount) return Page{known_->pages};
    if (field.kind == Kind::sectionPageCount)
        return Page{std::max<std::int64_t>(known_->pagesOfSections[page_.section], 1)};
    const auto anchor = known_->pagesOfAnchors.find(field.anchor);
    return anchor == known_->pagesOfAnchors.end() ? std::nullopt : std::optional(anchor->second);
}

bool PageNumbers::renumberNotes(const Boxes& body) {
    if (notes_.empty()) return false;
    std::int64_t count = 0;
    bool wasWrong = false;
    forEachBox<const Footnote*>(body, [&](const Footnote* note, const Rect&) {
        const auto counted = notes_.find(note);
        if (counted == notes_.end()) return;
        wasWrong |= counted->second != ++count;
        counted->second = count;
    });
    return wasWrong;
}

void PageNumbers::countPage() {
    ++found_.pages;
    ++found_.pagesOfSections[page_.section];
}

void PageNumbers::noteAnchors(const Boxes& boxes) {
    forEachBox<const Anchor*>(
        boxes, [&](const Anchor* anchor, const Rect&) { found_.pagesOfAnchors.try_emplace(anchor->name, page_); });
}

void PageNumbers::learnTotals() {
    known_ = std::move(found_);
    needTotals_ = false;
}

std::optional<double> PageNumbers::shareOfPages(std::int64_t count) const {
    return known_ ? std::optional(static_cast<double>(count) / static_cast<double>(known_->pages)) : std::nullopt;
}

}  // namespace folioport::layout
