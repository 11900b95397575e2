#pragma once

#include <functional>

#include "components/layout/tree/Document.h"
#include "interfaces/IKwRenderer.h"

namespace folioport::layout {

struct LayoutEvents {
    /// Called for every paragraph and row; it may wait, or throw to end the layout.
    std::function<void()> checkpoint;
    /// A page is recorded. The share of the document that is set, 0 to 100, never falls.
    std::function<void(std::int32_t percent)> pageDone;
};

/// Sets all sections, and records each page as soon as it is set. The document is read on the way, and its text let go
/// of behind the pages. Throws Failure.
void layOutDocument(Document& document, IKwRenderer& recorder, const LayoutEvents& events);

}  // namespace folioport::layout
