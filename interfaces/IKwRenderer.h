#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <string>

#include "interfaces/IKwAddParams.h"
#include "interfaces/drawing/GlyphRun.h"
#include "interfaces/drawing/Gradient.h"
#include "interfaces/drawing/Picture.h"
#include "platform/object/IUnknown.h"
#include "platform/object/Ref.h"
#include "platform/object/Result.h"

namespace folioport {

inline constexpr HRESULT errorNoFrame = result(0x80040630);
inline constexpr HRESULT errorDrawPathType = result(0x8004068A);
inline constexpr HRESULT errorCommandNotOpen = result(0x8004068D);

/// Takes the description of pages as a sequence of drawing commands. Givers (layout, PDF reader, XPS, metafiles,
/// watermarks) call nothing else; takers (recorder, painter, PDF writer, DOCX renderer) derive from RendererBase.
///
/// Lengths and positions are millimetres from the page's top-left corner, y growing downwards. Font sizes and dashes
/// are points, colours 0x00BBGGRR, alphas 0 (transparent) to 255, angles degrees, clockwise. Flags are 0 for false.
/// State comes before the command that uses it. A refused command costs only its own element.
///
/// A page: who asks for it calls the taker's NewPage (a giver does so only on the recorder); the giver sets Width and
/// Height and draws on white paper. `EndCommand(page)`, which nothing begins, completes the page of a recorder and of
/// the DOCX renderer, which takes nothing more for it. No other taker heeds it: watermarks come after it.
///
/// A path is `BeginCommand(path)`, path commands, DrawPath, `EndCommand(path)`.
///
/// A clip is a path without DrawPath inside `BeginCommand(clip)` and `EndCommand(clip)`. Clips intersect and keep the
/// transform of their making; an empty path hides all. Text in such a group clips with its outlines, and groups of text
/// that follow each other directly are one clip, their union. The group `resetClip` ends all clips.
///
/// The end of a group `saved` brings back pen, brush, font, transform and clip. Inside it, `resetClip` goes back to the
/// clip at its beginning. It nests.
///
/// There are no blend modes, soft masks or opacity of groups: a giver multiplies alphas, or paints that area and sends
/// a picture. A giver that must make pixels takes the painter's DpiX(), and 200 dpi for other takers. No add-param
/// carries drawing.
class IKwRenderer : public virtual IKwAddParams {
public:
    enum Taker : std::int32_t { recorder = 1, painter = 2, pdfWriter = 3, docxRenderer = 4 };
    enum Command : std::uint32_t {
        page = 1,
        text = 2,
        path = 4,
        annotation = 8,  // its texts describe annotations
        clip = 32,
        resetClip = 64,
        strokedText = 256,  // its texts are stroked, its paths aren't painted
        saved = 512
    };
    enum Clip : std::int32_t { nonZeroWinding = 0, evenOdd = 1, textClip = 256 };
    /// For DrawPath: the stroke, one of the fills, or their sum.
    enum PathPaint : std::int32_t { stroke = 1, fillNonZero = 0x100, fillEvenOdd = 0x200 };
    enum Cap : std::uint8_t { flatCap = 0, squareCap = 1, roundCap = 2 };
    enum Join : std::uint8_t { miterJoin = 0, bevelJoin = 1, roundJoin = 2 };
    enum DashStyle : std::uint8_t { solidLine = 0, dashed, dotted, dashDot, dashDotDot, customDashes };
    /// All other types of brushes are solid too.
    enum Brush : std::int32_t { solidBrush = 1000, gradientBrush = 2000, textureBrush = 3008 };
    /// The bits of FontStyle; any of bits 2 to 6 underlines.
    enum Style : std::int32_t { boldStyle = 1, italicStyle = 2, underlineStyle = 4, strikeoutStyle = 0x80 };
    /// `printedFrame` comes on top of one of the others.
    enum LinkFrame : std::int32_t { noFrame = 0, wholeFrame = 1, lineBelow = 2, printedFrame = 4 };

    /// One of Taker.
    virtual std::int32_t Type() const = 0;

    /// Begins a page with the initial drawing state.
    virtual HRESULT NewPage() = 0;
    virtual double Height() const = 0;
    virtual HRESULT SetHeight(double height) = 0;
    virtual double Width() const = 0;
    virtual HRESULT SetWidth(double width) = 0;
    virtual double DpiX() const = 0;
    virtual double DpiY() const = 0;

    /// The methods that take `xml` replace a whole record from its description.
    virtual HRESULT SetPen(const std::string& xml) = 0;
    virtual std::int32_t PenColor() const = 0;
    virtual HRESULT SetPenColor(std::int32_t color) = 0;
    virtual std::int32_t PenAlpha() const = 0;
    virtual HRESULT SetPenAlpha(std::int32_t alpha) = 0;
    /// 0 is the thinnest line.
    virtual double PenSize() const = 0;
    virtual HRESULT SetPenSize(double size) = 0;
    virtual std::uint8_t PenDashStyle() const = 0;
    virtual HRESULT SetPenDashStyle(std::uint8_t style) = 0;
    /// The start cap serves both ends.
    virtual std::uint8_t PenLineStartCap() const = 0;
    virtual HRESULT SetPenLineStartCap(std::uint8_t cap) = 0;
    virtual std::uint8_t PenLineEndCap() const = 0;
    virtual HRESULT SetPenLineEndCap(std::uint8_t cap) = 0;
    virtual std::uint8_t PenLineJoin() const = 0;
    virtual HRESULT SetPenLineJoin(std::uint8_t join) = 0;
    virtual double PenDashOffset() const = 0;
    virtual HRESULT SetPenDashOffset(double offset) = 0;
    virtual std::int32_t PenAlign() const = 0;
    virtual HRESULT SetPenAlign(std::int32_t align) = 0;
    /// A limit below 1 means 10.
    virtual double PenMiterLimit() const = 0;
    virtual HRESULT SetPenMiterLimit(double limit) = 0;
    /// The lengths of `customDashes`.
    virtual HRESULT PenDashPattern(std::span<const double> pattern) = 0;

    virtual HRESULT SetBrush(const std::string& xml) = 0;
    virtual std::int32_t BrushType() const = 0;
    virtual HRESULT SetBrushType(std::int32_t type) = 0;
    virtual std::int32_t BrushColor1() const = 0;
    virtual HRESULT SetBrushColor1(std::int32_t color) = 0;
    virtual std::int32_t BrushAlpha1() const = 0;
    virtual HRESULT SetBrushAlpha1(std::int32_t alpha) = 0;
    virtual std::int32_t BrushColor2() const = 0;
    virtual HRESULT SetBrushColor2(std::int32_t color) = 0;
    virtual std::int32_t BrushAlpha2() const = 0;
    virtual HRESULT SetBrushAlpha2(std::int32_t alpha) = 0;
    virtual std::string BrushTexturePath() const = 0;
    virtual HRESULT SetBrushTexturePath(const std::string& path) = 0;
    virtual std::int32_t BrushTextureMode() const = 0;
    virtual HRESULT SetBrushTextureMode(std::int32_t mode) = 0;
    virtual std::int32_t BrushTextureAlpha() const = 0;
    virtual HRESULT SetBrushTextureAlpha(std::int32_t alpha) = 0;
    virtual double BrushLinearAngle() const = 0;
    virtual HRESULT SetBrushLinearAngle(double angle) = 0;
    virtual HRESULT BrushRect(std::int32_t enabled, double left, double top, double width, double height) = 0;
    /// Also sets the type `gradientBrush`. BrushAlpha1 is the opacity of the whole.
    virtual HRESULT SetBrushGradient(std::shared_ptr<const Gradient> gradient) = 0;

    virtual HRESULT SetFont(const std::string& xml) = 0;
    /// For a run, name and style say what the document asked for; only the DOCX renderer reads them.
    virtual std::string FontName() const = 0;
    virtual HRESULT SetFontName(const std::string& name) = 0;
    virtual std::string FontPath() const = 0;
    virtual HRESULT SetFontPath(const std::string& path) = 0;
    virtual double FontSize() const = 0;
    virtual HRESULT SetFontSize(double size) = 0;
    virtual std::int32_t FontStyle() const = 0;
    virtual HRESULT SetFontStyle(std::int32_t style) = 0;
    /// Whether texts are glyph numbers.
    virtual std::int32_t FontStringGID() const = 0;
    virtual HRESULT SetFontStringGID(std::int32_t glyphNumbers) = 0;
    virtual double FontCharSpace() const = 0;
    virtual HRESULT SetFontCharSpace(double space) = 0;

    virtual HRESULT SetShadow(const std::string& xml) = 0;
    virtual double ShadowDistanceX() const = 0;
    virtual HRESULT SetShadowDistanceX(double distance) = 0;
    virtual double ShadowDistanceY() const = 0;
    virtual HRESULT SetShadowDistanceY(double distance) = 0;
    virtual double ShadowBlurSize() const = 0;
    virtual HRESULT SetShadowBlurSize(double size) = 0;
    virtual std::int32_t ShadowColor() const = 0;
    virtual HRESULT SetShadowColor(std::int32_t color) = 0;
    virtual std::int32_t ShadowAlpha() const = 0;
    virtual HRESULT SetShadowAlpha(std::int32_t alpha) = 0;
    virtual std::int32_t ShadowVisible() const = 0;
    virtual HRESULT SetShadowVisible(std::int32_t visible) = 0;

    virtual HRESULT SetEdgeText(const std::string& xml) = 0;
    virtual std::int32_t EdgeVisible() const = 0;
    virtual HRESULT SetEdgeVisible(std::int32_t visible) = 0;
    virtual std::int32_t EdgeColor() const = 0;
    virtual HRESULT SetEdgeColor(std::int32_t color) = 0;
    virtual std::int32_t EdgeAlpha() const = 0;
    virtual HRESULT SetEdgeAlpha(std::int32_t alpha) = 0;
    virtual double EdgeDist() const = 0;
    virtual HRESULT SetEdgeDist(double distance) = 0;

    /// The way of our own givers' text. E_INVALIDARG when a glyph's characters lie outside the run's text.
    virtual HRESULT DrawGlyphs(const GlyphRun& run) = 0;
    /// Texts stand in a box; the base line lies `baseLineOffset` below its top. A text is fitted to the box's width
    /// when its font is missing and has no stand-in of the same widths. Only this one spaces characters.
    virtual HRESULT CommandDrawText(const std::string& text, double x, double y, double width, double height,
                                    double baseLineOffset) = 0;
    /// Only this one underlines and strikes out. With a FontPath, the characters of `gidText` are glyph numbers in that
    /// file, and `sourceCodeText` is a "PDF-Text" element; in both, 65534 stands for 0.
    virtual HRESULT CommandDrawTextEx(const std::string& unicodeText, const std::string& gidText,
                                      const std::string& sourceCodeText, double x, double y, double width,
                                      double height, double baseLineOffset, std::uint32_t flags) = 0;

    /// Commands nest; each `type` is one of Command.
    virtual HRESULT BeginCommand(std::uint32_t type) = 0;
    virtual HRESULT EndCommand(std::uint32_t type) = 0;

    virtual HRESULT PathCommandMoveTo(double x, double y) = 0;
    virtual HRESULT PathCommandLineTo(double x, double y) = 0;
    /// x and y of each point in turn.
    virtual HRESULT PathCommandLinesTo(std::span<const double> points) = 0;
    virtual HRESULT PathCommandCurveTo(double x1, double y1, double x2, double y2, double x3, double y3) = 0;
    virtual HRESULT PathCommandCurvesTo(std::span<const double> points) = 0;
    virtual HRESULT PathCommandArcTo(double x, double y, double width, double height, double startAngle,
                                     double sweepAngle) = 0;
    virtual HRESULT PathCommandClose() = 0;
    virtual HRESULT PathCommandEnd() = 0;
    virtual HRESULT DrawPath(std::int32_t type) = 0;
    virtual HRESULT PathCommandStart() = 0;
    virtual HRESULT PathCommandGetCurrentPoint(double& x, double& y) = 0;
    virtual HRESULT PathCommandText(const std::string& text, double x, double y, double width, double height,
                                    double baseLineOffset) = 0;
    virtual HRESULT PathCommandTextEx(const std::string& unicodeText, const std::string& gidText,
                                      const std::string& sourceCodeText, double x, double y, double width,
                                      double height, double baseLineOffset, std::uint32_t flags) = 0;

    /// The picture fills its box; BrushAlpha1 is the opacity of the whole. To crop, clip; to tile, repeat. E_INVALIDARG
    /// when it has too few bytes.
    virtual HRESULT DrawPicture(std::shared_ptr<const Picture> picture, double x, double y, double width,
                                double height) = 0;
    /// `image` is an IKwUncompressedVideoFrame.
    virtual HRESULT DrawImage(const Ref<IUnknown>& image, double x, double y, double width, double height) = 0;
    /// A picture file, or a metafile that is played into the box; S_FALSE when it is neither.
    virtual HRESULT DrawImageFromFile(const std::string& file, double x, double y, double width, double height) = 0;

    /// `target` is a URL, or "#" and the name of an anchor on any page. A link whose anchor never comes is dropped. The
    /// frame is drawn with the pen, but belongs to the link, not to the page: only a `printedFrame` is printed.
    virtual HRESULT AddLink(const std::string& target, double x, double y, double width, double height,
                            LinkFrame frame = noFrame) = 0;
    virtual HRESULT AddAnchor(const std::string& name, double x, double y) = 0;

    /// Another way to give the transform: a rotation about the box's centre, then flips (1 horizontal, 2 vertical).
    virtual HRESULT GetCommandParams(double& angle, double& left, double& top, double& width, double& height,
                                     std::uint32_t& flags) = 0;
    virtual HRESULT SetCommandParams(double angle, double left, double top, double width, double height,
                                     std::uint32_t flags) = 0;
    /// Replaces the matrix: x' = a x + c y + e, y' = b x + d y + f. It governs all that follows: paths, pen size,
    /// dashes, glyphs, pictures, gradients, links.
    virtual HRESULT SetTransform(double a, double b, double c, double d, double e, double f) = 0;
    virtual HRESULT GetTransform(double& a, double& b, double& c, double& d, double& e, double& f) = 0;
    virtual HRESULT ResetTransform() = 0;

    virtual std::int32_t ClipMode() const = 0;
    virtual HRESULT SetClipMode(std::int32_t mode) = 0;
};

}  // namespace folioport
