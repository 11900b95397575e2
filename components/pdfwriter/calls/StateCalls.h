/*
 * Changes the graphics state of the current page and reads it back. Setters go through page() and
 * fail without a page, while most getters go through graphicsState(), which then answers with the
 * values of a new page. Extended graphics states take a second path: one is made and kept in the
 * open document, its settings are changed there, and a separate call hands it to the page. That
 * order is required, since changing or applying a state fails until one has been made.
 */
#pragma once

#include "components/pdfwriter/calls/WriterCore.h"

namespace folioport::pdfwriter {

/// The calls of IPDFWriter on the graphics state.
class StateCalls : public virtual WriterCore {
public:
    HRESULT GSave() override {
        return call([&] { page().GSave(); });
    }
    // A restore without a matching save does nothing and is no failure, since the lowest level
    // must stay. At depth 2 the page restores and one level remains; at depth 1, or without a
    // page, nothing happens. A missing document still fails, because hasPage() asks for it.
    HRESULT GRestore() override {
        return call([&] {
            if (hasPage() && page().GetGStateDepth() > 1) page().GRestore();
        });
    }
    // Zero means that there is no page.
    HRESULT GetGStateDepth(std::int32_t& depth) override {
        return call([&] { depth = hasPage() ? page().GetGStateDepth() : 0; });
    }
    HRESULT GetGMode(std::int32_t& mode) override {
        return call([&] { mode = hasPage() ? static_cast<std::int32_t>(page().GetGMode()) : 0; });
    }
    HRESULT Concat(double a, double b, double c, double d, double x, double y) override {
        return call([&] { page().Concat({a, b, c, d, x, y}); });
    }

    HRESULT SetLineWidth(double width) override {
        return call([&] { page().SetLineWidth(width); });
    }
    // Like the other getters that use graphicsState(), this also finishes open drawing when there
    // is a page, because the state is reached through page(). Reading is therefore not free of
    // effects on the page.
    HRESULT GetLineWidth(double& width) override {
        return call([&] { width = graphicsState().lineWidth; });
    }
    HRESULT SetLineCap(std::int32_t cap) override {
        return call([&] { page().SetLineCap(cap); });
    }
    HRESULT GetLineCap(std::int32_t& cap) override {
        return call([&] { cap = graphicsState().lineCap; });
    }
    HRESULT SetLineJoin(std::int32_t join) override {
        return call([&] { page().SetLineJoin(join); });
    }
    HRESULT GetLineJoin(std::int32_t& join) override {
        return call([&] { join = graphicsState().lineJoin; });
    }
    HRESULT SetMiterLimit(double limit) override {
        return call([&] { page().SetMiterLimit(limit); });
    }
    HRESULT GetMiterLimit(double& limit) override {
        return call([&] { limit = graphicsState().miterLimit; });
    }
    HRESULT SetDash(std::span<const double> pattern, double phase) override {
        return call([&] { page().SetDash(pattern, phase); });
    }
    // An empty pattern is a solid line, for which a phase has no meaning, so zero is reported
    // whatever phase the state holds.
    HRESULT GetDash(std::vector<double>& pattern, double& phase) override {
        return call([&] {
            pattern = graphicsState().dash;
            phase = pattern.empty() ? 0 : graphicsState().dashPhase;
        });
    }
    HRESULT SetFlat(double flatness) override {
        return call([&] { page().SetFlat(flatness); });
    }
    HRESULT GetFlat(double& flatness) override {
        return call([&] { flatness = graphicsState().flatness; });
    }

    HRESULT SetGrayStroke(double gray) override {
        return call([&] { page().SetGrayStroke(gray); });
    }
    // The member pointer chooses between the stroke and the fill color, so a single readColor
    // serves all six color getters. The pointers must be listed in the order of the components in
    // that color space.
    HRESULT GetGrayStroke(double& gray) override { return readColor(&CPdfGState::stroke, ColorSpace::gray, {&gray}); }
    HRESULT SetGrayFill(double gray) override {
        return call([&] { page().SetGrayFill(gray); });
    }
    HRESULT GetGrayFill(double& gray) override { return readColor(&CPdfGState::fill, ColorSpace::gray, {&gray}); }
    HRESULT SetRGBStroke(double red, double green, double blue) override {
        return call([&] { page().SetRGBStroke(red, green, blue); });
    }
    HRESULT GetRGBStroke(double& red, double& green, double& blue) override {
        return readColor(&CPdfGState::stroke, ColorSpace::rgb, {&red, &green, &blue});
    }
    HRESULT SetRGBFill(double red, double green, double blue) override {
        return call([&] { page().SetRGBFill(red, green, blue); });
    }
    HRESULT GetRGBFill(double& red, double& green, double& blue) override {
        return readColor(&CPdfGState::fill, ColorSpace::rgb, {&red, &green, &blue});
    }
    HRESULT SetCMYKStroke(double cyan, double magenta, double yellow, double black) override {
        return call([&] { page().SetCMYKStroke(cyan, magenta, yellow, black); });
    }
    HRESULT GetCMYKStroke(double& cyan, double& magenta, double& yellow, double& black) override {
        return readColor(&CPdfGState::stroke, ColorSpace::cmyk, {&cyan, &magenta, &yellow, &black});
    }
    HRESULT SetCMYKFill(double cyan, double magenta, double yellow, double black) override {
        return call([&] { page().SetCMYKFill(cyan, magenta, yellow, black); });
    }
    HRESULT GetCMYKFill(double& cyan, double& magenta, double& yellow, double& black) override {
        return readColor(&CPdfGState::fill, ColorSpace::cmyk, {&cyan, &magenta, &yellow, &black});
    }
    // Without a page, spaceOf replaces the space of the initial state by a number of its own, so
    // the result does not have to be a ColorSpace value.
    HRESULT GetStrokingColorSpace(std::int32_t& space) override {
        return call([&] { space = spaceOf(graphicsState().stroke); });
    }
    HRESULT GetFillingColorSpace(std::int32_t& space) override {
        return call([&] { space = spaceOf(graphicsState().fill); });
    }

    // Replaces the state made before. The old one is destroyed first, so if making the new one
    // throws, none is current afterwards.
    HRESULT NewExtGraphicsState() override {
        return call([&] { open().extGState.emplace(document().objects()); });
    }
    // Changes whichever state was made last, be it by NewExtGraphicsState or by
    // SetExtGraphicsState2, which leaves its state current too.
    HRESULT ExtGraphicsStateSetAlphaStroke(double alpha) override {
        return call([&] { extGState().SetAlphaStroke(alpha); });
    }
    HRESULT ExtGraphicsStateSetAlphaFill(double alpha) override {
        return call([&] { extGState().SetAlphaFill(alpha); });
    }
    HRESULT ExtGraphicsStateSetBlendMode(std::int32_t mode) override {
        return call([&] { extGState().SetBlendMode(mode); });
    }
    HRESULT ExtGraphicsStateSetStrokeAdjustment(bool adjust) override {
        return call([&] { extGState().SetStrokeAdjustment(adjust); });
    }
    // The page is looked up before the state, so without a page the failure is invalidObject even
    // when no state was made either. With a page and no state it is noCurrentExtGState.
    HRESULT SetExtGraphicsState() override {
        return call([&] { page().SetExtGraphicsState(extGState(CPdfError::noCurrentExtGState)); });
    }
    HRESULT SetExtGraphicsState2(const std::string& xml) override;

private:
    HRESULT readColor(DeviceColor CPdfGState::*color, ColorSpace space, std::initializer_list<double*> components);
    std::int32_t spaceOf(const DeviceColor& color);
    // The default failure serves the calls that change a state; the call that applies one passes
    // its own. The reference holds only until the next state is made, as that one takes the same
    // place.
    CPdfExtGState& extGState(CPdfError otherwise = CPdfError::invalidObject) {
        require(open().extGState.has_value(), otherwise);
        return *open().extGState;
    }
};

}  // namespace folioport::pdfwriter
