/*
 * Stands in for a renderer where a test needs one but not its output. Every method ignores its
 * arguments and returns at once: commands report success, and getters give zero or an empty
 * string. The class has no fields, so a value that was set can't be read back, and no order of
 * calls is required or checked. A test that wants to watch some calls can derive from it and
 * override just those.
 */
#pragma once

#include "interfaces/IKwRenderer.h"

namespace folioport {

/// Takes every drawing command and does nothing with it.
class BlankRenderer : public virtual IKwRenderer {
public:
    // Nothing is kept, so this share of the gradient ends with the call.
    HRESULT SetBrushGradient(std::shared_ptr<const Gradient>) override { return S_OK; }
    HRESULT DrawGlyphs(const GlyphRun&) override { return S_OK; }
    // The picture is neither decoded nor measured, so its size and position can have any value.
    HRESULT DrawPicture(std::shared_ptr<const Picture>, double, double, double, double) override { return S_OK; }
    HRESULT AddLink(const std::string&, double, double, double, double) override { return S_OK; }
    HRESULT AddAnchor(const std::string&, double, double) override { return S_OK; }
    std::int32_t Type() const override { return {}; }
    // Pages are not counted; a test that needs their number has to override this. The {} is a zero
    // HRESULT, the same as S_OK.
    HRESULT NewPage() override { return {}; }
    // Stays 0 even after SetHeight(100), and Width does the same, so layout code can't take the
    // size of its page from here.
    double Height() const override { return {}; }
    HRESULT SetHeight(double) override { return {}; }
    double Width() const override { return {}; }
    HRESULT SetWidth(double) override { return {}; }
    // Zero as well: a caller that divides by the resolution gets infinity or NaN, so a test in
    // which scale matters needs its own value here.
    double DpiX() const override { return {}; }
    double DpiY() const override { return {}; }
    HRESULT SetPen(const std::string&) override { return {}; }
    // Code that saves the pen colour and later restores it reads 0 and writes 0 back, which does
    // no harm because neither call has an effect.
    std::int32_t PenColor() const override { return {}; }
    HRESULT SetPenColor(std::int32_t) override { return {}; }
    std::int32_t PenAlpha() const override { return {}; }
    HRESULT SetPenAlpha(std::int32_t) override { return {}; }
    double PenSize() const override { return {}; }
    HRESULT SetPenSize(double) override { return {}; }
    std::uint8_t PenDashStyle() const override { return {}; }
    HRESULT SetPenDashStyle(std::uint8_t) override { return {}; }
    std::uint8_t PenLineStartCap() const override { return {}; }
    HRESULT SetPenLineStartCap(std::uint8_t) override { return {}; }
    std::uint8_t PenLineEndCap() const override { return {}; }
    HRESULT SetPenLineEndCap(std::uint8_t) override { return {}; }
    std::uint8_t PenLineJoin() const override { return {}; }
    HRESULT SetPenLineJoin(std::uint8_t) override { return {}; }
    double PenDashOffset() const override { return {}; }
    HRESULT SetPenDashOffset(double) override { return {}; }
    std::int32_t PenAlign() const override { return {}; }
    HRESULT SetPenAlign(std::int32_t) override { return {}; }
    double PenMiterLimit() const override { return {}; }
    HRESULT SetPenMiterLimit(double) override { return {}; }
    // The span is a view of the caller's numbers. It isn't kept, so they need to live no longer
    // than the call.
    HRESULT PenDashPattern(std::span<const double>) override { return {}; }
    HRESULT SetBrush(const std::string&) override { return {}; }
    // Brush settings behave like those of the pen: type, colours, alphas and angle read as 0
    // whatever was set.
    std::int32_t BrushType() const override { return {}; }
    HRESULT SetBrushType(std::int32_t) override { return {}; }
    std::int32_t BrushColor1() const override { return {}; }
    HRESULT SetBrushColor1(std::int32_t) override { return {}; }
    std::int32_t BrushAlpha1() const override { return {}; }
    HRESULT SetBrushAlpha1(std::int32_t) override { return {}; }
    std::int32_t BrushColor2() const override { return {}; }
    HRESULT SetBrushColor2(std::int32_t) override { return {}; }
    std::int32_t BrushAlpha2() const override { return {}; }
    HRESULT SetBrushAlpha2(std::int32_t) override { return {}; }
    // Returns an empty string by value, also after a path was set; the path is not looked at or
    // opened.
    std::string BrushTexturePath() const override { return {}; }
    HRESULT SetBrushTexturePath(const std::string&) override { return {}; }
    std::int32_t BrushTextureMode() const override { return {}; }
    HRESULT SetBrushTextureMode(std::int32_t) override { return {}; }
    std::int32_t BrushTextureAlpha() const override { return {}; }
    HRESULT SetBrushTextureAlpha(std::int32_t) override { return {}; }
    double BrushLinearAngle() const override { return {}; }
    HRESULT SetBrushLinearAngle(double) override { return {}; }
    HRESULT BrushRect(std::int32_t, double, double, double, double) override { return {}; }
    HRESULT SetFont(const std::string&) override { return {}; }
    // Empty even after SetFontName, so a caller that compares it with the wanted name, to avoid
    // setting a font twice, will set it each time.
    std::string FontName() const override { return {}; }
    HRESULT SetFontName(const std::string&) override { return {}; }
    std::string FontPath() const override { return {}; }
    HRESULT SetFontPath(const std::string&) override { return {}; }
    // A caller that scales by this size multiplies by 0, even right after SetFontSize(12).
    double FontSize() const override { return {}; }
    HRESULT SetFontSize(double) override { return {}; }
    std::int32_t FontStyle() const override { return {}; }
    HRESULT SetFontStyle(std::int32_t) override { return {}; }
    std::int32_t FontStringGID() const override { return {}; }
    HRESULT SetFontStringGID(std::int32_t) override { return {}; }
    double FontCharSpace() const override { return {}; }
    HRESULT SetFontCharSpace(double) override { return {}; }
    HRESULT SetShadow(const std::string&) override { return {}; }
    double ShadowDistanceX() const override { return {}; }
    HRESULT SetShadowDistanceX(double) override { return {}; }
    double ShadowDistanceY() const override { return {}; }
    HRESULT SetShadowDistanceY(double) override { return {}; }
    double ShadowBlurSize() const override { return {}; }
    HRESULT SetShadowBlurSize(double) override { return {}; }
    std::int32_t ShadowColor() const override { return {}; }
    HRESULT SetShadowColor(std::int32_t) override { return {}; }
    std::int32_t ShadowAlpha() const override { return {}; }
    HRESULT SetShadowAlpha(std::int32_t) override { return {}; }
    // Reads as 0 also after SetShadowVisible(1), so code that asks before it draws a shadow will
    // find it off.
    std::int32_t ShadowVisible() const override { return {}; }
    HRESULT SetShadowVisible(std::int32_t) override { return {}; }
    HRESULT SetEdgeText(const std::string&) override { return {}; }
    // The same as for the shadow: the edge reads as off, whatever SetEdgeVisible was given.
    std::int32_t EdgeVisible() const override { return {}; }
    HRESULT SetEdgeVisible(std::int32_t) override { return {}; }
    std::int32_t EdgeColor() const override { return {}; }
    HRESULT SetEdgeColor(std::int32_t) override { return {}; }
    std::int32_t EdgeAlpha() const override { return {}; }
    HRESULT SetEdgeAlpha(std::int32_t) override { return {}; }
    double EdgeDist() const override { return {}; }
    HRESULT SetEdgeDist(double) override { return {}; }
    // The text is dropped without looking for a font, so text that no font could show succeeds
    // too.
    HRESULT CommandDrawText(const std::string&, double, double, double, double, double) override { return {}; }
    HRESULT CommandDrawTextEx(const std::string&, const std::string&, const std::string&, double, double, double,
                              double, double, std::uint32_t) override {
        return {};
    }
    // Begin and End are not matched against each other; a command left open goes unnoticed here.
    HRESULT BeginCommand(std::uint32_t) override { return {}; }
    HRESULT EndCommand(std::uint32_t) override { return {}; }
    // No points are collected. A line without a start, or a close without a path, therefore
    // succeeds like a proper one.
    HRESULT PathCommandMoveTo(double, double) override { return {}; }
    HRESULT PathCommandLineTo(double, double) override { return {}; }
    HRESULT PathCommandLinesTo(std::span<const double>) override { return {}; }
    HRESULT PathCommandCurveTo(double, double, double, double, double, double) override { return {}; }
    HRESULT PathCommandCurvesTo(std::span<const double>) override { return {}; }
    HRESULT PathCommandArcTo(double, double, double, double, double, double) override { return {}; }
    HRESULT PathCommandClose() override { return {}; }
    HRESULT PathCommandEnd() override { return {}; }
    HRESULT DrawPath(std::int32_t) override { return {}; }
    HRESULT PathCommandStart() override { return {}; }
    // Success is reported but the two references are not written, so the caller's variables keep
    // what they held. They need a value before the call: an x of 5 is still 5 afterwards.
    HRESULT PathCommandGetCurrentPoint(double&, double&) override { return {}; }
    HRESULT PathCommandText(const std::string&, double, double, double, double, double) override { return {}; }
    HRESULT PathCommandTextEx(const std::string&, const std::string&, const std::string&, double, double, double,
                              double, double, std::uint32_t) override {
        return {};
    }
    // The reference is passed on by const reference and not copied, so the image's count doesn't
    // change.
    HRESULT DrawImage(const Ref<IUnknown>&, double, double, double, double) override { return {}; }
    // The file isn't opened, so a path that leads nowhere gives success as well.
    HRESULT DrawImageFromFile(const std::string&, double, double, double, double) override { return {}; }
    // As with the current point, all six arguments are left as they were, including after
    // SetCommandParams.
    HRESULT GetCommandParams(double&, double&, double&, double&, double&, std::uint32_t&) override { return {}; }
    HRESULT SetCommandParams(double, double, double, double, double, std::uint32_t) override { return {}; }
    HRESULT SetTransform(double, double, double, double, double, double) override { return {}; }
    // Gives neither the matrix set before nor the identity: the six variables stay untouched. A
    // caller that saves the transform this way has to start them with values of its own.
    HRESULT GetTransform(double&, double&, double&, double&, double&, double&) override { return {}; }
    HRESULT ResetTransform() override { return {}; }
    std::int32_t ClipMode() const override { return {}; }
    HRESULT SetClipMode(std::int32_t) override { return {}; }
    HRESULT SetAddParam(const std::string&, const AddParam&) override { return {}; }
    // The parameter object isn't filled in, even for a name that SetAddParam was just given.
    HRESULT GetAddParam(const std::string&, AddParam&) override { return {}; }
};

}  // namespace folioport
