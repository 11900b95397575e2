/*
 * Places, shows and measures text on the current page. Text comes in as the caller's string and
 * passes through codesOf, which encodes it with the font of the graphics state, before the page
 * sees it. Spacing, scaling, leading, rise and rendering mode are set on the page and read back
 * through graphicsState(), so their getters also work without a page. Measuring works without one
 * as well, while showing text fails.
 */
#pragma once

#include "components/pdfwriter/calls/WriterCore.h"

namespace folioport::pdfwriter {

/// The calls of IPDFWriter that place, show and measure text.
class TextCalls : public virtual WriterCore {
public:
    HRESULT BeginText() override {
        return call([&] { page().BeginText(); });
    }
    HRESULT EndText() override {
        return call([&] { page().EndText(); });
    }
    HRESULT SetCharSpace(double space) override {
        return call([&] { page().SetCharSpace(space); });
    }
    HRESULT GetCharSpace(double& space) override {
        return call([&] { space = graphicsState().charSpace; });
    }
    HRESULT SetWordSpace(double space) override {
        return call([&] { page().SetWordSpace(space); });
    }
    HRESULT GetWordSpace(double& space) override {
        return call([&] { space = graphicsState().wordSpace; });
    }
    HRESULT SetHorizontalScaling(double percent) override {
        return call([&] { page().SetHorizontalScaling(percent); });
    }
    HRESULT GetHorizontalScaling(double& percent) override {
        return call([&] { percent = graphicsState().horizontalScaling; });
    }
    HRESULT SetTextLeading(double leading) override {
        return call([&] { page().SetTextLeading(leading); });
    }
    HRESULT GetTextLeading(double& leading) override {
        return call([&] { leading = graphicsState().leading; });
    }
    HRESULT SetTextRenderingMode(std::int32_t mode) override {
        return call([&] { page().SetTextRenderingMode(mode); });
    }
    HRESULT GetTextRenderingMode(std::int32_t& mode) override {
        return call([&] { mode = graphicsState().renderingMode; });
    }
    HRESULT SetTextRise(double rise) override {
        return call([&] { page().SetTextRise(rise); });
    }
    HRESULT GetTextRise(double& rise) override {
        return call([&] { rise = graphicsState().rise; });
    }

    HRESULT MoveTextPos(double x, double y) override {
        return call([&] { page().MoveTextPos({x, y}); });
    }
    HRESULT MoveTextPos2(double x, double y) override {
        return call([&] { page().MoveTextPos2({x, y}); });
    }
    HRESULT MoveToNextLine() override {
        return call([&] { page().MoveToNextLine(); });
    }
    // Fails with invalidPage when there is no page, unlike the getters above, which fall back on
    // the initial state. Both variables are written in either case.
    HRESULT GetCurrentTextPosition(double& x, double& y) override {
        return readPoint(&CheckedPage::GetCurrentTextPosition, x, y);
    }
    HRESULT SetTextMatrix(double a, double b, double c, double d, double x, double y) override {
        return call([&] { page().SetTextMatrix({a, b, c, d, x, y}); });
    }
    HRESULT GetTextMatrix(double& a, double& b, double& c, double& d, double& x, double& y) override;

    // The page is looked up before the text is encoded, so without a page the call fails with
    // invalidObject and no font is asked for codes.
    HRESULT ShowText(const std::string& text) override {
        return call([&] { page().ShowText(codesOf(text)); });
    }
    HRESULT ShowTextNextLine(const std::string& text) override {
        return call([&] { page().ShowTextNextLine(codesOf(text)); });
    }
    // Both spacings go to the page together with the text, word space first. As they have the same
    // type, swapping them would compile without a warning.
    HRESULT ShowTextNextLineEx(double wordSpace, double charSpace, const std::string& text) override {
        return call([&] { page().ShowTextNextLineEx(wordSpace, charSpace, codesOf(text)); });
    }
    HRESULT TextOutW(double x, double y, const std::string& text) override;
    HRESULT TextRect(double left, double top, double right, double bottom, const std::string& text,
                     std::int32_t alignment, std::size_t& length) override;
    // Without a page the width is zero and the call succeeds, though it still needs a document.
    HRESULT GetTextWidth(const std::string& text, double& width) override {
        return call([&] { width = hasPage() ? page().GetTextWidth(codesOf(text)) : 0; });
    }
    HRESULT MeasureText(const std::string& text, double width, bool wordWrap, double& realWidth,
                        std::size_t& length) override;

private:
    /// Without a font the text stays as it is, for the page to refuse.
    std::string codesOf(const std::string& text);
};

}  // namespace folioport::pdfwriter
