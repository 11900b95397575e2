#pragma once

#include <cstdint>
#include <span>
#include <string>

#include "interfaces/AddParam.h"
#include "platform/object/IUnknown.h"
#include "platform/object/Ref.h"
#include "platform/object/Result.h"

namespace folioport {

/// Takes the description of pages as a sequence of drawing commands: the PDF writer, the painter and the recorder of
/// pages each make their own of it.
///
/// Lengths and positions are millimetres from the page's top-left corner, y growing downwards. Font sizes are points,
/// colours 0x00BBGGRR, alphas 0 (transparent) to 255, angles degrees. Flags are 0 for false.
///
/// State comes before the command that uses it. A page is NewPage, Width and Height, its drawing, and
/// `EndCommand(page)`, which nothing begins: it tells a recorder that the page is complete, others ignore it. A path is
/// `BeginCommand(path)`, path commands, DrawPath, `EndCommand(path)`. A clip begins with `BeginCommand(resetClip)` and
/// `EndCommand(resetClip)`; each of its paths stands inside `BeginCommand(clip)` and `EndCommand(clip)`.
class IKwRenderer : public virtual IUnknown {
public:
    enum Command : std::uint32_t { page = 1, text = 2, path = 4, clip = 32, resetClip = 64 };
    enum Clip : std::int32_t { nonZeroWinding = 0, evenOdd = 1, textClip = 256 };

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
    virtual double PenSize() const = 0;
    virtual HRESULT SetPenSize(double size) = 0;
    virtual std::uint8_t PenDashStyle() const = 0;
    virtual HRESULT SetPenDashStyle(std::uint8_t style) = 0;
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
    virtual double PenMiterLimit() const = 0;
    virtual HRESULT SetPenMiterLimit(double limit) = 0;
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

    virtual HRESULT SetFont(const std::string& xml) = 0;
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

    /// Texts stand in a box; the base line lies `baseLineOffset` below its top.
    virtual HRESULT CommandDrawText(const std::string& text, double x, double y, double width, double height,
                                    double baseLineOffset) = 0;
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

    /// `image` is an IKwUncompressedVideoFrame.
    virtual HRESULT DrawImage(const Ref<IUnknown>& image, double x, double y, double width, double height) = 0;
    virtual HRESULT DrawImageFromFile(const std::string& file, double x, double y, double width, double height) = 0;

    /// Rotation and flips, or a matrix, for the commands that follow.
    virtual HRESULT GetCommandParams(double& angle, double& left, double& top, double& width, double& height,
                                     std::uint32_t& flags) = 0;
    virtual HRESULT SetCommandParams(double angle, double left, double top, double width, double height,
                                     std::uint32_t flags) = 0;
    virtual HRESULT SetTransform(double a, double b, double c, double d, double e, double f) = 0;
    virtual HRESULT GetTransform(double& a, double& b, double& c, double& d, double& e, double& f) = 0;
    virtual HRESULT ResetTransform() = 0;

    virtual std::int32_t ClipMode() const = 0;
    virtual HRESULT SetClipMode(std::int32_t mode) = 0;

    virtual HRESULT SetAddParam(const std::string& name, const AddParam& value) = 0;
    virtual HRESULT GetAddParam(const std::string& name, AddParam& value) = 0;
};

}  // namespace folioport
