#pragma once

#include <cstdint>
#include <vector>

#include "components/pdfwriter/file/CPdfError.h"

namespace folioport::pdfwriter {

template <class Item>
Item& present(Item* item, CPdfError otherwise) {
    require(item, otherwise);
    return *item;
}

/// The objects of one kind that were made through IPDFWriter, one of which may be the current one. They live as long
/// as the document.
template <class Item>
class Selection {
public:
    /// It becomes the current one.
    Item& add(Item& item) {
        items_.push_back(&item);
        current_ = items_.size() - 1;
        return item;
    }

    /// Null when there is no such index.
    Item* find(std::int32_t index) const {
        return static_cast<std::size_t>(index) < items_.size() ? items_[index] : nullptr;
    }
    std::int32_t count() const { return items_.size(); }
    void select(std::int32_t index) { current_ = find(index) ? index : -1; }
    Item& current(CPdfError otherwise) const { return present(find(current_), otherwise); }

    /// Sets `index` also when it throws.
    void readIndex(std::int32_t& index, CPdfError otherwise) const {
        index = current_;
        require(current_ >= 0, otherwise);
    }

private:
    std::vector<Item*> items_;
    std::int32_t current_ = -1;
};

}  // namespace folioport::pdfwriter
