/*
 * Keeps shaped paragraphs by the address of their source, with the field texts that shaping read.
 * A request reuses an entry while the context still gives those texts and otherwise replaces it.
 */
#include "components/layout/text/ShapedParagraphs.h"

#include <algorithm>
#include <utility>

#include "components/layout/text/ShapedParagraph.h"

namespace folioport::layout {

std::shared_ptr<const ShapedParagraph> ShapedParagraphs::shaped(const Paragraph& paragraph,
                                                                const LayoutContext& context) {
    const auto isAsItWas = [&](const auto& field) { return context.textOf(*field.first) == field.second; };
    if (const auto known = kept_.find(&paragraph);
        known != kept_.end() && std::ranges::all_of(known->second.fields, isAsItWas)) {
        known->second.used = true;
        return known->second.shaped;
    }
    Kept fresh;
    LayoutContext noting = context;
    // Shaping runs with a context that notes each field text it hands out, for the comparison at
    // the next request.
    noting.textOf = [&](const PageField& field) {
        return fresh.fields.emplace_back(&field, context.textOf(field)).second;
    };
    fresh.shaped = std::make_shared<const ShapedParagraph>(paragraph, fonts_, breakPoints_, noting);
    return (kept_[&paragraph] = std::move(fresh)).shaped;
}

void ShapedParagraphs::endPage() {
    for (auto each = kept_.begin(); each != kept_.end();) {
        // Clears the mark for the next page; a fresh entry starts with it set.
        each = std::exchange(each->second.used, false) ? std::next(each) : kept_.erase(each);
    }
}

}  // namespace folioport::layout
