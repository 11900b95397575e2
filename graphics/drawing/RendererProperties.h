/*
 * Keeps the drawing state that elements are painted with, and answers for it. Setters write
 * straight into one DrawingState and draw nothing; RendererBase and its hooks read that state when
 * an element comes, so a change counts from the next element on. Saved groups copy and restore the
 * state as a whole. The parameters of the last transform command are kept beside it.
 */
#pragma once

#include "graphics/drawing/DrawingState.h"

namespace folioport::graphics {

/// The half of RendererBase that only stores and answers: pen, brush, font, shadow, text edge and transform.
class RendererProperties : public virtual IKwRenderer {
public:
    // Reads a description into the same record that the setters below change field by field, so
    // the two can be mixed, and the later call counts.
    HRESULT SetPen(const std::string& xml) override;
    // Changes the lengths alone; the dash style is a field of its own and stays as it is.
    HRESULT PenDashPattern(std::span<const double> pattern) override;
    std::int32_t PenColor() const override { return state_.pen.color; }
    // Like the other plain setters it stores the value unchecked and answers S_OK. What must hold
    // for drawing is tested when an element begins.
    HRESULT SetPenColor(std::int32_t color) override { return set(state_.pen.color, color); }
    std::int32_t PenAlpha() const override { return state_.pen.alpha; }
    HRESULT SetPenAlpha(std::int32_t alpha) override { return set(state_.pen.alpha, alpha); }
    double PenSize() const override { return state_.pen.size; }
    HRESULT SetPenSize(double size) override { return set(state_.pen.size, size); }
    std::uint8_t PenDashStyle() const override { return state_.pen.dashStyle; }
    HRESULT SetPenDashStyle(std::uint8_t style) override { return set(state_.pen.dashStyle, style); }
    std::uint8_t PenLineStartCap() const override { return state_.pen.startCap; }
    HRESULT SetPenLineStartCap(std::uint8_t cap) override { return set(state_.pen.startCap, cap); }
    std::uint8_t PenLineEndCap() const override { return state_.pen.endCap; }
    HRESULT SetPenLineEndCap(std::uint8_t cap) override { return set(state_.pen.endCap, cap); }
    std::uint8_t PenLineJoin() const override { return state_.pen.join; }
    HRESULT SetPenLineJoin(std::uint8_t join) override { return set(state_.pen.join, join); }
    double PenDashOffset() const override { return state_.pen.dashOffset; }
    HRESULT SetPenDashOffset(double offset) override { return set(state_.pen.dashOffset, offset); }
    std::int32_t PenAlign() const override { return state_.pen.align; }
    HRESULT SetPenAlign(std::int32_t align) override { return set(state_.pen.align, align); }
    double PenMiterLimit() const override { return state_.pen.miterLimit; }
    HRESULT SetPenMiterLimit(double limit) override { return set(state_.pen.miterLimit, limit); }

    HRESULT SetBrush(const std::string& xml) override;
    // The rectangle is stored even when it isn't enabled, and the brush type isn't touched.
    HRESULT BrushRect(std::int32_t enabled, double left, double top, double width, double height) override;
    // Unlike the plain setters this one can refuse its value. On success it also makes the
    // gradient the brush type, so no call of SetBrushType has to follow.
    HRESULT SetBrushGradient(std::shared_ptr<const Gradient> gradient) override;
    std::int32_t BrushType() const override { return state_.brush.type; }
    // The type chooses among the stored colours, texture and gradient. Changing it drops none of
    // them, so going back to a former type finds its values again.
    HRESULT SetBrushType(std::int32_t type) override { return set(state_.brush.type, type); }
    std::int32_t BrushColor1() const override { return state_.brush.color1; }
    HRESULT SetBrushColor1(std::int32_t color) override { return set(state_.brush.color1, color); }
    std::int32_t BrushAlpha1() const override { return state_.brush.alpha1; }
    HRESULT SetBrushAlpha1(std::int32_t alpha) override { return set(state_.brush.alpha1, alpha); }
    std::int32_t BrushColor2() const override { return state_.brush.color2; }
    HRESULT SetBrushColor2(std::int32_t color) override { return set(state_.brush.color2, color); }
    std::int32_t BrushAlpha2() const override { return state_.brush.alpha2; }
    HRESULT SetBrushAlpha2(std::int32_t alpha) override { return set(state_.brush.alpha2, alpha); }
    // Answers a copy, which stays valid while a texture that is a metafile changes the brush.
    std::string BrushTexturePath() const override { return state_.brush.texturePath; }
    // Only the name is stored here. The file is read when a path is filled with the texture, so a
    // wrong name isn't noticed before then.
    HRESULT SetBrushTexturePath(const std::string& path) override { return set(state_.brush.texturePath, path); }
    std::int32_t BrushTextureMode() const override { return state_.brush.textureMode; }
    HRESULT SetBrushTextureMode(std::int32_t mode) override { return set(state_.brush.textureMode, mode); }
    std::int32_t BrushTextureAlpha() const override { return state_.brush.textureAlpha; }
    HRESULT SetBrushTextureAlpha(std::int32_t alpha) override { return set(state_.brush.textureAlpha, alpha); }
    double BrushLinearAngle() const override { return state_.brush.linearAngle; }
    HRESULT SetBrushLinearAngle(double angle) override { return set(state_.brush.linearAngle, angle); }

    HRESULT SetFont(const std::string& xml) override;
    std::string FontName() const override { return state_.font.name; }
    HRESULT SetFontName(const std::string& name) override { return set(state_.font.name, name); }
    std::string FontPath() const override { return state_.font.path; }
    HRESULT SetFontPath(const std::string& path) override { return set(state_.font.path, path); }
    double FontSize() const override { return state_.font.size; }
    // Any number is taken. DrawGlyphs refuses a size that isn't finite, and draws nothing for one
    // of zero or less, except that inside a clip group the outlines are gathered without either
    // test.
    HRESULT SetFontSize(double size) override { return set(state_.font.size, size); }
    std::int32_t FontStyle() const override { return state_.font.style; }
    // Keeps the low byte: 0x102 is stored as 2, and FontStyle then answers 2.
    HRESULT SetFontStyle(std::int32_t style) override { return set(state_.font.style, style & 0xFF); }
    std::int32_t FontStringGID() const override { return state_.font.stringGid; }
    HRESULT SetFontStringGID(std::int32_t glyphNumbers) override { return set(state_.font.stringGid, glyphNumbers); }
    double FontCharSpace() const override { return state_.font.characterSpace; }
    HRESULT SetFontCharSpace(double space) override { return set(state_.font.characterSpace, space); }

    // The shadow matters for the texts of the CommandDrawText family, which pass it on as they are
    // drawn. Text that clips goes without it, and so do runs given to DrawGlyphs directly.
    HRESULT SetShadow(const std::string& xml) override;
    double ShadowDistanceX() const override { return state_.shadow.distanceX; }
    HRESULT SetShadowDistanceX(double distance) override { return set(state_.shadow.distanceX, distance); }
    double ShadowDistanceY() const override { return state_.shadow.distanceY; }
    HRESULT SetShadowDistanceY(double distance) override { return set(state_.shadow.distanceY, distance); }
    double ShadowBlurSize() const override { return state_.shadow.blurSize; }
    HRESULT SetShadowBlurSize(double size) override { return set(state_.shadow.blurSize, size); }
    std::int32_t ShadowColor() const override { return state_.shadow.color; }
    HRESULT SetShadowColor(std::int32_t color) override { return set(state_.shadow.color, color); }
    std::int32_t ShadowAlpha() const override { return state_.shadow.alpha; }
    HRESULT SetShadowAlpha(std::int32_t alpha) override { return set(state_.shadow.alpha, alpha); }
    std::int32_t ShadowVisible() const override { return state_.shadow.visible; }
    HRESULT SetShadowVisible(std::int32_t visible) override { return set(state_.shadow.visible, visible); }

    // RendererBase stores and restores the edge but doesn't act on it; a hook can read it from
    // state().
    HRESULT SetEdgeText(const std::string& xml) override;
    std::int32_t EdgeVisible() const override { return state_.edge.visible; }
    HRESULT SetEdgeVisible(std::int32_t visible) override { return set(state_.edge.visible, visible); }
    std::int32_t EdgeColor() const override { return state_.edge.color; }
    HRESULT SetEdgeColor(std::int32_t color) override { return set(state_.edge.color, color); }
    std::int32_t EdgeAlpha() const override { return state_.edge.alpha; }
    HRESULT SetEdgeAlpha(std::int32_t alpha) override { return set(state_.edge.alpha, alpha); }
    double EdgeDist() const override { return state_.edge.distance; }
    HRESULT SetEdgeDist(double distance) override { return set(state_.edge.distance, distance); }

    // Answers what was last set, not something worked out from the matrix. After SetTransform the
    // angle and box are thus still the older ones, and the flags are 16.
    HRESULT GetCommandParams(double& angle, double& left, double& top, double& width, double& height,
                             std::uint32_t& flags) override;
    // Replaces the transform instead of adding to it, unless the flags are exactly 16: then the
    // matrix stays.
    HRESULT SetCommandParams(double angle, double left, double top, double width, double height,
                             std::uint32_t flags) override;
    HRESULT SetTransform(double a, double b, double c, double d, double e, double f) override;
    HRESULT GetTransform(double& a, double& b, double& c, double& d, double& e, double& f) override;
    // Goes through SetTransform so that the flags change along with the matrix; writing the
    // identity straight into the state would leave parameters that claim an older turn.
    HRESULT ResetTransform() override { return SetTransform(1, 0, 0, 1, 0, 0); }

protected:
    // Read-only for derived classes: a hook that needs another state has to go through the
    // commands.
    const DrawingState& state() const { return state_; }

private:
    // RendererBase writes the state directly where no command fits: to reset it, to swap it at
    // saved groups, to set the clip, and to change brush or transform for a fill.
    friend class RendererBase;

    // Not part of DrawingState, so the end of a saved group brings back the matrix but not these;
    // they stay as last set.
    struct CommandParams {
        double angle = 0;
        Box box;
        std::uint32_t flags = 0;
    };

    // The types of field and value are deduced apart, so that the assignment may convert, as from
    // a 32-bit argument to a narrower field. The code lets a setter be a single expression.
    template <class Field, class Value>
    static HRESULT set(Field& field, const Value& value) {
        field = value;
        return S_OK;
    }

    // The one current state. Elements read it at the time they are drawn, so the order of setters
    // and elements matters.
    DrawingState state_;
    CommandParams commandParams_;
};

}  // namespace folioport::graphics
