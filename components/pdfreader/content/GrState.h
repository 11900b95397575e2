#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "components/pdfreader/colors/GrColorSpace.h"
#include "graphics/drawing/Clip.h"
#include "graphics/raster/SState.h"
#include "interfaces/drawing/Gradient.h"

namespace folioport::pdfreader {

class GrFont;
class GrPattern;
class PdfObject;

using graphics::Box;
using graphics::FillRule;
using graphics::Matrix;
using graphics::Point;
using GrPath = graphics::Path;

/// What fills or strokes are painted with.
struct GrPaint {
    const GrColorSpace* space = &GrColorSpace::deviceGray();
    std::int32_t color = 0;  // 0xBBGGRR; in a Pattern space, that of an uncoloured pattern
    double opacity = 1;
    const GrPattern* pattern = nullptr;
    Matrix patternToDevice;                    // it stays where the pattern was chosen, also in a form that inherits it
    std::shared_ptr<const Gradient> gradient;  // fills in place of the colour; its matrix leads to device space

    void setColor(std::int32_t bgr) { *this = {&GrColorSpace::deviceRGB(), bgr, opacity}; }
    /// Devices never get such a paint: the interpreter turns patterns into what they know.
    bool isPattern() const { return space->mode() == GrColorSpaceMode::Pattern; }
    bool marksNothing() const { return isPattern() ? !pattern : space->marksNothing(); }
};

struct GrDash {
    /// Null for a solid line.
    static std::shared_ptr<const GrDash> create(std::vector<double> lengths, double phase);

    std::vector<double> lengths;
    double phase = 0;
};

/// Lengths are in user space.
struct GrLineState {
    double width = 1;
    graphics::SLineCap cap = graphics::CapButt;
    graphics::SLineJoin join = graphics::JoinMiter;
    double miterLimit = 10;
    std::shared_ptr<const GrDash> dash;  // none for a solid line
};

struct GrTextState {
    const GrFont* font = nullptr;
    double fontSize = 0;
    Matrix matrix;
    double charSpacing = 0;
    double wordSpacing = 0;
    double horizScaling = 1;
    double leading = 0;
    double rise = 0;
    std::int32_t renderMode = 0;
    bool isShape = false;                     // it is part of a Type 3 glyph that has a text of its own
    const std::string* actualText = nullptr;  // of the glyphs that are being painted; empty when others had it
};

/// The clip, in device space.
struct GrClipRegion {
    Box bounds;                                   // nothing is seen outside
    std::shared_ptr<const graphics::Clip> paths;  // none: the whole page, or the bitmap that is being painted

    /// `matrix` leads from the path to device space.
    void addPath(const GrPath& path, const Matrix& matrix, FillRule rule);
};

/// The graphics state. A copy shares whatever is large; fonts, colour spaces and patterns belong to the drawing
/// context.
struct GrState {
    /// The state at the start of a page, whose box is turned clockwise. An angle that is no right one counts as 0.
    GrState(double horizDpi, double vertDpi, const Box& pageBox, int rotation, bool yAxisDown);

    /// The new matrix applies first.
    void multiplyMatrix(const Matrix& matrix);
    void clipTo(const GrPath& path, FillRule rule = FillRule::nonZero) { clip.addPath(path, ctm, rule); }
    /// Whether a soft mask or a blend mode is in force.
    bool blends() const { return softMask || blendMode != graphics::BlendNormal; }
    /// From a picture as the unit square to device space. Its first row is the top of user space's unit square.
    Matrix pictureMatrix() const { return Matrix{1, 0, 0, -1, 0, 1}.then(ctm); }
    /// Whether any of an image may be seen.
    bool showsUnitSquare() const { return !ctm.around({0, 0, 1, 1}).intersection(clip.bounds).isEmpty(); }
    /// Nothing under a singular matrix.
    std::optional<Box> clipBoundsInUserSpace() const;
    /// For what is painted into a bitmap of its own: clip paths, mask, blend mode and opacities count when that is
    /// done.
    void isolate();

    /// From a name, or the first known name of an array.
    static std::optional<graphics::SBlendMode> blendModeFromObject(const PdfObject& object);

    double horizDpi;
    double vertDpi;
    Point pageSize;  // in device space
    Matrix ctm;      // from user space to device space
    GrPaint fill;
    GrPaint stroke;
    bool colorsFixed = false;  // in a glyph or cell that is only a shape
    graphics::SBlendMode blendMode = graphics::BlendNormal;
    std::shared_ptr<const graphics::SoftMask> softMask;  // without a bitmap for a device that paints none
    std::int32_t flatness = 1;
    GrLineState line;
    GrTextState text;
    GrClipRegion clip;
};

}  // namespace folioport::pdfreader
