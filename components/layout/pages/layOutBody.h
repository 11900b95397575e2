#pragma once

#include "components/layout/pages/FootnoteArea.h"
#include "components/layout/pages/HeadersAndFooters.h"

namespace folioport::layout {

/// How far the text of a document is set.
struct Progress {
    std::size_t section = 0;
    std::optional<BreakToken> token = BreakToken{};  // none when the section has ended
    Length spaceAbove = 0;                           // after the last paragraph of the section before
    WaitingNotes notes;
    std::int64_t numberedLines = 0;
};

struct PageBody {
    Boxes boxes;
    Progress after;
};

/// Fills a page between its header and its footer: with one section, and with those that follow without a new page.
PageBody layOutBody(const Document& document, const Progress& from, const PageGeometry& geometry,
                    const PageFrame& frame, const LayoutContext& context);

}  // namespace folioport::layout
