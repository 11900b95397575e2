#pragma once

#include <span>

#include "components/pdfreader/content/GrState.h"
#include "interfaces/drawing/GlyphRun.h"

namespace folioport::pdfreader {

class Function;
class GrImage;
class PdfCatalog;
class PdfPage;
struct PdfLink;
struct ShownGlyph;

/// How the pixels of a group become a soft mask.
struct SoftMaskRule {
    bool byAlpha = false;       // else by luminosity
    std::int32_t backdrop = 0;  // 0xBBGGRR
    const Function* transfer = nullptr;
};

/// Takes what the interpreter finds on a page. It hears of no change of the state: it reads what it needs when it is to
/// paint, and keeps no reference to it. Paths are in user space.
class OutputDev {
public:
    /// What drawing commands can't say, a device may take as pictures of the page: snapshots.
    enum class Snapshots { none, all, notForLetters };

    virtual ~OutputDev() = default;

    virtual bool isYAxisDown() const = 0;
    /// Without, the device gets whole strings.
    virtual bool wantsCharByChar() const { return true; }
    /// Without, it gets nothing but text.
    virtual bool wantsNonTextContent() const { return true; }
    /// With this, it gets a pattern's cell once, and no shadings.
    virtual bool wantsOnlyPictures() const { return false; }
    virtual bool interpretsType3Glyphs() const { return true; }
    /// Whether it takes a Type 3 glyph whose text is known as a letter, in place of the procedure.
    virtual bool wantsLetters() const { return false; }

    virtual bool approvePageSlice(const PdfPage&) { return true; }
    virtual void beginPage(int /*pageNumber*/, const GrState&) {}
    virtual void endPage() {}
    virtual void visitLink(const PdfLink&, const PdfCatalog&) {}

    /// From the page's default user space to device space.
    void setDefaultMatrix(const Matrix& matrix) { defaultMatrix_ = matrix; }
    const Matrix& defaultMatrix() const { return defaultMatrix_; }
    Point userToDevice(Point point) const { return defaultMatrix_(point); }
    Point deviceToUser(Point point) const { return defaultMatrix_.inverse().value_or(Matrix())(point); }

    virtual void fillPath(const GrState&, const GrPath&, FillRule) {}
    virtual void strokePath(const GrState&, const GrPath&) {}
    virtual void fillAndStrokePath(const GrState& state, const GrPath& path, FillRule rule) {
        fillPath(state, path, rule);
        strokePath(state, path);
    }
    /// It fills the unit square of user space; a stencil is painted with the fill.
    virtual void paintImage(const GrState&, const GrImage&) {}

    /// The glyphs of one text operator. Text that is painted in another way comes here too, as invisible.
    virtual void drawGlyphs(const GrState&, std::span<const ShownGlyph>, GlyphRun::Paint) {}
    virtual void drawTextString(const GrState&, Point /*start*/, std::string_view /*bytes*/) {}

    /// User space is the glyph's. True when the device has drawn it; else its procedure runs, and the end follows.
    virtual bool beginType3Glyph(const GrState&, std::uint32_t /*code*/) { return false; }
    /// The running glyph is only a shape within this box. A device that paints it apart adjusts the state for that.
    virtual void setType3GlyphBBox(GrState&, const Box&) {}
    /// The state is that of the beginning.
    virtual void endType3Glyph(const GrState&) {}

    /// True when what follows goes into a bitmap of its own, as large as the clip, until that is composited.
    virtual bool openTransparencyGroup(const GrState&, bool /*isolated*/) { return false; }
    virtual void compositeTransparencyGroup(const GrState&) {}
    /// The same for a group that becomes a mask.
    virtual bool openSoftMask(const GrState&, const SoftMaskRule&) { return false; }
    virtual graphics::SoftMask closeSoftMask(const SoftMaskRule&) { return {}; }

    /// From device space to the bitmap that is being painted. A device without one gets tiles and meshes in pieces.
    virtual std::optional<Matrix> toPixels() const { return std::nullopt; }
    /// Box and paint lie in that bitmap; the paint takes the place of the fill's colour.
    virtual void fillPixels(const GrState&, const graphics::PixelBox&, const graphics::SPattern&) {}
    bool handlesTilingPatterns() const { return toPixels().has_value(); }
    /// True when what follows goes into a transparent bitmap, as large as the clip, that has a device space of its own.
    virtual bool openPatternCell(const GrState&, std::int32_t /*texelsAcrossPixel*/) { return false; }
    virtual std::shared_ptr<const graphics::SBitmap> closePatternCell() { return nullptr; }

    virtual bool keepsDrawings() const { return false; }
    /// Draws again what was kept under this name; false when nothing was.
    virtual bool drawKept(const std::string& /*name*/) { return false; }
    /// With true, what follows is also kept, up to the end.
    virtual bool beginKept(const std::string& /*name*/) { return false; }
    virtual void endKept() {}

    /// Devices with the same answer get the same snapshots of a page.
    virtual Snapshots snapshots() const { return Snapshots::none; }
    virtual void beginSnapshot() {}
    /// Tells how often something was painted in it, by which two devices can see whether they got the same.
    virtual void endSnapshot(std::int64_t /*paintings*/) {}
    /// Comes in a snapshot before all that paints. Nothing will change outside of the state's clip, nor of this box of
    /// device space.
    virtual void beforePainting(const GrState&, const Box& /*reach*/) {}
    /// Asked of text that lies on the page itself and in no snapshot. With true, it isn't painted.
    virtual bool leavesOut(const GrState&, std::span<const ShownGlyph>) { return false; }

private:
    Matrix defaultMatrix_;
};

}  // namespace folioport::pdfreader
