#include <gtest/gtest.h>

#include "components/pages/CKwDocumentRenderer.h"
#include "components/pages/CKwEffectPainter.h"
#include "graphics/drawing/commands.h"
#include "graphics/fonts/shapeText.h"
#include "interfaces/IKwOfficeFileConverter.h"
#include "platform/files/BufferedFileWriter.h"
#include "platform/files/TemporaryFolder.h"
#include "platform/object/create.h"
#include "tests/graphics/drawing/NotingRenderer.h"

namespace folioport::pages {
namespace {

using graphics::NotingRenderer, graphics::Path;

/// One of every element, with state that comes and goes.
struct EveryElement {
    std::shared_ptr<const Picture> picture = std::make_shared<Picture>(Picture{Picture::gray, 1, 1, "x"});
    std::shared_ptr<const Gradient> gradient = std::make_shared<Gradient>(Gradient{.x1 = 1, .stops = {{0, 5}}});
    std::shared_ptr<const FontFile> font = graphics::findFont("Arial", false, false).file;

    void draw(IKwRenderer& r) const {
        Path oval;
        oval.arcTo({1, 2, 30, 40}, 0, 360);
        oval.lineTo({0.1, 0.2});
        const Glyph glyphs[] = {
            {5, 1, 2, 3, 1, 0, 1}, {70000, 4, 2, 3, 0.9f, 1, 2, 258, 7, 2}, {5, 0.5f, 3, 0, 1, 0, 0}};
        const double dashes[] = {3, 1};
        r.SetWidth(100), r.SetHeight(50);
        for (int round = 0; round < 2; ++round) {
            graphics::clipTo(r, oval, graphics::FillRule::evenOdd);
            r.DrawPicture(picture, 1, 2, -3, 4);
            const graphics::CommandGroup saved(r, IKwRenderer::saved);
            r.SetPen(R"(<p color="1" alpha="2" size="3" style="5" line-start-cap="2" line-join="1" dash-offset="4"/>)");
            r.PenDashPattern(dashes), r.SetPenMiterLimit(3), r.SetBrushColor1(6), r.SetBrushAlpha1(7);
            r.SetTransform(1, 2, 3, 4, 5, 6), r.SetFontName("Asked For"), r.SetFontSize(9), r.SetFontStyle(3);
            graphics::clipTo(r, Path::rectangle({0, 0, 9, 9}));
            r.DrawGlyphs({font, "abc", glyphs, GlyphRun::fillAndStroke, true, false});
            r.SetBrushGradient(gradient);
            graphics::drawPath(r, oval, IKwRenderer::fillEvenOdd | IKwRenderer::stroke);
            r.AddLink("#end", 1, 2, 3, 4, IKwRenderer::lineBelow);
        }
        graphics::resetClip(r);
        r.AddAnchor("end", 5, 6);
        r.DrawGlyphs({nullptr, "abc", glyphs, GlyphRun::invisible, false, true});
        const graphics::CommandGroup group(r, IKwRenderer::annotation);
        r.CommandDrawText("<Link/>", 0, 0, 0, 0, 0);
    }
};

std::string clipsOf(const graphics::Clip* clip) {
    return clip ? clipsOf(clip->parent.get()) + textOf(clip->path) + std::to_string(int(clip->rule)) : "";
}

/// All that counts of an element.
auto essenceOf(const NotingRenderer::Element& e) {
    using Element = NotingRenderer::Element;
    const bool strokes = e.painting.stroke || e.paint == GlyphRun::fillAndStroke || e.frame != IKwRenderer::noFrame;
    const graphics::CBrush brush = e.kind <= Element::picture ? e.state.brush : graphics::CBrush();
    std::vector<std::array<double, 10>> glyphs;
    for (const Glyph& g : e.glyphs) {
        glyphs.push_back({1.0 * g.id, g.x, g.y, g.advance, g.stretch, 1.0 * g.textStart, 1.0 * g.textLength,
                          1.0 * g.code, 1.0 * g.cid, 1.0 * g.codeLength});
    }
    return std::tuple(e.kind, e.outline, e.painting.fill, strokes, e.text, e.font, glyphs, e.paint, e.embolden, e.slant,
                      e.pixels, e.box, e.frame, e.state.transform, clipsOf(e.state.clip.get()), brush.rgba(),
                      brush.gradient(), strokes ? e.state.pen : graphics::CPen(),
                      e.kind == Element::run ? e.state.font : graphics::CFont());
}

TEST(RecordingTest, APageIsPlayedAsItWasDrawnAlsoWhileOthersAreRecorded) {
    const EveryElement page;
    NotingRenderer direct;
    page.draw(direct);

    CKwDocumentRenderer pages;
    const auto record = [&] { pages.NewPage(), page.draw(pages), pages.EndCommand(IKwRenderer::page); };
    record();
    std::vector<std::jthread> readers;
    for (int i = 0; i < 4; ++i) {
        readers.emplace_back([&] {
            NotingRenderer played;
            ASSERT_EQ(pages.DrawPage(pages.PagesCount() - 1, played), S_OK);
            EXPECT_TRUE(played.Width() == 100 && played.Height() == 50);
            ASSERT_EQ(played.elements.size(), direct.elements.size());
            for (std::size_t e = 0; e < direct.elements.size(); ++e) {
                EXPECT_TRUE(essenceOf(played.elements[e]) == essenceOf(direct.elements[e])) << e;
            }
        });
        record();
    }
}

TEST(RecordingTest, APageCountsWhenItIsCompleteAndAStopEndsItsPlay) {
    struct Counter : PageListener {
        void OnCompletePage() override { ++pages; }
        int pages = 0;
    } heard;
    CKwDocumentRenderer pages;
    const Subscription subscription = pages.Subscribe(heard);
    NotingRenderer target;
    pages.NewPage(), pages.AddAnchor("never complete", 0, 0);
    EXPECT_EQ(pages.DrawPage(0, target), E_INVALIDARG);
    pages.NewPage(), pages.AddAnchor("complete", 0, 0), pages.EndCommand(IKwRenderer::page);
    EXPECT_TRUE(heard.pages == 1 && pages.PagesCount() == 1);

    std::stop_source stop;
    stop.request_stop();
    EXPECT_EQ(pages.DrawPage(0, target, 0, 0, stop.get_token()), E_ABORT);
    EXPECT_EQ(pages.DrawPage(0, target), S_OK);
    ASSERT_EQ(target.elements.size(), 1u);
    EXPECT_EQ(target.elements[0].text, "complete");
}

TEST(RecordingTest, APageFailsWhenMemoryRunsOutForOneOfItsElements) {
    struct FullTarget : NotingRenderer {
        void onAnchor(const std::string&, graphics::Point) override { throw std::bad_alloc(); }
    } full;
    NotingRenderer target;
    CKwDocumentRenderer pages;
    pages.NewPage(), pages.AddAnchor("a", 0, 0), pages.EndCommand(IKwRenderer::page);
    EXPECT_EQ(pages.DrawPage(0, full), errorUnexpected);
    EXPECT_EQ(pages.LastError(), "not enough memory");
    EXPECT_EQ(pages.DrawPage(0, target), S_OK);

    struct FullRecorder : CKwDocumentRenderer {
        void onAnchor(const std::string&, graphics::Point) override { throw std::bad_alloc(); }
    } recorder;
    recorder.NewPage(), recorder.AddAnchor("a", 0, 0);
    EXPECT_EQ(recorder.EndCommand(IKwRenderer::page), errorUnexpected);
    EXPECT_EQ(recorder.PagesCount(), 0);
}

TEST(RecordingTest, PagesThatAreTooMuchWorkForTheirFileAreRefused) {
    const TemporaryFolder folder("");
    writeFile(folder.path() / "a.txt", "a");
    for (const auto& [source, target] : {std::pair("a.txt", "a.pdf"), std::pair("a.pdf", "b.pdf")}) {
        const auto converter = create<IKwOfficeFileConverter>("CKwOfficeFileConverter");
        ASSERT_EQ(converter->LoadFromFile(folder.path() / source, {}, "<Options><Display/></Options>"), S_OK);
        ASSERT_EQ(converter->SaveToFile(folder.path() / target, {}, {}), S_OK);
        auto& pages = dynamic_cast<CKwDocumentRenderer&>(*converter->CommandRenderer());
        const std::int32_t first = pages.PagesCount();
        for (const double side : {7000, 7000, 10'000}) {
            pages.NewPage();
            pages.SetWidth(side);
            pages.SetHeight(side);
            pages.EndCommand(IKwRenderer::page);
        }

        NotingRenderer painter;
        painter.type = IKwRenderer::painter;
        // Whoever wants it finer doesn't make the document worse.
        for (const double dpi : {96, 96, 115})
            EXPECT_EQ(pages.DrawPage(first, painter, dpi, dpi), S_OK) << pages.LastError();
        EXPECT_EQ(pages.DrawPage(first + 1, painter, 96, 96), errorFileFormat);
        EXPECT_EQ(pages.LastError(), "all pages together are too complex for so small a file");
        EXPECT_EQ(pages.DrawPage(first + 2, painter, 96, 96), errorFileFormat);
        EXPECT_EQ(pages.LastError(), "it is too complex");
    }
}

TEST(RecordingTest, EqualLettersToManyPeoplePass) {
    constexpr std::int32_t count = 5000;
    for (const auto& [bytesOfLetter, isHonest] : {std::pair(50.0, true), std::pair(5.0, false)}) {
        CKwDocumentRenderer pages;
        pages.SetAddParam("FileSize", bytesOfLetter * count);
        for (std::int32_t page = 0; page < count; ++page) pages.NewPage(), pages.EndCommand(IKwRenderer::page);
        NotingRenderer painter;
        painter.type = IKwRenderer::painter;
        std::int32_t drawn = 0;
        while (drawn < count && pages.DrawPage(drawn, painter) == S_OK) ++drawn;
        EXPECT_EQ(drawn == count, isHonest) << drawn;
    }
}

/// Leaves a group, a clip and a matrix behind; its second page fails.
struct UntidySource : IKwOfficePages, IKwLastError {
    std::int32_t PagesCount() const override { return 2; }
    HRESULT GetPageInfo(std::int32_t, double&, double&, double&, double&) override { return S_OK; }
    HRESULT DrawPage(std::int32_t page, IKwRenderer& r, std::stop_token) override {
        graphics::clipTo(r, Path::rectangle({0, 0, 1, 1}));
        r.BeginCommand(IKwRenderer::saved), r.SetTransform(2, 0, 0, 2, 9, 9), r.BeginCommand(IKwRenderer::clip);
        return page == 0 ? S_OK : errorFileFormat;
    }
    std::string LastError() const override { return "torn"; }
};

TEST(RecordingTest, WatermarksStandWholeWhateverAPageLeavesBehind) {
    CKwDocumentRenderer pages;
    pages.SetPages(make<UntidySource>(), {{200, 100, 300, 150}, {200, 100}});
    PageSize size;
    EXPECT_TRUE(pages.GetPageSize(0, size) == S_OK && size.dpiX == 300 && size.dpiY == 150);

    struct Case {
        std::string attributes, text;
        double left, right, lowestBaseLine, highestBaseLine;
    };
    const double width = 38.58;  // "Hello" at 48 points
    for (const Case& c : {Case{"", " Hello\n", 100 - width / 2, 100 + width / 2, 54, 58},
                          Case{"align='0'", "Hello", 10, 10 + width, 24, 27},
                          Case{"align='8' size='24'", "Hello", 190 - width / 2, 190, 87, 90},
                          Case{"", std::string(50, 'W'), 10, 190, 50, 53}}) {
        CKwEffectPainter marks;
        ASSERT_EQ(marks.SetWatermarks("<WaterMarks " + c.attributes + ">" + c.text + "</WaterMarks>"), S_OK);
        for (const std::int32_t page : {0, 1}) {
            NotingRenderer target;
            EXPECT_EQ(pages.DrawPage(page, target), page == 0 ? S_OK : errorFileFormat);
            ASSERT_EQ(marks.DrawWatermarks(target), S_OK);
            const auto& mark = target.elements.at(0);
            EXPECT_TRUE(!mark.state.clip && mark.state.transform == graphics::Matrix{});
            EXPECT_EQ(mark.state.brush.rgba(), (graphics::Rgba{128, 128, 128, 64}));
            EXPECT_NEAR(mark.glyphs.front().x, c.left, 0.02);
            EXPECT_NEAR(mark.glyphs.back().x + mark.glyphs.back().advance, c.right, 0.02);
            EXPECT_TRUE(mark.glyphs[0].y > c.lowestBaseLine && mark.glyphs[0].y < c.highestBaseLine)
                << mark.glyphs[0].y;
        }
    }
    EXPECT_EQ(pages.LastError(), "torn");

    CKwEffectPainter empty;
    NotingRenderer target;
    EXPECT_EQ(empty.SetWatermarks("<WaterMarks"), errorFileFormat);
    EXPECT_TRUE(empty.SetWatermarks("<WaterMarks/>") == S_OK && empty.DrawWatermarks(target) == S_OK);
    EXPECT_TRUE(target.elements.empty());
}

}  // namespace
}  // namespace folioport::pages
