#pragma once

#include <span>
#include <vector>

#include "components/docxrenderer/page/DrawnPage.h"
#include "components/docxrenderer/text/glyphs/FamilyNames.h"
#include "components/docxrenderer/text/glyphs/LookNumbers.h"

namespace folioport::docxrenderer {

/// Turns runs into the glyphs, looks and text of a page. One serves all pages of a document.
class GlyphCollector {
public:
    /// `shown` is the box of the state's clip in points; glyphs outside it are dropped. The answer holds until the next
    /// call: the glyphs of the run that show but have no usable text, and so must become a mark.
    std::span<const Glyph> add(DrawnPage& page, const GlyphRun& run, const graphics::DrawingState& state,
                               const graphics::Box& shown, std::uint32_t order);

private:
    FamilyNames families_;
    LookNumbers looks_;
    std::vector<Glyph> remeasured_;
    std::vector<Glyph> withoutText_;
};

}  // namespace folioport::docxrenderer
