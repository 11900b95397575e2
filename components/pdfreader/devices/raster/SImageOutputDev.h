#pragma once

#include "components/pdfreader/content/OutputDev.h"
#include "components/pdfreader/devices/raster/Type3Painter.h"
#include "graphics/raster/glyphs/SFontEngine.h"
#include "interfaces/IKwUncompressedVideoFrame.h"

namespace folioport::pdfreader {

class DrawingContext;

/// How the bitmaps of pages are made.
struct PageBitmapFormat {
    graphics::SColorMode colorMode = graphics::ModeRGB8;
    std::int32_t rowPad = 1;
    bool topDown = true;
    bool reverseVideo = false;  // of the colours of fills and strokes
    bool allowAntialias = true;
    graphics::Rgba paperColor{255, 255, 255};
};

/// Paints pages into bitmaps, with true transparency. Device space is the bitmap.
class SImageOutputDev : public OutputDev {
public:
    /// The context must outlive it, and isn't trimmed meanwhile.
    explicit SImageOutputDev(DrawingContext& context, const PageBitmapFormat& format = {}, std::stop_token stop = {});

    static graphics::PixelBox pixelsOfPage(Point size);
    /// Paints the next page there, which has as many pixels.
    void setFrame(Ref<IKwUncompressedVideoFrame> frame) { frame_ = std::move(frame); }
    /// For the next pages.
    void setBackgroundColor(graphics::Rgba color) { format_.paperColor = color; }
    const graphics::SBitmap& bitmap() const { return layers_.page().bitmap(); }
    std::int32_t bitmapWidth() const { return bitmap().width(); }
    std::int32_t bitmapHeight() const { return bitmap().height(); }
    /// The device keeps one of a single pixel.
    graphics::SBitmap detachBitmap();
    const graphics::PixelBox& getDirtyRect() const { return layers_.page().rasterizer().dirtyRect(); }
    void clearDirtyRect() { rasterizer().resetDirtyRect(); }

    /// These three are for drawing on a finished page. The font is in WinAnsiEncoding and null for any name but those
    /// of the standard fonts; the matrix leads from its em square to user space.
    graphics::SRasterizer& rasterizer() { return layers_.page().rasterizer(); }
    void setFillColorRGB(std::uint8_t red, std::uint8_t green, std::uint8_t blue);
    graphics::SFont* loadFontByName(std::string_view name, const graphics::SFontMatrix& textMatrix);

    bool isYAxisDown() const override { return true; }
    bool approvePageSlice(const PdfPage& page) override;
    void beginPage(int pageNumber, const GrState& state) override;
    void endPage() override;

    void fillPath(const GrState& state, const GrPath& path, FillRule rule) override;
    void strokePath(const GrState& state, const GrPath& path) override;
    void paintImage(const GrState& state, const GrImage& image) override;
    void drawGlyphs(const GrState& state, ShownGlyphs glyphs, GlyphRun::Paint paint) override;

    bool beginType3Glyph(const GrState& state, std::uint32_t code) override { return type3_.begin(state, code); }
    void setType3GlyphBBox(GrState& state, const Box& box) override { type3_.setBox(state, box); }
    void endType3Glyph(const GrState& state) override { type3_.end(state); }

    bool openTransparencyGroup(const GrState& state, bool isolated) override;
    void compositeTransparencyGroup(const GrState& state) override;
    bool openSoftMask(const GrState& state, const SoftMaskRule& rule) override;
    graphics::SoftMask closeSoftMask(const SoftMaskRule& rule) override;

    std::optional<Matrix> toPixels() const override { return layers_.top().toPixels(); }
    void fillPixels(const GrState& state, const graphics::PixelBox& box, const graphics::SPattern& paint) override;
    bool openPatternCell(const GrState& state, std::int32_t texelsAcrossPixel) override;
    std::shared_ptr<const graphics::SBitmap> closePatternCell() override;

protected:
    const std::stop_token& stop() const { return stop_; }

private:
    bool hasGrays() const { return format_.colorMode != graphics::ModeMono1; }
    bool isSmooth() const { return hasGrays() && format_.allowAntialias; }
    void makePage(Point size, double dpi);
    graphics::SBitmap bitmapOfPage(Point size) const;

    DrawingContext& context_;
    PageBitmapFormat format_;
    std::stop_token stop_;
    Ref<IKwUncompressedVideoFrame> frame_;
    bool pageBlends_ = true;               // then what isn't painted must differ from the paper
    std::optional<GrState> initialState_;  // of the page; the rasteriser has it again at the end
    LayerStack layers_;
    Type3Painter type3_;
    graphics::SFontEngine namedFonts_;
};

}  // namespace folioport::pdfreader
