#include "components/docxrenderer/text/glyphs/withTrueAdvances.h"

#include "components/docxrenderer/thresholds.h"
#include "graphics/fonts/faces/Face.h"

namespace folioport::docxrenderer {
namespace {

// By how much a glyph misses the next one, on average. A single glyph fits unless it has no width at all.
double misfitOf(std::span<const Glyph> glyphs, double em) {
    if (glyphs.size() == 1) return glyphs[0].advance == 0 ? em : 0;
    double sum = 0;
    for (std::size_t i = 1; i < glyphs.size(); ++i)
        sum += std::min<double>(std::abs(glyphs[i].x - glyphs[i - 1].x - glyphs[i - 1].advance), em);
    return sum / (glyphs.size() - 1);
}

}  // namespace

std::span<const Glyph> withTrueAdvances(const GlyphRun& run, double size, std::vector<Glyph>& spare) {
    const bool isRestOfCluster = run.hasActualText && run.text.empty();  // mostly marks, which have no width
    if (!run.font || run.glyphs.empty() || isRestOfCluster) return run.glyphs;
    const double em = size * graphics::millimetresPerPoint, misfit = misfitOf(run.glyphs, em);
    if (misfit <= threshold::blankEm * em) return run.glyphs;

    const graphics::Face& face = graphics::Face::of(*run.font);
    spare.assign(run.glyphs.begin(), run.glyphs.end());
    for (Glyph& glyph : spare) {
        if (glyph.id != 0) glyph.advance = face.advance(glyph.id) / face.unitsPerEm() * em * glyph.stretch;
    }
    return misfitOf(spare, em) < misfit / 2 ? spare : run.glyphs;
}

}  // namespace folioport::docxrenderer
