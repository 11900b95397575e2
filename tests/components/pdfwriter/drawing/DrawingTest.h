/*
 * Base for tests that draw through IKwRenderer and check the result as a saved PDF. The renderer
 * takes millimetres while the tests think in points, so the helpers convert places and boxes
 * before they draw. The drawing interface and the writer's calls belong to one object, so both end
 * up in the same document.
 */
#pragma once

#include "graphics/drawing/commands.h"
#include "graphics/fonts/shapeText.h"
#include "tests/components/pdfwriter/calls/WriterTest.h"

namespace folioport {

/// The same writer as a taker of drawing commands.
class DrawingTest : public WriterTest {
protected:
    static constexpr double point = graphics::millimetresPerPoint;

    /// The place is in points.
    std::vector<graphics::ShapedRun> shape(const std::string& text, graphics::Point place,
                                           const graphics::ShapingOptions& options = {}) const {
        // Runs are shaped at the page's font size of this moment, so a size must be set before
        // this call.
        auto runs = shapeText(sans, page->FontSize(), text, graphics::Direction::leftToRight, options);
        for (graphics::ShapedRun& run : runs) {
            // Shaping leaves the glyphs placed in millimetres from the origin, so the place is
            // converted and added to each.
            for (Glyph& glyph : run.glyphs) {
                glyph.x += place.x * point;
                glyph.y += place.y * point;
            }
        }
        return runs;
    }
    void draw(const std::vector<graphics::ShapedRun>& runs) {
        for (const auto& run : runs) EXPECT_EQ(page->DrawGlyphs(run.view()), S_OK) << pdf->LastError();
    }
    /// The box is in points.
    HRESULT fill(const graphics::Box& box, std::int32_t color) {
        // The brush keeps this colour after the call.
        page->SetBrushColor1(color);
        return drawPath(*page, graphics::Path::rectangle(graphics::Matrix::scaling(point, point).around(box)),
                        IKwRenderer::fillNonZero);
    }

    static int countOf(std::string_view wanted, std::string_view text) {
        int count = 0;
        // The search goes on one character after each find, so overlapping finds count too: "aa"
        // is in "aaa" twice.
        for (std::size_t at = text.find(wanted); at != text.npos; at = text.find(wanted, at + 1)) ++count;
        return count;
    }
    /// In the whole file.
    int countObjects(std::string_view entry) const { return countOf(entry, saved.mutool("show", "grep")); }

    // The same object as pdf, seen through its other interface.
    Ref<IKwRenderer> page = pdf.as<IKwRenderer>();
    const graphics::Font sans = graphics::findFont("Liberation Sans", false, false);
};

}  // namespace folioport
