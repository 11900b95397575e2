#pragma once

#include <optional>

#include "components/pdfwriter/document/CPdfDocument.h"
#include "components/pdfwriter/drawing/PaintWriter.h"
#include "components/pdfwriter/drawing/TextWriter.h"
#include "graphics/drawing/RendererBase.h"

namespace folioport::pdfwriter {

/// From millimetres below a page's upper left corner to the points of its content.
graphics::Matrix contentMatrixOf(const CPdfPage& page);

/// Writes paths, runs and pictures into the content of one page, between one "q" and the "Q" of finish(). Nothing else
/// may write there in the meantime. An element that fails throws, and leaves the content sound.
class PageDrawing {
public:
    PageDrawing(CPdfDocument& document, CPdfPage& page);

    void drawPath(const graphics::Path& whole, graphics::Painting painting, const graphics::DrawingState& state);
    void drawRun(const GlyphRun& run, const graphics::DrawingState& state);
    void drawPicture(const std::shared_ptr<const Picture>& picture, const graphics::Box& box,
                     const graphics::DrawingState& state, const std::stop_token& stop, const graphics::Workload& work);
    /// The form lies in the page's own space and brings its clips.
    void drawForm(Reference form);
    void finish();

private:
    /// A pen with what it paints.
    struct Stroke {
        const graphics::CPen& pen;
        Paint paint;
    };

    void begin();
    /// Sets the clip, and the matrix for the functions below.
    void placeBy(const graphics::DrawingState& state);
    void leaveClipsInside(const std::shared_ptr<const graphics::Clip>& staying);
    void addClipsUpTo(const std::shared_ptr<const graphics::Clip>& last);
    void addClip(const graphics::Clip& clip);
    std::optional<graphics::Path> partNearPage(const graphics::Path& path, const graphics::Matrix& transform) const;
    Paint paintOf(const graphics::CBrush& brush);
    void use(const Stroke& stroke);

    void fill(const graphics::Path& path, graphics::FillRule rule, const Paint& paint);
    void stroke(const graphics::Path& path, const Stroke& stroke);
    void strokeDistorted(const graphics::Path& path);
    void writeFigures(const graphics::Path& path, const graphics::CPen* pen, std::string_view operatorName);

    void drawAsText(const GlyphRun& run, std::span<const CodedGlyph> codes, const graphics::DrawingState& state);
    void drawOutlines(const GlyphRun& run, const graphics::DrawingState& state);

    CPdfDocument& document_;
    CPdfPage& page_;
    ContentStream& content_;
    const graphics::Matrix pageToContent_;
    const graphics::Box surroundings_;  // of the page, in millimetres
    graphics::Matrix toContent_;        // of the element that is being drawn

    std::shared_ptr<const graphics::Clip> outerClip_;  // a second "q" follows it, if there is one
    // What the content has set.
    std::shared_ptr<const graphics::Clip> clip_;
    std::optional<PaintWriter> paints_;
    std::optional<TextWriter> text_;
};

}  // namespace folioport::pdfwriter
