#include <thread>

#include "components/pages/CKwDocumentRenderer.h"
#include "components/pages/CKwEffectPainter.h"
#include "graphics/drawing/commands.h"
#include "graphics/drawing/makePicture.h"
#include "graphics/fonts/shapeText.h"
#include "graphics/pictures/encodePicture.h"
#include "tests/components/painter/Paper.h"
#include "tests/graphics/raster/Sheet.h"

namespace folioport::pages {
namespace {

using namespace graphics;
using namespace std::string_literals;

constexpr std::int32_t redColor = 0x0000FF;

void fillBox(IKwRenderer& renderer, const Box& box) {
    drawPath(renderer, Path::rectangle(box), IKwRenderer::fillNonZero);
}

/// The size is in millimetres.
ShapedRun runOf(IKwRenderer& renderer, const std::string& text, double size, Point start) {
    renderer.SetFontSize(size / millimetresPerPoint);
    ShapedRun run = shapeText(findFont("Arial", false, false), renderer.FontSize(), text).at(0);
    for (Glyph& glyph : run.glyphs) glyph.x += start.x, glyph.y += start.y;
    return run;
}

std::shared_ptr<const Picture> redPicture() {
    return std::make_shared<Picture>(Picture{Picture::rgb, 1, 1, "\xFF\0\0"s});
}

TEST(Painter, FitsThePageToItsRectangleAndTouchesNothingElse) {
    Paper paper(40, 20);
    std::ranges::fill(paper.frame->Buffer(), 100);
    ASSERT_EQ(paper->SetTarget(paper.frame, 10, 5, 20, 30), S_OK);
    paper->SetWidth(254), paper->SetHeight(127);
    EXPECT_DOUBLE_EQ(paper->DpiX(), 2);
    EXPECT_DOUBLE_EQ(paper->DpiY(), 6);
    fillBox(*paper, {-500, -500, 500 + 254 * 0.5125, 900});
    const Rgba untouched{100, 100, 100, 100};
    EXPECT_EQ(paper.at(10, 5), black);
    EXPECT_EQ(paper.at(20, 19), (Rgba{75, 75, 75, 255}));
    for (const auto& [x, y] : {std::pair{9, 5}, {10, 4}, {21, 5}}) EXPECT_EQ(paper.at(x, y), untouched);

    paper.frame->SetDataSize(100'000);
    EXPECT_EQ(drawPath(*paper, Path::rectangle({0, 0, 9, 9}), IKwRenderer::stroke), errorUnexpected);
    paper.frame->SetDataSize(100);
    EXPECT_EQ(paper->SetTarget(paper.frame, 0, 0, 1, 1), E_INVALIDARG);
    EXPECT_EQ(drawPath(*paper, Path::rectangle({0, 0, 9, 9}), IKwRenderer::stroke), errorUnexpected);
}

TEST(Painter, KeepsTheAlphaOfWhatItPaintsOnAClearFrame) {
    Paper paper(3, 1);
    EXPECT_TRUE(paper->WholeFrame());
    ASSERT_EQ(paper->SetTarget(paper.frame, 0, 0, 3, 1, true), S_OK);
    EXPECT_FALSE(paper->WholeFrame());
    paper->SetBrushColor1(redColor), paper->SetBrushAlpha1(100);
    fillBox(*paper, {0, 0, 2, 1});
    fillBox(*paper, {1, 0, 0.5, 1});
    paper.painter = {};
    EXPECT_EQ(paper.at(0, 0), (Rgba{255, 0, 0, 100}));
    EXPECT_EQ(paper.at(1, 0), (Rgba{255, 0, 0, 130}));
    EXPECT_EQ(paper.at(2, 0), (Rgba{255, 255, 255, 0}));
}

TEST(Painter, LaysTranslucentRedOnce) {
    const auto stencil = std::make_shared<Picture>(Picture{Picture::stencil, 1, 1, "\x80"});
    const auto gradient = std::make_shared<Gradient>(Gradient{.x1 = 20, .stops = {{0, redColor}, {1, redColor}}});
    const auto letter = [](IKwRenderer& r, double size, bool embolden) {  // the stem's middle lies at (10, 10)
        ShapedRun run = runOf(r, "I", size, {10 - 0.139 * size, 10 + size / 3});
        run.embolden = embolden;
        r.DrawGlyphs(run.view());
    };
    const std::function<void(IKwRenderer&)> cases[] = {
        [](IKwRenderer& r) {
            fillBox(r, {0, 0, 20, 20});
        },
        [](IKwRenderer& r) {
            drawPath(r, polyline({{0, 0}, {20, 20}, {20, 0}, {0, 20}}), IKwRenderer::stroke);
        },
        [&](IKwRenderer& r) { letter(r, 60, false); },
        [&](IKwRenderer& r) { r.SetBrushGradient(gradient), letter(r, 60, true); },
        [&](IKwRenderer& r) { letter(r, 2000, true); },
        [](IKwRenderer& r) { r.DrawPicture(redPicture(), 0, 0, 20, 20); },
        [&](IKwRenderer& r) { r.DrawPicture(stencil, 0, 0, 20, 20); },
        [&](IKwRenderer& r) { r.DrawPicture(pictureOfFile(encodeJpeg(*redPicture())), 20, 20, -20, -20); },
    };
    for (const auto& draw : cases) {
        Paper paper(20, 20);
        paper->SetBrushColor1(redColor), paper->SetBrushAlpha1(128);
        paper->SetPenColor(redColor), paper->SetPenAlpha(128), paper->SetPenSize(5);
        draw(*paper);
        EXPECT_TRUE(isNear(paper.at(10, 10), {255, 127, 127})) << &draw - cases;
    }
}

TEST(Painter, KeepsStrokesAFifthOfAPixelWide) {
    for (const double size : {0.0, 0.01}) {
        Paper paper(10, 10);
        paper->SetPenSize(size);
        drawPath(*paper, polyline({{0, 5.5}, {10, 5.5}}), IKwRenderer::stroke);
        EXPECT_NEAR(paper.ink().amount, 2, 0.05);
    }
}

TEST(Painter, GivesTextItsExactSize) {
    const auto inkAt = [](double size) {
        Paper paper(200, 16);
        paper->DrawGlyphs(runOf(*paper, "HHHHHHHHHHHHHHHHHHHH", size, {0, 12}).view());
        return paper.ink().box.width();
    };
    for (const double size : {10.0, 10.5, 10.9}) EXPECT_NEAR(inkAt(size), 14.29 * size + 1, 1.5);
}

/// Glyphs that are too large for images are paths, and must look the same.
TEST(Painter, EmboldensSmallAndLargeGlyphsAlike) {
    for (const double flip : {1.0, -1.0}) {
        for (const double size : {150.0, 450.0}) {
            Paper paper(size / 3, size);
            paper->SetTransform(1, 0, 0, flip, 0, flip > 0 ? 0 : size);
            ShapedRun run = runOf(*paper, "I", size, {0, 0.8 * size});
            run.embolden = true;
            paper->DrawGlyphs(run.view());
            EXPECT_NEAR(paper.ink().amount / (size * size), (0.0933 + 1.0 / 30) * (0.688 + 1.0 / 30), 0.001) << size;
        }
    }
}

TEST(Painter, ClipsToTheUnionOfTexts) {
    Paper clipped(150, 40), filled(150, 40);
    for (int letter = 0; letter < 5; ++letter) {
        const std::string text(1, "HELLO"[letter]);
        filled->DrawGlyphs(runOf(*filled, text, 40, {letter * 30.0, 35}).view());
        const CommandGroup group(*clipped, IKwRenderer::clip);
        clipped->SetClipMode(256);
        clipped->DrawGlyphs(runOf(*clipped, text, 40, {letter * 30.0, 35}).view());
    }
    clipped->SetBrushColor1(redColor);
    fillBox(*clipped, {0, 0, 150, 40});
    EXPECT_GT(filled.ink().amount, 1000);
    for (int i = 0; i < 150 * 40; ++i) {
        const std::uint8_t paper = filled.at(i % 150, i / 150).green;
        ASSERT_TRUE(isNear(clipped.at(i % 150, i / 150), {255, paper, paper}, 32)) << i;
    }
}

TEST(Painter, KeepsTheClipThatASavedGroupBeganWith) {
    Paper paper(10, 10);
    clipTo(*paper, polyline({{2, 2}, {5, 2}, {8, 2}, {8, 8}, {2, 8}}));
    {
        const CommandGroup group(*paper, IKwRenderer::saved);
        resetClip(*paper);
        clipTo(*paper, Path::rectangle({0, 0, 5, 10}));
        fillBox(*paper, {0, 0, 10, 10});
        EXPECT_EQ(paper.ink().box, (PixelBox{2, 2, 5, 8}));
    }
    fillBox(*paper, {0, 0, 10, 10});
    EXPECT_EQ(paper.ink().box, (PixelBox{2, 2, 8, 8}));
    paper->SetWidth(20), paper->SetHeight(20);  // the clip lies elsewhere in the frame now
    fillBox(*paper, {0, 0, 20, 20});
    EXPECT_EQ(paper.ink().box, (PixelBox{1, 1, 8, 8}));
}

TEST(Painter, PaintsTheRestOfAPageWithBadElements) {
    const auto pages = make<CKwDocumentRenderer>();
    pages->NewPage(), pages->SetWidth(10), pages->SetHeight(10);
    for (const double odd : {1e30, std::nan("")}) {
        drawPath(*pages, polyline({{20, 0}, {odd, odd}, {30, 5}}), IKwRenderer::fillNonZero | IKwRenderer::stroke);
        pages->DrawGlyphs(runOf(*pages, "x", 5, {odd, 5}).view());
        pages->DrawPicture(redPicture(), odd, 0, 5, 5);
    }
    pages->DrawPicture(std::make_shared<Picture>(Picture{Picture::file, 9, 9, "\x89PNG\r\n\x1A\n broken"}), 0, 0, 10,
                       10);
    pages->DrawPicture(redPicture(), -5e5, 2, 1e6, 1);
    fillBox(*pages, {0, 3, 1, 1});
    pages->EndCommand(IKwRenderer::page);

    Paper paper(10, 10);
    EXPECT_EQ(pages->DrawPage(0, *paper), S_OK);
    EXPECT_EQ(paper.ink().amount, 11);
}

TEST(Painter, GivesTheSamePixelsDirectlyAndFromARecordOnManyThreads) {
    const auto photograph =
        pictureOfFile(encodeJpeg({Picture::gray, 16, 16, std::string(100, 'a') + std::string(156, ' ')}));
    const auto draw = [&](IKwRenderer& r) {
        Path oval;
        oval.arcTo({5, 5, 70, 50}, 0, 360);
        clipTo(r, oval);
        r.SetCommandParams(20, 0, 0, 80, 60, 0);
        r.DrawPicture(photograph, 10, 10, 6, 7);
        r.SetPenDashStyle(IKwRenderer::dashDot);
        r.SetBrushGradient(std::make_shared<Gradient>(Gradient{.x1 = 80, .stops = {{0, 0xFF, 90}, {1, 0xFF00, 200}}}));
        drawPath(r, oval, IKwRenderer::fillEvenOdd | IKwRenderer::stroke);
        r.DrawGlyphs(runOf(r, "Threads", 15, {10.3, 40}).view(GlyphRun::fillAndStroke));
    };
    const auto pages = make<CKwDocumentRenderer>();
    pages->NewPage(), pages->SetWidth(80), pages->SetHeight(60);
    draw(*pages);
    pages->EndCommand(IKwRenderer::page);

    std::array<std::string, 8> replays;
    {
        std::vector<std::jthread> threads;
        for (std::string& replay : replays) {
            threads.emplace_back([&] {
                const Paper paper(80, 60);
                pages->DrawPage(0, *paper);
                replay = paper.bytes();
            });
        }
    }
    const Paper direct(80, 60);
    draw(*direct);
    EXPECT_GT(direct.ink().amount, 500);
    for (const std::string& replay : replays) EXPECT_TRUE(replay == direct.bytes());
}

TEST(Painter, PutsAWholeWatermarkOnAPageThatEndsUntidily) {
    const auto pages = make<CKwDocumentRenderer>();
    for (const bool untidy : {true, false}) {
        pages->NewPage(), pages->SetWidth(120), pages->SetHeight(60);
        if (untidy) {
            pages->BeginCommand(IKwRenderer::saved);
            pages->SetTransform(2, 0, 0, 2, 30, 0);
            clipTo(*pages, Path::rectangle({0, 0, 1, 1}));
            pages->DrawPicture(redPicture(), 5, 5, 5, 5);
        }
        pages->EndCommand(IKwRenderer::page);
    }
    const auto marks = make<CKwEffectPainter>();
    ASSERT_EQ(marks->SetWatermarks("<WaterMarks>HOH</WaterMarks>"), S_OK);
    const Paper first(120, 60), second(120, 60);
    for (const Paper* paper : {&first, &second}) {
        pages->DrawPage(paper == &second, **paper);
        marks->DrawWatermarks(**paper);
    }
    EXPECT_TRUE(first.bytes() == second.bytes());
    const Point centre = first.ink().box.area().centre();
    EXPECT_NEAR(centre.x, 60, 1);
    EXPECT_NEAR(centre.y, 30, 2);
}

}  // namespace
}  // namespace folioport::pages
