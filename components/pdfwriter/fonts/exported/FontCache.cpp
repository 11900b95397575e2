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

    Entry& entry = entries_[run.font->exportedPath.native()];
    if (!entry.file) {
        entry.file = run.font;
        try {
            entry.font = readExportedFont(run.font->exportedPath, streams_);
        } catch (const Failure&) {
            // It isn't tried again.
        }
    }
    return entry.font ? &*entry.font : nullptr;
}

}  // namespace folioport::pdfwriter
