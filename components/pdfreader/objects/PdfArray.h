#pragma once

#include <ranges>
#include <vector>

#include "components/pdfreader/objects/PdfObject.h"

namespace folioport::pdfreader {

/// The elements of an array. It is filled before it becomes a PdfObject, and never after.
class PdfArray {
public:
    /// References are looked up in `xref`.
    explicit PdfArray(const XrefTable* xref = nullptr) : xref_(xref) {}

    void append(PdfObject value) {
        constexpr std::size_t usualLength = 4;
        elements_.reserve(usualLength);
        elements_.push_back(std::move(value));
    }

    std::size_t length() const { return elements_.size(); }
    /// Null beyond the end.
    const PdfObject& element(std::size_t index) const {
        const PdfObject& raw = elementRaw(index);
        return raw.isRef() ? raw.resolve(xref_) : raw;
    }
    const PdfObject& elementRaw(std::size_t index) const {
        return index < elements_.size() ? elements_[index] : PdfObject::null();
    }
    /// A range of all elements, each as element() gives it.
    auto elements() const {
        return std::views::iota(std::size_t{0}, length()) |
               std::views::transform([this](std::size_t index) -> const PdfObject& { return element(index); });
    }

private:
    const XrefTable* xref_;
    std::vector<PdfObject> elements_;
};

}  // namespace folioport::pdfreader
