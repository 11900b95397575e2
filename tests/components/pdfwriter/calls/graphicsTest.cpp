/*
 * Calls the drawing operators and checks them in two ways: by the exact text of the page's
 * content, and by the colour of single points when mutool draws the page. Reading the content
 * saves the document first, after which drawing can go on. The writer tracks whether a path is
 * open, and much of what is refused here is refused because of that.
 */
#include <cmath>

#include "platform/files/files.h"
#include "tests/components/pdfwriter/calls/WriterTest.h"

namespace folioport {
namespace {

using Rgb = SavedPdf::Rgb;
constexpr Rgb black{0, 0, 0};
constexpr Rgb white{255, 255, 255};

class Graphics : public WriterTest {
protected:
    // A small square page lets the tests name points by plain numbers from 0 to 99.
    Graphics() {
        EXPECT_OK(SetPageWidth(100));
        EXPECT_OK(SetPageHeight(100));
    }

    std::string content() {
        save();
        return saved.stream("pages/1/Contents");
    }
    /// As the operators count: from the lower left corner.
    Rgb colorAt(int x, int y) { return saved.colorAt(x, 99 - y); }
};

TEST_F(Graphics, theStateIsWrittenKeptAndRestored) {
    using W = IPDFWriter;
    EXPECT_OK(GSave());
    // Small numbers keep more decimals than others: 0.001234567891 becomes 0.001234568, but
    // 0.999999 becomes 1 and -0.000001 becomes 0 without a sign.
    EXPECT_OK(Concat(0.001234567891, 0, 0, 2, 0.999999, -0.000001));
    EXPECT_OK(SetLineWidth(12.3456789));
    EXPECT_OK(SetLineCap(1));
    EXPECT_OK(SetLineJoin(2));
    EXPECT_OK(SetMiterLimit(4));
    // Dashes that are all zero would never draw, so they are written as an empty array, a solid
    // line.
    EXPECT_OK(SetDash(std::array{0.0, 0.0}, 0));
    EXPECT_OK(SetDash(std::array{3.0, 0.0}, 1));
    EXPECT_OK(SetFlat(100));
    // The getters answer the numbers as given, not as rounded for the file. The depth is 2 after
    // one GSave(), as it starts at 1.
    EXPECT_EQ(std::tuple(get(&W::GetLineWidth), get(&W::GetLineCap), get(&W::GetLineJoin), get(&W::GetMiterLimit),
                         get(&W::GetFlat), get(&W::GetGStateDepth)),
              std::tuple(12.3456789, 1, 2, 4, 100, 2));
    EXPECT_EQ(get(&W::GetDash), std::tuple(std::vector{3.0, 0.0}, 1));

    EXPECT_OK(SetGrayStroke(0.25));
    EXPECT_OK(SetGrayFill(0.75));
    EXPECT_EQ(std::pair(get(&W::GetGrayStroke), get(&W::GetGrayFill)), std::pair(0.25, 0.75));
    EXPECT_OK(SetRGBStroke(0, 0.5, 1));
    EXPECT_OK(SetRGBFill(1, 0.5, 0));
    EXPECT_EQ(get(&W::GetRGBStroke), std::tuple(0, 0.5, 1));
    EXPECT_OK(SetCMYKStroke(1, 0, 0, 0.5));
    // Setting a stroke colour leaves the fill colour and its space alone.
    EXPECT_EQ(get(&W::GetRGBFill), std::tuple(1, 0.5, 0));
    EXPECT_EQ(get(&W::GetCMYKFill), std::tuple(0, 0, 0, 0));
    EXPECT_EQ(get(&W::GetCMYKStroke), std::tuple(1, 0, 0, 0.5));
    EXPECT_EQ(std::pair(get(&W::GetStrokingColorSpace), get(&W::GetFillingColorSpace)), std::pair(2, 1));
    EXPECT_OK(SetCMYKFill(0, 1, 0, 0));

    EXPECT_OK(GRestore());
    // There is no GSave() left for this one. It succeeds, but the content below has only one Q.
    EXPECT_OK(GRestore());
    EXPECT_EQ(std::pair(get(&W::GetLineCap), get(&W::GetFillingColorSpace)), std::pair(0, 0));
    EXPECT_EQ(content(),
              "q\n0.001234568 0 0 2 1 0 cm\n12.34568 w\n1 J\n2 j\n4 M\n[] 0 d\n[3 0 ] 1 d\n100 i\n"
              "0.25 G\n0.75 g\n0 0.5 1 RG\n1 0.5 0 rg\n1 0 0 0.5 K\n0 1 0 0 k\nQ\n");
}

TEST_F(Graphics, refusedOperatorsWriteNothing) {
    EXPECT_REFUSED(SetLineWidth(-1), 0x56);
    // 0x56 stands for a value outside the operator's range and 0x57 for a number that is too large
    // or not finite.
    EXPECT_REFUSED(SetLineWidth(1e30), 0x57);
    EXPECT_REFUSED(SetLineCap(3), 0x56);
    EXPECT_REFUSED(SetLineJoin(-1), 0x56);
    EXPECT_REFUSED(SetMiterLimit(0.5), 0x56);
    EXPECT_REFUSED(SetFlat(NAN), 0x56);
    EXPECT_REFUSED(SetDash(std::array{1.0, -1.0}, 0), 0x56);
    EXPECT_REFUSED(SetDash(std::array{100.5}, 0), 0x56);
    EXPECT_REFUSED(SetDash({}, 1), 0x56);
    EXPECT_REFUSED(SetRGBFill(0, 0, 1.5), 0x56);
    EXPECT_REFUSED(Concat(1, 0, 0, 1, 0, INFINITY), 0x57);
    EXPECT_REFUSED(MoveTo(1, NAN), 0x57);
    // The circle would reach x = 3e9.
    EXPECT_REFUSED(AppendCircle(2e9, 0, 1e9), 0x57);
    EXPECT_REFUSED(AppendArc(0, 0, 10, 90, 90), 0x56);
    // AppendArc refuses a full turn, which AppendEllipseArc accepts further down.
    EXPECT_REFUSED(AppendArc(0, 0, 10, 0, 360), 0x56);
    EXPECT_REFUSED(AppendEllipseArc(0, 0, 1, 1, NAN, 90, false), 0x57);
    EXPECT_REFUSED(Fill(), 0x51);
    EXPECT_REFUSED(Clip(), 0x51);
    EXPECT_EQ(content(), "");

    // 27 calls take the depth from 1 to 28, and one more is refused.
    for (int depth = 1; depth < 28; ++depth) EXPECT_OK(GSave());
    EXPECT_REFUSED(GSave(), 0x14);
    EXPECT_OK(MoveTo(0, 0));
    // While a path is open, not even the graphics state can be changed or restored.
    EXPECT_REFUSED(SetLineWidth(2), 0x51);
    EXPECT_REFUSED(GRestore(), 0x51);
}

TEST_F(Graphics, pathsAreBuiltAndPainted) {
    using W = IPDFWriter;
    EXPECT_OK(MoveTo(1, 2));
    EXPECT_OK(LineTo(3, 4));
    EXPECT_OK(CurveTo(1, 2, 3, 4, 5, 6));
    // The operator v uses the current point as first control point, and y below uses the end point
    // as the second.
    EXPECT_OK(CurveTo2(1, 2, 3, 4));
    EXPECT_OK(CurveTo3(4, 3, 9, 8));
    EXPECT_EQ(get(&W::GetCurrentPosition), std::tuple(9, 8));
    EXPECT_OK(ClosePath());
    // Closing goes back to where the path began, but the path stays open for clipping or painting.
    EXPECT_EQ(get(&W::GetCurrentPosition), std::tuple(1, 2));
    EXPECT_EQ(get(&W::GetGMode), 2);
    EXPECT_OK(EoClip());
    EXPECT_OK(EndPath());
    EXPECT_EQ(get(&W::GetCurrentPosition), std::tuple(0, 0));
    std::string expected = "1 2 m\n3 4 l\n1 2 3 4 5 6 c\n1 2 3 4 v\n4 3 9 8 y\nh\nW*\nn\n";

    // Each of these ends the path, so the next rectangle begins a new one.
    for (const auto& [paint, name] : {std::pair{&W::Stroke, "S"},
                                      {&W::ClosePathStroke, "s"},
                                      {&W::Fill, "f"},
                                      {&W::EoFill, "f*"},
                                      {&W::FillStroke, "B"},
                                      {&W::EoFillStroke, "B*"},
                                      {&W::ClosePathFillStroke, "b"},
                                      {&W::ClosePathEoFillStroke, "b*"}}) {
        EXPECT_OK(AppendRectangle(1, 2, 3, 4));
        EXPECT_EQ((pdf.get()->*paint)(), S_OK);
        expected += std::string("1 2 3 4 re\n") + name + "\n";
    }
    EXPECT_EQ(content(), expected);
}

TEST_F(Graphics, whatIsOpenIsClosedInTheFileAndCanGoOn) {
    EXPECT_OK(GSave());
    EXPECT_OK(GSave());
    EXPECT_OK(AppendRectangle(0, 0, 50, 50));
    EXPECT_OK(Clip());
    // The end of the path and both Q come from saving, not from a call.
    EXPECT_EQ(content(), "q\nq\n0 0 50 50 re\nW\nn\nQ\nQ\n");

    EXPECT_OK(MoveTo(0, 0));
    EXPECT_OK(AddNewPage());
    EXPECT_OK(SetCurrentPage(0));
    EXPECT_OK(AppendRectangle(0, 0, 100, 100));
    EXPECT_OK(Fill());
    save();
    // Coming back to a page that was left adds a second stream to its content.
    EXPECT_EQ(saved.object("pages/1/Contents"), "[R R]");
    EXPECT_EQ(colorAt(25, 25), black);
    // The fill covers the whole page, but the clip of 50 by 50 from before the save still holds.
    EXPECT_EQ(colorAt(75, 75), white);
}

TEST_F(Graphics, roundShapesLieWhereTheyAreAsked) {
    EXPECT_OK(AppendCircle(20, 80, 10));
    // A circle begins and ends at its leftmost point.
    EXPECT_EQ(get(&IPDFWriter::GetCurrentPosition), std::tuple(10, 80));
    EXPECT_OK(AppendEllipse(70, 80, 20, 5));
    // AppendArc has 0 degrees on the vertical axis, whereas AppendEllipseArc has it on the right.
    EXPECT_OK(AppendArc(20, 50, 10, -360, -180));  // the right half
    EXPECT_OK(Fill());
    EXPECT_OK(AppendEllipseArc(70, 50, 20, 10, 0, 360, false));
    EXPECT_OK(Fill());
    // The arc is joined to this point by a line, which makes a wedge; the fill closes the other
    // side.
    EXPECT_OK(MoveTo(20, 20));
    EXPECT_OK(AppendEllipseArc(20, 20, 18, 10, 45, -45, true));  // a wedge to the right
    EXPECT_OK(MoveTo(70, 20));
    EXPECT_OK(AppendEllipseArc(70, 20, 18, 10, 45, -45, false));  // all but that wedge
    const auto [x, y] = get(&IPDFWriter::GetCurrentPosition);
    // The angle is the true direction from the centre, so at -45 degrees both distances are equal,
    // about 8.74. Scaling a circle's point would give 12.73 and 7.07.
    EXPECT_NEAR(x - 70, 20 - y, 1e-9);
    EXPECT_OK(Fill());
    // Without a width the ellipse is a vertical line from y = 30 down to 10.
    EXPECT_OK(AppendEllipseArc(95, 20, 0, 10, 90, 270, false));
    EXPECT_OK(Stroke());
    save();
    for (const auto& [x, y] :
         {std::pair{25, 85}, {87, 80}, {27, 50}, {52, 50}, {87, 50}, {70, 42}, {35, 20}, {55, 20}}) {
        EXPECT_EQ(colorAt(x, y), black) << x << ' ' << y;
    }
    for (const auto& [x, y] : {std::pair{28, 88}, {70, 87}, {15, 50}, {86, 58}, {20, 27}, {85, 20}}) {
        EXPECT_EQ(colorAt(x, y), white) << x << ' ' << y;
    }
    // The line is one point wide around x = 95 and covers half of two pixels, so it is grey rather
    // than black.
    EXPECT_NE(colorAt(95, 12), white);
}

TEST_F(Graphics, extGStatesChangeUntilTheyAreUsedAndEqualOnesAreShared) {
    EXPECT_REFUSED(ExtGraphicsStateSetAlphaFill(0.5), 0x33);
    EXPECT_OK(NewExtGraphicsState());
    EXPECT_OK(ExtGraphicsStateSetAlphaStroke(0.25));
    EXPECT_OK(ExtGraphicsStateSetAlphaFill(1));
    EXPECT_OK(ExtGraphicsStateSetBlendMode(1));
    EXPECT_OK(ExtGraphicsStateSetStrokeAdjustment(true));
    EXPECT_REFUSED(ExtGraphicsStateSetBlendMode(12), 0x80);
    EXPECT_REFUSED(ExtGraphicsStateSetAlphaFill(1.5), 0x80);
    EXPECT_OK(SetExtGraphicsState());
    // Once used, a state is fixed, as the content already refers to it.
    EXPECT_REFUSED(ExtGraphicsStateSetAlphaFill(0.5), 0x82);

    EXPECT_OK(SetExtGraphicsState2(R"(<ExtGState><AlphaFill value="0.5"/></ExtGState>)"));
    // Values out of range and elements without a value are skipped, and " 5e-1,9" reads as 0.5.
    // What remains equals the state before, so E2 is used again.
    EXPECT_OK(SetExtGraphicsState2(R"(<?xml version="1.0"?><ExtGState><AlphaStroke value="-1"/><BlendMode value="12"/>
                                      <AlphaFill value=" 5e-1,9"/><StrokeAdjustment/></ExtGState>)"));
    // Neither another root element nor text that is no XML is an error, but both write nothing.
    EXPECT_OK(SetExtGraphicsState2(R"(<Other><AlphaFill value="0.1"/></Other>)"));
    EXPECT_OK(SetExtGraphicsState2("no XML"));
    EXPECT_EQ(content(), "/E1 gs\n/E2 gs\n/E2 gs\n");
    EXPECT_EQ(saved.object("pages/1/Resources/ExtGState/E1"), "<</Type/ExtGState/CA .25/ca 1/BM/Multiply/SA true>>");
    EXPECT_EQ(saved.object("pages/1/Resources/ExtGState/E2"), "<</Type/ExtGState/ca .5>>");
    // Transparency came with PDF 1.4, so its use raises the version.
    EXPECT_TRUE(readFile(saved.path()).starts_with("%PDF-1.4\n"));
}

}  // namespace
}  // namespace folioport
