#include "components/pdfreader/devices/commands/RunSender.h"

#include "components/pdfreader/fontexport/FontFileCache.h"
#include "components/pdfreader/fonts/Gr8BitFont.h"

namespace folioport::pdfreader {
namespace {

/// The matrix of glyphs, as a size on the page and what remains beside that.
struct RunGeometry {
    double size;  // millimetres
    Matrix transform;
    Matrix fromUserSpace;  // to the places of glyphs
};

std::optional<RunGeometry> geometryOfRun(const GrState& state, bool isType3) {
    const Matrix em = sizedTextMatrix(state.text).then(state.ctm);
    const double size = std::abs(em.determinant()) / std::hypot(em.a, em.b);
    // The em square of a run has y growing downwards. What is up in a Type 3 font, only its procedures know.
    const double down = isType3 && em.determinant() > 0 ? size : -size;
    Matrix transform{em.a / size, em.b / size, em.c / down, em.d / down, 0, 0};
    // What rounding alone has added would make a transform for ordinary text.
    constexpr double noise = 1e-6;
    for (double* element : {&transform.a, &transform.b, &transform.c, &transform.d}) {
        if (std::abs(*element - std::round(*element)) < noise) *element = std::round(*element);
    }
    const std::optional<Matrix> inverse = transform.inverse();
    if (!inverse || !(size > 0) || !std::isfinite(size)) return std::nullopt;
    return RunGeometry{size, transform, state.ctm.then(*inverse)};
}

}  // namespace

void RunSender::send(const GrState& state, ShownGlyphs glyphs, GlyphRun::Paint paint) {
    const GrFont& font = *state.text.font;
    const bool isType3 = font.fontType() == GrFontType::Type3;
    const std::optional<RunGeometry> geometry = geometryOfRun(state, isType3);
    if (!geometry) return;

    GlyphSource& source = font.glyphs();
    const double size = geometry->size * (isType3 ? static_cast<const Gr8BitFont&>(font).type3SizeFactor() : 1);
    const std::int32_t style = source.isBold() * IKwRenderer::boldStyle + source.isItalic() * IKwRenderer::italicStyle;
    taker_.useClip(state.clip.paths);
    taker_.useTransform(geometry->transform);
    // To spell a name, all installed fonts are read. A PDF writer has no use for it.
    taker_.useFont(fontFiles_ ? std::string() : source.familyName(), style, size / graphics::millimetresPerPoint);
    taker_.useBrush(state.fill);
    if (paint == GlyphRun::stroke || paint == GlyphRun::fillAndStroke)
        taker_.usePen(state.stroke, state.line, geometry->fromUserSpace.scale());

    if (state.text.actualText) actualText_ = *state.text.actualText;
    for (const auto& [character, origin] : glyphs) {
        const bool standsIn = isType3 && paint != GlyphRun::invisible;
        const FoundGlyph& glyph = standsIn ? source.standInFor(character) : source.glyphFor(character);
        // In the new PDF the next code would complete one that is cut.
        const bool goesByCode = fontFiles_ && !isType3 && !character.isCut;
        const auto* exported = goesByCode ? &fontFiles_->exportedFile(font, glyph) : nullptr;
        // A stand-in may have no such letter, as for the picture of an emoji, but it still carries the text.
        const bool isSeen = glyph.hasInk || (standsIn && (actualText_ || !glyph.text.empty()));
        if (exported && *exported) {
            beginRun(*exported, glyph, paint);
        } else {
            beginRun(glyph.file, glyph, isSeen ? paint : GlyphRun::invisible);
        }
        const Point place = geometry->fromUserSpace(origin);
        glyphs_.push_back({glyph.id, static_cast<float>(place.x), static_cast<float>(place.y),
                           static_cast<float>(character.width * geometry->size), glyph.stretch, 0, 0, character.code,
                           static_cast<std::uint16_t>(character.cid), static_cast<std::uint8_t>(character.length)});
        if (glyph.text.empty()) continue;
        // The glyphs before it whose text stands here are of the same cluster.
        glyphs_[cluster_].textStart = text_.size();
        glyphs_[cluster_].textLength = glyph.text.size();
        cluster_ = glyphs_.size();
        text_ += glyph.text;
    }
    flush();
    actualText_.reset();
}

/// Makes the present run one cluster, or the rest of the last one.
void RunSender::joinGlyphs(std::string_view text) {
    if (text_ == text && !text.empty()) return;
    text_ = text;
    for (Glyph& glyph : glyphs_) glyph.textStart = glyph.textLength = 0;
    glyphs_.front().textLength = text.size();
    run_.hasActualText = true;
}

/// Unless the present one goes on.
void RunSender::beginRun(const std::shared_ptr<const FontFile>& file, const FoundGlyph& glyph, GlyphRun::Paint paint) {
    if (run_.font == file && run_.paint == paint && run_.embolden == glyph.embolden && run_.slant == glyph.slant)
        return;
    flush();
    run_ = {.font = file, .paint = paint, .embolden = glyph.embolden, .slant = glyph.slant};
}

void RunSender::flush() {
    if (glyphs_.empty()) return;
    if (actualText_) joinGlyphs(std::exchange(*actualText_, {}));
    run_.hasActualText |= text_.empty();
    run_.text = text_;
    run_.glyphs = glyphs_;
    renderer_.DrawGlyphs(run_);
    run_.hasActualText = false;
    text_.clear();
    glyphs_.clear();
    cluster_ = 0;
}

}  // namespace folioport::pdfreader
