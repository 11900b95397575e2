/*
 * Sends commands to a NotingRenderer and compares the elements that come out of RendererBase with
 * values worked out by hand. The tests cover paths, clips, saved state, XML descriptors, texts,
 * textures, gradients and video frames. Each test has a fresh renderer, and the pen, brush or clip
 * in force is mostly read from the state of the element drawn last.
 */
#include <functional>

#include <gtest/gtest.h>

#include "graphics/drawing/commands.h"
#include "graphics/fonts/shapeText.h"
#include "graphics/pictures/encodePicture.h"
#include "interfaces/IKwUncompressedVideoFrame.h"
#include "platform/files/BufferedFileWriter.h"
#include "platform/files/TemporaryFolder.h"
#include "platform/object/create.h"
#include "tests/graphics/drawing/NotingRenderer.h"

namespace folioport::graphics {
namespace {

using Element = NotingRenderer::Element;

// drawn refers to the list inside r, so r must be declared first, and clearing drawn clears the
// renderer's own list.
class RendererBaseTest : public testing::Test {
protected:
    /// The clip under which the next element is drawn.
    std::shared_ptr<const Clip> clipNow() {
        // An anchor's element carries the state, and with it the clip. It stays in drawn, so tests
        // that count elements must allow for it.
        r.AddAnchor("", 0, 0);
        return drawn.back().state.clip;
    }
    void clipText(const std::string& text, double x) {
        const CommandGroup group(r, IKwRenderer::clip);
        r.SetClipMode(IKwRenderer::textClip);
        r.PathCommandEnd();
        r.PathCommandText(text, x, 0, 0, 0, 10);
    }
    std::string file(const std::string& name, const std::string& bytes) {
        writeFile(folder.path() / name, bytes);
        return folder.path() / name;
    }

    NotingRenderer r;
    std::vector<Element>& drawn = r.elements;
    const Path square = Path::rectangle({0, 0, 10, 10});
    TemporaryFolder folder{""};
};

TEST_F(RendererBaseTest, MakesFiguresOfPathCommands) {
    const double corner[] = {0, 0, 10, 0, 10, 10};
    // Five points: a start, three for one curve, and (9, 9), which is left over and must be
    // dropped.
    const double curve[] = {1, 1, 2, 2, 3, 3, 4, 4, 9, 9};
    // After the close the current point is (5, 5) again. LineTo starts a new figure from there,
    // while LinesTo starts one at its own first point.
    const auto closedLine = [&] { r.PathCommandMoveTo(5, 5), r.PathCommandLineTo(6, 6), r.PathCommandClose(); };
    // Arcs take a box, a start angle and a sweep in degrees, positive towards growing y. The box
    // 0, 0, 20, 20 has its centre at (10, 10), so 0 to 90 leads from (20, 10) to (10, 20). In the
    // box -20, -10, 40, 20 the ray x = y meets the ellipse where x²/400 + x²/100 = 1, at 8.94.
    const std::pair<std::function<void()>, const char*> cases[] = {
        {[&] { r.PathCommandMoveTo(1, 1), r.PathCommandMoveTo(0, 0), r.PathCommandLinesTo(corner); },
         "M0 0 L10 0 L10 10"},
        {[&] { closedLine(), r.PathCommandLinesTo(corner); }, "M5 5 L6 6 Z M0 0 L10 0 L10 10"},
        {[&] { closedLine(), r.PathCommandLineTo(7, 0); }, "M5 5 L6 6 Z M5 5 L7 0"},
        {[&] { r.PathCommandLineTo(1, 2), r.PathCommandLineTo(3, 4); }, "M1 2 L3 4"},
        {[&] { r.PathCommandCurvesTo(curve); }, "M1 1 C2 2 3 3 4 4"},
        {[&] { closedLine(), r.PathCommandArcTo(0, 0, 20, 20, 0, 90); }, "M5 5 L6 6 Z M20 10 C20 15.52 15.52 20 10 20"},
        {[&] { r.PathCommandMoveTo(10, 10), r.PathCommandArcTo(0, 0, 20, 20, 0, -90); },
         "M10 10 L20 10 C20 4.48 15.52 0 10 0"},
        {[&] { r.PathCommandArcTo(-20, -10, 40, 20, 45, 0); }, "M8.94 8.94"},  // on the ray, not at the circle's 45°
        {[&] { r.PathCommandArcTo(-1, -1, 2, 2, 0, -360); },
         "M1 0 C1 -0.55 0.55 -1 0 -1 C-0.55 -1 -1 -0.55 -1 0 C-1 0.55 -0.55 1 0 1 C0.55 1 1 0.55 1 0 Z"},
    };
    for (const auto& [commands, expected] : cases) {
        const CommandGroup group(r, IKwRenderer::path);
        commands();
        ASSERT_EQ(r.DrawPath(0), S_OK);
        EXPECT_EQ(textOf(drawn.back().outline), expected);
        EXPECT_TRUE(drawn.back().painting.stroke && !drawn.back().painting.fill);
    }
}

TEST_F(RendererBaseTest, ARefusedCommandCostsOnlyItsElement) {
    const auto nan = std::nan("");
    // Covers the characters 1 and 2, but "ab" ends after character 1.
    const Glyph outside{.textStart = 1, .textLength = 2};
    EXPECT_EQ(drawPath(r, Path::rectangle({0, 0, nan, 1}), IKwRenderer::fillNonZero), E_INVALIDARG);
    EXPECT_EQ(clipTo(r, Path::rectangle({0, 0, nan, 1})), E_INVALIDARG);
    EXPECT_EQ(r.DrawGlyphs({nullptr, "ab", {&outside, 1}, GlyphRun::invisible}), E_INVALIDARG);
    // A row of 9 pixels at one bit each takes 2 bytes, so two rows need 4.
    EXPECT_EQ(r.DrawPicture(std::make_shared<Picture>(Picture{Picture::bilevel, 9, 2, "abc"}), 0, 0, 1, 1),
              E_INVALIDARG);
    EXPECT_EQ(r.LastError(), "a picture has too few bytes");
    EXPECT_EQ(r.DrawImage({}, 0, 0, 1, 1), errorNoFrame);
    EXPECT_EQ(r.DrawImageFromFile(file("a.png", "no picture"), 0, 0, 1, 1), S_FALSE);
    EXPECT_EQ(r.SetWidth(nan), E_INVALIDARG);
    EXPECT_EQ(r.EndCommand(IKwRenderer::clip), errorCommandNotOpen);
    EXPECT_TRUE(drawn.empty());

    // An unknown type is reported, yet the path is stroked. That it has no clip shows that the
    // refused clipTo left nothing behind.
    EXPECT_EQ(drawPath(r, square, 0x300), errorDrawPathType);
    ASSERT_EQ(drawn.size(), 1u);
    EXPECT_TRUE(drawn[0].painting.stroke && !drawn[0].state.clip);
}

TEST_F(RendererBaseTest, ClipsKeepTheirTransformAndAreTheSameNodesWhenSentAgain) {
    const auto send = [&] {
        resetClip(r);
        // Maps x to 2x + 1 and y to 2y, so the square becomes 1, 0, 20, 20. The later reset of the
        // transform must not move it.
        r.SetTransform(2, 0, 0, 2, 1, 0);
        clipTo(r, square);
        r.ResetTransform();
        clipTo(r, square, FillRule::evenOdd);
        return clipNow();
    };
    const auto clip = send();
    EXPECT_EQ(clip->rule, FillRule::evenOdd);
    EXPECT_EQ(clip->parent->path.asRectangle(), (Box{1, 0, 20, 20}));
    resetClip(r);
    clipTo(r, {});
    EXPECT_TRUE(clipNow()->path.isEmpty() && !clipNow()->parent);
    // Compares pointers, so an equal chain of new nodes would not do.
    EXPECT_EQ(send(), clip);
}

TEST_F(RendererBaseTest, ASavedGroupBringsAllBackAndANewPageForgetsIt) {
    clipTo(r, square);
    const auto first = clipNow();
    {
        const CommandGroup saved(r, IKwRenderer::saved);
        r.SetPenColor(5), r.SetFontName("Other"), r.SetTransform(2, 0, 0, 2, 0, 0);
        clipTo(r, square);
        // Inside a saved group a reset goes back to the clip the group began with, not to none.
        resetClip(r);
        EXPECT_EQ(clipNow(), first);
        clipTo(r, square);
        EXPECT_EQ(clipNow()->parent, first);
    }
    EXPECT_EQ(clipNow(), first);
    EXPECT_TRUE(r.PenColor() == 0 && r.FontName() == "Arial" && transformOf(r) == Matrix{});

    // NewPage drops the open group, so the EndCommand below finds none, and the state starts again
    // from its defaults.
    r.BeginCommand(IKwRenderer::saved), r.SetTransform(2, 0, 0, 2, 0, 0), r.SetShadowVisible(1);
    r.NewPage();
    EXPECT_EQ(r.EndCommand(IKwRenderer::saved), errorCommandNotOpen);
    EXPECT_TRUE(!clipNow() && transformOf(r) == Matrix{} && !r.ShadowVisible() && r.FontSize() == 12);
}

TEST_F(RendererBaseTest, TextsThatFollowEachOtherAreOneClip) {
    clipText("H", 0);
    clipText("H", 50);
    // One H is far narrower than 50, so the width shows that both outlines lie in a single node.
    const auto both = clipNow();
    EXPECT_FALSE(both->parent);
    EXPECT_GT(both->path.bounds().width, 50);
    clipText(" ", 0);
    EXPECT_TRUE(clipNow()->parent == both && clipNow()->path.isEmpty());
}

TEST_F(RendererBaseTest, CommandParamsTurnAboutTheBoxAndThenFlip) {
    // The box has its centre at (20, 20). The corner (30, 10) turns to (30, 30), and the flip
    // about x = 20 brings it to (10, 30). Flipping first would end at (30, 10).
    r.SetCommandParams(90, 10, 10, 20, 20, 1);
    const Point image = transformOf(r)({30, 10});  // the top right corner goes down, then to the left
    EXPECT_NEAR(image.x, 10, 1e-9);
    EXPECT_NEAR(image.y, 30, 1e-9);
    r.SetCommandParams(0, 10, 10, 20, 20, 0);
    EXPECT_EQ(transformOf(r), Matrix{});
}

TEST_F(RendererBaseTest, ReadsDescriptors) {
    r.SetPenMiterLimit(4);
    // Blanks before a number and a unit behind it are skipped, and a value may stand in an
    // attribute or an element. Of the style 261 = 256 + 5 the pen keeps 5. The missing alpha
    // becomes 0, while the miter limit set before stays.
    r.SetPen(R"(<?xml version="1.0"?><!-- x --><p size=" 2.5mm" style="261" dash-pattern-count="1"><color>255</color>
                <dash-pattern><dash>3</dash><dash>1.5</dash></dash-pattern></p>)");
    // Text that is no XML leaves the pen as it was, which the comparison below shows.
    r.SetPen("no XML");
    r.SetBrush(R"(<b type="3" rect-left="5" alpha1="7"><rectangle top="2"/></b>)");
    r.SetFont(R"(<f bold="9" underline="1" strikeout="1" size="8"/>)");
    r.SetShadow(R"(<s visible="1" distancey="2"/>)");
    r.SetEdgeText(R"(<e dist="3"/>)");
    clipNow();
    // Refers into the vector, so nothing may be drawn while it is in use.
    const DrawingState& state = drawn.back().state;
    EXPECT_EQ(state.pen,
              (CPen{.color = 255, .alpha = 0, .size = 2.5, .dashStyle = 5, .dashPattern = {3, 1.5}, .miterLimit = 4}));
    EXPECT_TRUE(state.brush.type == 2004 && state.brush.alpha1 == 7 && state.brush.rectangle == (Box{0, 2, 0, 0}));
    EXPECT_EQ(state.font, (CFont{.size = 8, .style = 0x85}));
    EXPECT_TRUE(r.ShadowVisible() && r.ShadowDistanceX() == 0 && r.ShadowDistanceY() == 2 && r.EdgeDist() == 3);
}

TEST(CPenTest, DashesArePointsOrSolid) {
    // Dashes grow with the pen: 4, 3, 1 and 3 widths of 2 points give 8, 6, 2 and 6.
    const double twoPoints = 2 * millimetresPerPoint;
    EXPECT_EQ((CPen{.size = twoPoints, .dashStyle = IKwRenderer::dashDot}.dashes()), (std::vector<double>{8, 6, 2, 6}));
    for (const std::vector<double>& pattern : {std::vector<double>{}, {0, 0}, {3, -1}, {std::nan("")}}) {
        EXPECT_TRUE((CPen{.dashStyle = IKwRenderer::customDashes, .dashPattern = pattern}.dashes().empty()));
    }
}

TEST_F(RendererBaseTest, BoxedTextsBecomeRuns) {
    const auto end = [&] { return drawn.back().glyphs.back().x + drawn.back().glyphs.back().advance; };
    r.SetFontSize(10);
    r.SetFontStyle(IKwRenderer::underlineStyle);
    r.CommandDrawText("Hello", 10, 20, 50, 5, 4);
    ASSERT_EQ(drawn.size(), 1u);
    EXPECT_TRUE(drawn[0].text == "Hello" && drawn[0].glyphs[0].x == 10 && drawn[0].glyphs[0].y == 24);
    EXPECT_NEAR(end(), 18.04, 0.01);

    // Five letters have four gaps, so the end moves from 18.04 to 22.04.
    r.SetFontCharSpace(1);
    r.CommandDrawText("Hello", 10, 20, 50, 5, 4);
    EXPECT_NEAR(end(), 22.04, 0.01);

    // With an unknown family the text is fitted to the box and ends at its right edge, 10 + 50.
    r.SetFontName("No Such Family");
    r.CommandDrawText("Hello", 10, 20, 50, 5, 4);
    EXPECT_NEAR(end(), 60, 0.01);

    drawn.clear();
    r.SetFontName("Arial"), r.SetFontSize(12), r.SetBrushAlpha1(64), r.SetShadowVisible(1), r.SetShadowColor(9);
    // The shadow comes first, letters and then underline, moved by 15 both ways; the text and its
    // own underline follow.
    r.CommandDrawTextEx("Hello", "", "", 10, 20, 0, 5, 4, 0);
    ASSERT_EQ(drawn.size(), 4u);
    EXPECT_TRUE(drawn[0].state.brush.color1 == 9 && drawn[1].state.transform == Matrix::translation(15, 15));
    EXPECT_TRUE(drawn[2].state.brush.rgba() == (Rgba{0, 0, 0, 64}) && drawn[2].state.transform == Matrix{});
    EXPECT_NEAR(drawn[3].outline.bounds().centre().y, 24 + 3.4 * millimetresPerPoint, 0.001);
    EXPECT_NEAR(drawn[3].outline.bounds().width, 8.04 * 1.2, 0.01);
}

TEST_F(RendererBaseTest, GroupsStrokeTextsOrMakeAnnotationsOfThem) {
    r.SetBrushColor1(7);
    for (const auto type : {IKwRenderer::strokedText, IKwRenderer::annotation}) {
        const CommandGroup group(r, type);
        r.CommandDrawText("<x/>", 0, 0, 0, 0, 0);
    }
    ASSERT_EQ(drawn.size(), 2u);
    EXPECT_TRUE(drawn[0].paint == GlyphRun::stroke && drawn[0].state.pen.color == 7);
    EXPECT_TRUE(drawn[1].kind == Element::annotation && drawn[1].text == "<x/>");
}

TEST_F(RendererBaseTest, AFontPathTakesGlyphNumbers) {
    const Font font = findFont("Arial", false, false);
    const Glyph h = shapeText(font, 12, "H")[0].glyphs[0];
    r.SetFontPath(file("a.ttf", std::string(font.file->bytes)));
    // Glyph numbers travel as characters, and the cast makes valid UTF-8 only for a number below
    // 128. The font has no glyph 0xFFFE, so the second one becomes glyph 0.
    const std::string numbers = std::string(1, static_cast<char>(h.id)) + "\uFFFE";
    ASSERT_EQ(r.CommandDrawTextEx("xyz", numbers, R"(<PDF-Text cid="65534" code="258" len="2"/>)", 0, 0, 0, 0, 0, 0),
              S_OK);
    const auto& glyphs = drawn.at(0).glyphs;
    EXPECT_TRUE(glyphs[0].id == h.id && glyphs[0].code == 258 && glyphs[0].cid == 0 && glyphs[0].codeLength == 2);
    // The last glyph takes the rest of the text, "yz".
    EXPECT_TRUE(glyphs[1].id == 0 && glyphs[1].textStart == 1 && glyphs[1].textLength == 2);
    EXPECT_NEAR(glyphs[1].x, h.advance, 0.001);
}

TEST_F(RendererBaseTest, ATextureIsAClippedPictureUnderTheStroke) {
    const Frame red{1, 1, {255, 0, 0, 255}};
    r.SetBrushType(IKwRenderer::textureBrush);
    for (const std::string& texture : {file("a&.png", encodePng(red)), file("a.wmf", encodeWmf(red))}) {
        drawn.clear();
        r.SetBrushTexturePath(texture);
        // The fill becomes a picture clipped to the square. The clip must be gone before the
        // stroke, or it would cut off the outer half of the line.
        drawPath(r, square, IKwRenderer::fillEvenOdd | IKwRenderer::stroke);
        ASSERT_EQ(drawn.size(), 2u) << texture;
        EXPECT_TRUE(drawn[0].pixels && drawn[0].state.clip);
        EXPECT_NEAR(drawn[0].state.transform.around(drawn[0].box).width, 10, 0.001);
        EXPECT_TRUE(drawn[1].outline == square && !drawn[1].painting.fill && !drawn[1].state.clip);
    }
    r.SetBrushTexturePath(folder.path() / "missing.png");
    drawPath(r, square, IKwRenderer::fillNonZero);
    EXPECT_TRUE(drawn.back().painting.fill);
}

TEST_F(RendererBaseTest, AGradientThatIsNotTakenIsAClippedPicture) {
    r.withGradients = false;
    const std::vector<GradientStop> redToBlue{{0, 0x0000FF}, {1, 0xFF0000}};
    // x and y are shares of the picture's size, from 0 to below 1. A pixel has four bytes, red
    // first and alpha last.
    const auto pixel = [&](double x, double y) {
        const Picture& picture = *drawn.back().pixels;
        return picture.bytes.substr((int(y * picture.height) * picture.width + int(x * picture.width)) * 4, 4);
    };
    r.SetTransform(2, 0, 0, 2, 0, 0);
    // The colours run from x = 4 to 6. Share 0.1 is x = 1, red through extendStart; 0.5 is x = 5,
    // halfway; 0.9 is x = 9, transparent because the end is not extended.
    r.SetBrushGradient(std::make_shared<Gradient>(Gradient{.extendStart = true, .x0 = 4, .x1 = 6, .stops = redToBlue}));
    drawPath(r, square, IKwRenderer::fillNonZero);
    EXPECT_TRUE(drawn.back().box == (Box{0, 0, 20, 20}) && drawn.back().state.transform == Matrix{});
    EXPECT_EQ(pixel(0.1, 0.5), std::string("\xFF\0\0\xFF", 4));
    EXPECT_NEAR(std::uint8_t(pixel(0.5, 0.5)[2]), 128, 5);
    EXPECT_EQ(pixel(0.9, 0.5)[3], 0);

    // The centre lies inside r0 and stays transparent. Share 0.7 is 2 away from it, halfway
    // between the radii 1 and 3, and the corner beyond r1 is blue through extendEnd.
    r.SetBrushGradient(std::make_shared<Gradient>(Gradient{
        .radial = true, .extendEnd = true, .x0 = 5, .y0 = 5, .r0 = 1, .x1 = 5, .y1 = 5, .r1 = 3, .stops = redToBlue}));
    drawPath(r, square, IKwRenderer::fillNonZero);
    EXPECT_EQ(pixel(0.5, 0.5)[3], 0);
    EXPECT_NEAR(std::uint8_t(pixel(0.5, 0.7)[2]), 128, 5);
    EXPECT_EQ(pixel(0, 0), std::string("\0\0\xFF\xFF", 4));

    // The letters are painted by a picture, and an invisible run keeps the text itself.
    r.CommandDrawText("H", 0, 10, 0, 0, 0);
    EXPECT_TRUE(drawn.end()[-2].pixels && drawn.back().paint == GlyphRun::invisible && drawn.back().text == "H");
}

TEST_F(RendererBaseTest, FramesBecomePictures) {
    struct Case {
        std::int32_t colorSpace, stride;
        std::string buffer, expected;
    };
    // The buffers have blue first, the pictures red. With a stride of 5 the dash is padding
    // between the rows; a stride of 0 means rows without gaps. The last buffer is one byte short
    // of two rows of 4, so it is refused.
    for (const Case& c :
         {Case{IKwUncompressedVideoFrame::bgra, 5, "abc\xFF-def\xFF", "cbafed"}, Case{64, 0, "abcdefgh", "cbadgfeh"},
          Case{128, 0, "abcdefgh", "cbagfe"}, Case{512, 0, "abcdef", "cbafed"},
          Case{1024, 0, "\xFF\x7F\xFF\x7F", std::string(6, '\xFF')}, Case{64, 0, "abcdefg", ""}}) {
        const auto frame = create<IKwUncompressedVideoFrame>("CKwUncompressedVideoFrame");
        frame->SetWidth(1), frame->SetHeight(2), frame->SetColorSpace(c.colorSpace), frame->SetStride(0, c.stride);
        // The size is set first, as the copy writes into the buffer without growing it.
        frame->SetDataSize(c.buffer.size());
        std::ranges::copy(c.buffer, frame->Buffer().begin());
        const HRESULT code = r.DrawImage(frame->CreateDuplicate(), 0, 0, 1, 1);
        EXPECT_EQ(code == S_OK ? drawn.back().pixels->bytes : "", c.expected);
    }
}

}  // namespace
}  // namespace folioport::graphics
