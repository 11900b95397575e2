#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "components/pdfreader/devices/commands/TakerState.h"
#include "components/pdfreader/text/ShownGlyph.h"

namespace folioport::pdfreader {

class FontFileCache;

/// Sends the glyphs of text operators as runs, split where the face or the paint changes.
class RunSender {
public:
    /// All must outlive it. Only a PDF writer gets the exported files of fonts.
    RunSender(IKwRenderer& renderer, TakerState& taker, FontFileCache& fontFiles)
        : renderer_(renderer),
          taker_(taker),
          fontFiles_(renderer.Type() == IKwRenderer::pdfWriter ? &fontFiles : nullptr) {}

    void send(const GrState& state, ShownGlyphs glyphs, GlyphRun::Paint paint);

private:
    void beginRun(const std::shared_ptr<const FontFile>& file, const FoundGlyph& glyph, GlyphRun::Paint paint);
    void joinGlyphs(std::string_view text);
    void flush();

    IKwRenderer& renderer_;
    TakerState& taker_;
    FontFileCache* fontFiles_;
    GlyphRun run_;  // its views are set when it is sent
    std::string text_;
    std::optional<std::string_view> actualText_;  // for the next run
    std::vector<Glyph> glyphs_;
    std::size_t cluster_ = 0;  // the first glyph of the next one
};

}  // namespace folioport::pdfreader
