/*
 * Finds the exported font of a run, reading it at the first request and keeping the result by
 * path.
 */
#include "components/pdfwriter/fonts/exported/FontCache.h"

#include <algorithm>

#include "components/pdfwriter/fonts/exported/readExportedFont.h"
#include "platform/object/Failure.h"

namespace folioport::pdfwriter {

ExportedFont* FontCache::ResolveExportedFont(const GlyphRun& run) {
    const auto hasCode = [](const Glyph& glyph) {
        return glyph.codeLength >= 1 && glyph.codeLength <= sizeof glyph.code;
    };
    if (!run.font || run.font->exportedPath.empty() || !std::ranges::all_of(run.glyphs, hasCode)) return nullptr;

    // The empty entry goes in before the reading, so a failure leaves it there and later runs get
    // null at once. Other insertions don't move an entry, so returned pointers hold.
    const auto [entry, isNew] = fonts_.try_emplace(run.font->exportedPath.native());
    std::optional<ExportedFont>& font = entry->second;
    try {
        if (isNew) font = readExportedFont(run.font->exportedPath, programs_);
    } catch (const Failure&) {
        // It isn't tried again.
    }
    return font ? &*font : nullptr;
}

}  // namespace folioport::pdfwriter
