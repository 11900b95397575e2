/*
 * Builds the outline as a list of items that name each other by index, and writes it as linked PDF
 * objects. Each new item is hung behind the last child of its parent. Writing first reserves a
 * reference for every item, then counts the visible descendants, then fills in the dictionaries.
 */
#include "components/pdfwriter/navigation/CPdfOutline.h"

#include "components/pdfwriter/file/FileWriter.h"

namespace folioport::pdfwriter {

CPdfOutline& OutlineTree::CreateNewOutline(CPdfOutline* parent, std::string_view title) {
    if (!parent) parent = &items_.front();
    // A deque doesn't move its items when it grows at the end, so parent and items handed out
    // earlier stay valid.
    CPdfOutline& item = items_.emplace_back();
    item.title_ = textString(title);
    item.index_ = items_.size() - 1;
    item.parent_ = parent->index_;
    // The former last child becomes the older sibling. If it is 0, the parent had no children, and
    // the new item is also its first.
    item.previous_ = std::exchange(parent->last_, item.index_);
    (item.previous_ ? items_[item.previous_].next_ : parent->first_) = item.index_;
    return item;
}

Reference OutlineTree::write(FileWriter& file, const PageTree& pages) const {
    if (items_.size() == 1) return {};
    std::vector<Reference> references(items_.size());
    // Items point forward to later ones, so all references must exist before the first is written.
    for (Reference& reference : references) reference = file.reserve();
    const std::vector<std::int32_t> counts = visibleCounts();

    for (const CPdfOutline& item : items_) {
        CPdfDict dictionary = item.index_ == 0 ? CPdfDict{{"Type", Name{"Outlines"}}}
                                               : CPdfDict{{"Title", item.title_}, {"Parent", references[item.parent_]}};
        for (const auto& [key, relative] :
             {std::pair{"First", item.first_}, {"Last", item.last_}, {"Prev", item.previous_}, {"Next", item.next_}}) {
            if (relative) dictionary.Add(key, references[relative]);
        }
        // PDF marks a closed item by a negative count; one without children gets none.
        if (const std::int32_t count = counts[item.index_]) dictionary.Add("Count", item.opened_ ? count : -count);
        if (item.destination_) {
            if (auto destination = item.destination_->resolve(pages)) dictionary.Add("Dest", std::move(*destination));
        }
        file.write(references[item.index_], std::move(dictionary));
    }
    return references.front();
}

std::vector<std::int32_t> OutlineTree::visibleCounts() const {
    // Children are younger than their parents, so from the end each count is complete before it is used.
    std::vector<std::int32_t> counts(items_.size());
    for (std::size_t index = items_.size() - 1; index > 0; --index) {
        // A closed child adds only itself: with three children of its own it counts 1, when open
        // at least 4.
        counts[items_[index].parent_] += 1 + (items_[index].opened_ ? counts[index] : 0);
    }
    return counts;
}

}  // namespace folioport::pdfwriter
