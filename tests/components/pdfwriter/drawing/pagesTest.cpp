/*
 * Draws through the page object, saves the document and judges the file by its operators, its text
 * and its colours at single points. The helpers fill, shape and colorAt measure in points from the
 * top left, while the page's own methods take the page's unit, hence the factors of point. Colours
 * have red in the lowest byte, so 0xFF is red and 0xFF0000 blue. What saved tells is that of the
 * latest save().
 */
#include "tests/components/pdfwriter/drawing/DrawingTest.h"

namespace folioport {
namespace {

using graphics::Path;
constexpr SavedPdf::Rgb white{255, 255, 255}, red{255, 0, 0}, blue{0, 0, 255};

TEST_F(DrawingTest, WritesOnlyWhatChanges) {
    page->SetHeight(100 * point);
    // PDF counts from the bottom: on a page of 100, a y of 10 and a height of 30 give 100 - 10 -
    // 30 = 60. The width of 20.004 is written as 20.
    fill({10, 10, 20.004, 30}, 0xFF);
    fill({40, 10, 20, 30}, 0xFF);
    graphics::clipTo(*page, Path::rectangle({0, 0, 50 * point, 50 * point}));
    fill({1, 1, 1, 1}, 0xFF);
    // A clip can only shrink within one graphics state, so dropping it takes Q and a new q. Q
    // drops the colour too, so the next fill has to write its own again.
    graphics::resetClip(*page);
    fill({1, 1, 1, 1}, 0);
    save();
    EXPECT_EQ(saved.stream("pages/1/Contents"),
              "q\n1 0 0 rg\n10 60 20 30 re\nf\n40 60 20 30 re\nf\n0 50 50 50 re\nW n\n1 98 1 1 re\nf\nQ\n"
              "q\n0 g\n1 98 1 1 re\nf\nQ\n");
}

TEST_F(DrawingTest, SharesItsPagesWithTheCalls) {
    EXPECT_EQ(page->Type(), 3);
    EXPECT_OK(SetPageHeight(200));
    EXPECT_NEAR(page->Height(), 200 * point, 1e-9);
    EXPECT_OK(SetRGBFill(0, 0, 1));
    EXPECT_OK(SetCharSpace(50));
    EXPECT_OK(BeginText());
    graphics::clipTo(*page, Path::rectangle({0, 0, 100 * point, 50 * point}));
    fill({0, 0, 200, 10}, 0xFF);
    draw(shape("whole", {10, 40}));
    // This call counts from the bottom, so the bar lies 190 to 200 from the top. Blue at x = 150
    // proves that neither the drawing's red nor its clip at 100 holds for the calls.
    EXPECT_OK(AppendRectangle(0, 0, 200, 10));
    EXPECT_OK(Fill());
    EXPECT_EQ(page->NewPage(), S_OK);
    EXPECT_OK(SetCurrentPage(0));
    // The clip is gone after the change of pages: this bar shows at x = 150, where the first one
    // was cut off at 100.
    fill({0, 100, 200, 10}, 0xFF);
    save();
    EXPECT_EQ(saved.colorAt(50, 5), red);
    EXPECT_EQ(saved.colorAt(150, 5), white);
    EXPECT_EQ(saved.colorAt(150, 195), blue);
    EXPECT_EQ(saved.colorAt(150, 105), red);
    EXPECT_TRUE(saved.text().starts_with("whole\n")) << saved.text();

    fill({0, 0, 1, 1}, 0);
    EXPECT_OK(CreatePDF());
    EXPECT_NE(fill({0, 0, 1, 1}, 0), S_OK);
    EXPECT_OK(DeletePDF());
    EXPECT_EQ(page->NewPage(), result(0x80040625));
}

TEST_F(DrawingTest, TakesPagesOfAnySize) {
    // These are more points than the 14400 units that a side of a PDF page may have, so UserUnit
    // becomes 2.
    page->SetWidth(6000);
    page->SetHeight(20 * point);
    // Without extendStart nothing is painted before 5900, so 5890 stays white; extendEnd carries
    // the blue from 5950 on to 5990.
    page->SetBrushGradient(std::make_shared<Gradient>(
        Gradient{.extendEnd = true, .x0 = 5900, .x1 = 5950, .stops = {{0, 0xFF}, {1, 0xFF0000}}}));
    drawPath(*page, Path::rectangle({0, 0, 6000, 10}), IKwRenderer::fillNonZero);
    page->NewPage();
    page->SetWidth(0.01);
    save();
    EXPECT_EQ(saved.object("pages/1/UserUnit"), "2");
    EXPECT_EQ(saved.colorAt(5890 / point, 10), white);
    EXPECT_EQ(saved.colorAt(5990 / point, 10), blue);
    EXPECT_EQ(saved.object("pages/2/MediaBox/3"), "1");
}

TEST_F(DrawingTest, DrawsTinyUnitsAndShapesThatReachFarAway) {
    constexpr double unit = 1e-6 * point;
    page->SetHeight(100 * point);
    page->SetTransform(unit, 0, 0, unit, 0, 0);
    page->SetBrushGradient(std::make_shared<Gradient>(
        Gradient{.extendStart = true, .extendEnd = true, .x0 = 20e6, .x1 = 21e6, .stops = {{0, 0xFF}, {1, 0xFF0000}}}));
    drawPath(*page, Path::rectangle({-1e20, 10e6, 2e20, 10e6}), IKwRenderer::fillNonZero);
    page->SetPenSize(4e6);
    page->SetPenColor(0xFF);
    Path line;
    // Both ends lie on y = x + 20 points, 1e14 points away. Doubles near 1e20 are 16384 apart, so
    // the offset of 20e6 is kept to about 0.01 point. At x = 50 the line passes through 70; 60 is
    // some 7 points beside it, more than half the pen of 4 points.
    line.moveTo({-1e20, -1e20 + 20e6});
    line.lineTo({1e20, 1e20 + 20e6});
    EXPECT_EQ(drawPath(*page, line, IKwRenderer::stroke), S_OK);
    save();
    EXPECT_EQ(saved.colorAt(10, 15), red);
    EXPECT_EQ(saved.colorAt(590, 15), blue);
    EXPECT_EQ(saved.colorAt(50, 70), red);
    EXPECT_EQ(saved.colorAt(50, 60), white);
}

TEST_F(DrawingTest, LeavesOutOnlyTheElementThatIsBad) {
    constexpr HRESULT outOfRange = result(0x80040657);
    draw(shape("before", {10, 100}));
    Path triangle;
    // If it were cut down to the page instead of being left out, the triangle would cover (10,
    // 10), which has to stay white.
    for (const graphics::Point corner : {graphics::Point{0, 0}, {1e30, 0}, {0, 50}}) triangle.lineTo(corner);
    EXPECT_EQ(drawPath(*page, triangle, IKwRenderer::fillNonZero), outOfRange);
    EXPECT_EQ(fill({0, NAN, 50, 50}, 0xFF), E_INVALIDARG);
    auto far = shape("far", {10, 120});
    far[0].glyphs[2].x = 1e30;
    EXPECT_EQ(page->DrawGlyphs(far[0].view()), outOfRange);
    const auto damaged = std::make_shared<Picture>(Picture{Picture::file, 1, 1, "GIF89a\1\1\1\1"});
    EXPECT_EQ(page->DrawPicture(damaged, 0, 0, 10, 10), errorFileFormat);
    EXPECT_NE(pdf->LastError(), "");
    page->SetPenSize(1e30);
    EXPECT_EQ(drawPath(*page, Path::rectangle({0, 0, 9, 9}), IKwRenderer::stroke), outOfRange);
    page->SetTransform(0, 0, 0, 0, 0, 0);
    draw(shape("flat", {10, 120}));
    page->ResetTransform();
    fill({100, 0, 50, 50}, 0xFF);
    draw(shape("after", {10, 140}));

    page->BeginCommand(IKwRenderer::saved);
    graphics::clipTo(*page, {});
    fill({0, 0, 50, 50}, 0xFF);
    page->BeginCommand(IKwRenderer::path);
    page->PathCommandMoveTo(1, 1);
    // The empty clip and both commands are still open here. The second page must start without
    // them, or its blue fill wouldn't show.
    page->NewPage();
    fill({0, 0, 50, 50}, 0xFF0000);
    save();
    EXPECT_EQ(saved.text(), "before\n\nafter\n\n\f\n\f\n");
    EXPECT_EQ(saved.colorAt(10, 10), white);
    EXPECT_EQ(saved.colorAt(110, 10), red);
    EXPECT_EQ(saved.colorAt(10, 10, 2), blue);
    EXPECT_EQ(countObjects("/Subtype/Image"), 0);
}

TEST_F(DrawingTest, LinksToAnchorsAndAddresses) {
    page->SetHeight(800 * point);
    // A point (x, y) goes to (100 - y, 2x) in points. The link's x from 10 to 40 becomes 20 to 80
    // from the top, so 720 to 780 from the bottom of 800, and its y from 20 to 60 becomes 80 to 40
    // across.
    page->SetTransform(0, 2 * point, -point, 0, 100 * point, 0);
    page->AddLink("#later", 10, 20, 30, 40);
    page->AddLink("#never", 10, 20, 30, 40);
    page->AddLink("http://x/ä", 10, 20, 30, 40);
    page->NewPage();
    page->SetHeight(500 * point);
    page->AddAnchor("later", 10 * point, 100 * point);
    // The first anchor of a name counts: the link leads to 500 - 100 = 400, not to the top left
    // corner.
    page->AddAnchor("later", 0, 0);
    {
        const graphics::CommandGroup annotation(*page, IKwRenderer::annotation);
        page->CommandDrawText(R"(<linker><link><source page="1" x="1" y="1" width="9" height="9"/>
                                 <target url="http://y/"/></link></linker>)",
                              0, 0, 0, 0, 0);
    }
    save();
    EXPECT_EQ(saved.object("pages/1/Annots"), "[R R]");
    EXPECT_EQ(saved.object("pages/1/Annots/1/Rect"), "[40 720 80 780]");
    EXPECT_EQ(saved.object("pages/1/Annots/1/Border"), "[0 0 0]");
    EXPECT_EQ(saved.object("pages/1/Annots/1/Dest/1/MediaBox/4"), "500");
    EXPECT_TRUE(saved.object("pages/1/Annots/1/Dest").starts_with("[R/XYZ 10 400"));
    EXPECT_EQ(saved.object("pages/1/Annots/2/A/URI"), "(http://x/%C3%A4)");
    EXPECT_EQ(saved.object("pages/2/Annots/1/A/URI"), "(http://y/)");
}

}  // namespace
}  // namespace folioport
