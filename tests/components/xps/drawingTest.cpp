#include "components/xps/drawing/drawElement.h"
#include "components/xps/geometry/readShortForm.h"
#include "components/xps/markup/readMarkup.h"
#include "platform/files/BufferedFileWriter.h"
#include "tests/components/xps/XpsTest.h"
#include "tests/fuzz/fuzz.h"

namespace folioport::xps {
namespace {

class XpsDrawing : public XpsTest {
protected:
    static std::string square(const std::string& attributes, const std::string& children = "") {
        return "<Path Data='M0,0 H96 V96 H0 Z' " + attributes + ">" + children + "</Path>";
    }
    static std::string resources(const std::string& entries) {
        return "<FixedPage.Resources><ResourceDictionary>" + entries + "</ResourceDictionary></FixedPage.Resources>";
    }
    static std::string repeated(const std::string& text, int count) {
        std::string all;
        while (count-- > 0) all += text;
        return all;
    }

    /// Of the sheet's 8 by 8 fields, the largest mean difference between two pictures, from 0 to 1.
    double differenceOf(const std::string& one, const std::string& other) const {
        return std::stod(
            magick_.tell(one + " " + other + " -compose difference -composite -scale 8x8!", "%[fx:maxima]"));
    }
    void paintWithMutool(const std::string& file, const std::string& picture) const {
        outputOf("cd '" + magick_.folder().string() + "' && mutool draw -r 96 -o " + picture + " " + file);
    }
};

TEST_F(XpsDrawing, TheSheetLooksAsInMutool) {
    ASSERT_EQ(convert(sheet(), "ours.png"), "");
    ASSERT_EQ(convert(sheet(), "ours.pdf"), "");
    paintWithMutool("in.xps", "theirs.png");
    paintWithMutool("ours.pdf", "pdf.png");
    EXPECT_LT(differenceOf("ours.png", "theirs.png"), 0.04);
    EXPECT_LT(differenceOf("pdf.png", "theirs.png"), 0.04);
}

TEST(XpsShortForm, IsReadAsFarAsItIsSound) {
    const std::pair<std::string, std::string> cases[] = {
        {"M1,2 3,4m1,1 1-1", "M1 2 L3 4 M4 5 L5 4"},
        {"M 1e1,+.5 h 1 2 V 3 z l 1,1", "M10 0.5 L11 0.5 L13 0.5 L13 3 Z M10 0.5 L11 1.5"},
        {"M0,0 s 1,1 2,0 s 1,1 2,0", "M0 0 C0 0 1 1 2 0 C3 -1 3 1 4 0"},
        {"M0,0 A 0,5 0 0 0 9,9 A 5,5 0 1 1 9,9", "M0 0 L9 9"},
        {"M0,0 L1,1 L2 L3,3", "M0 0 L1 1"},
        {"M0,0 L1,1 Z 5,5", "M0 0 L1 1 Z"},
        {"M0,0 L nan,1", "M0 0"},
    };
    for (const auto& [text, expected] : cases) EXPECT_EQ(textOf(readShortForm(text).area), expected) << text;
}

TEST_F(XpsDrawing, ColorsInAllForms) {
    const std::pair<std::string, graphics::Rgba> cases[] = {
        {"#102030", {16, 32, 48, 255}},
        {"#80102030", {16, 32, 48, 128}},
        {"sc#0.5,-1,2", {188, 0, 255, 255}},
        {"sc# 0.2, 0,0,0", {0, 0, 0, 51}},
        {"ContextColor /p.icc 1,0.2", {51, 51, 51, 255}},
        {"ContextColor /p.icc 0.2,1,0,0.2", {255, 0, 51, 51}},
        {"ContextColor /p.icc 1,1,0,0,0.2", {0, 204, 204, 255}},
    };
    for (const auto& [text, expected] : cases)
        EXPECT_EQ(drawn(square("Fill='" + text + "'")).at(0).state.brush.rgba(), expected) << text;
    const std::string half = "<Path.Fill><SolidColorBrush Color='#102030' Opacity='0.5'/></Path.Fill>";
    EXPECT_EQ(drawn(square("", half)).at(0).state.brush.rgba(), (graphics::Rgba{16, 32, 48, 128}));
}

TEST_F(XpsDrawing, TheTransformOfAGeometryLeavesThePen) {
    const Drawn line = drawn(
                           "<Path Stroke='#000000' StrokeThickness='96'><Path.Data><PathGeometry Figures='M0,0 H1' "
                           "Transform='96,0,0,96,0,0'/></Path.Data></Path>")
                           .at(0);
    EXPECT_NEAR(line.state.pen.size * line.state.transform.scale(), 25.4, 1e-9);
    EXPECT_NEAR(line.state.transform(line.outline.points().back()).x, 25.4, 1e-9);
}

TEST_F(XpsDrawing, APictureKeepsItsBytesAndTakesAMaskAtItsPlace) {
    const auto masked = [](const std::string& viewport) {
        return square("",
                      "<Path.Fill><ImageBrush ImageSource='{ColorConvertedBitmap /a.jpg /a.icc}' Viewbox='0,0,8,8' "
                      "Viewport='0,0,96,96'/></Path.Fill>"
                      "<Path.OpacityMask><ImageBrush ImageSource='/mask.png' Viewbox='0,0,2,1' Viewport='" +
                          viewport + "'/></Path.OpacityMask>");
    };
    XpsParts parts({page(masked("0,0,96,96") + masked("0,0,50,50"))});
    parts["a.jpg"] = magick_.make("-size 8x8 xc:red", "a.jpg");
    parts["mask.png"] = magick_.make("xc:black xc:none +append", "PNG32:mask.png");

    const auto pictures = drawn(parts);
    ASSERT_EQ(pictures.size(), 2);
    EXPECT_EQ(pictures[0].pixels->bytes, parts["a.jpg"]);
    ASSERT_TRUE(pictures[0].pixels->mask);
    EXPECT_EQ(pictures[0].pixels->mask->bytes, std::string("\xFF\0", 2));
    EXPECT_FALSE(pictures[1].pixels->mask);
    EXPECT_NEAR(pictures[1].state.brush.alpha1, 128, 2);
}

TEST_F(XpsDrawing, TheMaskOfACanvasFindsThePictureInIt) {
    XpsParts parts({page(
        "<Canvas OpacityMask='{StaticResource own}'><Canvas.Resources><ResourceDictionary>"
        "<ImageBrush Key='own' ImageSource='/a.png' Viewbox='0,0,2,1' Viewport='0,0,48,48'/>"
        "</ResourceDictionary></Canvas.Resources>" +
        square("RenderTransform='0.5,0,0,0.5,0,0'",
               "<Path.Fill><ImageBrush ImageSource='/a.png' Viewbox='0,0,2,1' Viewport='0,0,96,96'/></Path.Fill>") +
        square("Fill='#000000'") + "</Canvas>")});
    parts["a.png"] = magick_.make("xc:black xc:none +append", "PNG32:a.png");

    const auto elements = drawn(parts);
    ASSERT_EQ(elements.size(), 2);
    EXPECT_TRUE(elements[0].pixels->mask);
    EXPECT_EQ(elements[0].state.brush.alpha1, 255);
    EXPECT_NEAR(elements[1].state.brush.alpha1, 128, 2);
}

TEST_F(XpsDrawing, WhatCommandsCannotSayIsItsMean) {
    const auto fills = drawn(
        resources(
            "<VisualBrush Key='fine' Viewbox='0,0,96,384' Viewport='0,0,0.1,0.1' TileMode='Tile'><VisualBrush.Visual>" +
            square("Fill='#FF0000'") +
            "</VisualBrush.Visual></VisualBrush>"
            "<LinearGradientBrush Key='fade' StartPoint='0,0' EndPoint='0.001,0' "
            "SpreadMethod='Repeat'><LinearGradientBrush.GradientStops>"
            "<GradientStop Offset='0.5' Color='#FF0000FF'/><GradientStop Offset='1' "
            "Color='#000000FF'/></LinearGradientBrush.GradientStops></LinearGradientBrush>") +
        square("Fill='{StaticResource fine}'") + square("Fill='{StaticResource fade}'") +
        "<Canvas OpacityMask='{StaticResource fade}' Opacity='0.5'>" + square("Fill='#00FF00'") + "</Canvas>");
    ASSERT_EQ(fills.size(), 3);
    EXPECT_EQ(fills[0].state.brush.rgba(), (graphics::Rgba{255, 0, 0, 64}));
    EXPECT_EQ(fills[1].state.brush.rgba(), (graphics::Rgba{0, 0, 255, 191}));
    EXPECT_EQ(fills[2].state.brush.rgba(), (graphics::Rgba{0, 255, 0, 96}));
}

TEST_F(XpsDrawing, AGradientAlsoTellsItsMeanColour) {
    const auto elements = drawn(
        square("Fill='#FFFFFF'") +
        "<Glyphs FontUri='/sans.ttf' FontRenderingEmSize='20' OriginX='9' OriginY='50' UnicodeString='x'><Glyphs.Fill>"
        "<LinearGradientBrush StartPoint='0,0' EndPoint='50,0'><LinearGradientBrush.GradientStops>"
        "<GradientStop Offset='0' Color='#FF0000'/><GradientStop Offset='1' Color='#0000FF'/>"
        "</LinearGradientBrush.GradientStops></LinearGradientBrush></Glyphs.Fill></Glyphs>");
    ASSERT_EQ(elements.size(), 2);
    EXPECT_TRUE(elements[1].state.brush.gradient());
    EXPECT_EQ(elements[1].state.brush.rgba(), (graphics::Rgba{128, 0, 128, 255}));
}

TEST_F(XpsDrawing, LinksAndAnchors) {
    XpsParts parts(
        {page("<Canvas FixedPage.NavigateUri='http://a.test/#b' RenderTransform='0.5,0,0,0.5,0,0'>" +
              square("Name='unlisted'") + square("Name='there' RenderTransform='1,0,0,1,192,0'") + "</Canvas>" +
              square("FixedPage.NavigateUri='../a.fdoc#there'") + square("FixedPage.NavigateUri='javascript:a()'"))});
    parts["a.fdoc"] =
        "<FixedDocument><PageContent Source='Pages/1.fpage'><PageContent.LinkTargets><LinkTarget "
        "Name='there'/></PageContent.LinkTargets></PageContent></FixedDocument>";
    std::string found;
    for (const Drawn& element : drawn(parts))
        found += element.text + " " + textOf(Path::rectangle(element.state.transform.around(element.box))) + "\n";
    EXPECT_EQ(found,
              "there M25.4 0 L25.4 0 L25.4 0 L25.4 0 Z\n"
              "http://a.test/#b M0 0 L38.1 0 L38.1 12.7 L0 12.7 Z\n"
              "#there M0 0 L25.4 0 L25.4 25.4 L0 25.4 Z\n");
}

TEST_F(XpsDrawing, EachDocumentHasItsOwnAnchors) {
    std::string content = square("Name='a'");
    for (const std::string part : {"", "/a.fdoc", "/b.fdoc", "2.fpage", "/a.fdseq"})
        content += square("FixedPage.NavigateUri='" + part + "#a'");
    XpsParts parts({page(""), page(content)});
    const auto document = [](const std::string& source) {
        return "<FixedDocument><PageContent Source='" + source +
               "'><PageContent.LinkTargets><LinkTarget Name='a'/>"
               "</PageContent.LinkTargets></PageContent></FixedDocument>";
    };
    parts["a.fdoc"] = document("Pages/1.fpage");
    parts["b.fdoc"] = document("Pages/2.fpage");
    parts["a.fdseq"] =
        "<FixedDocumentSequence><DocumentReference Source='a.fdoc'/><DocumentReference "
        "Source='b.fdoc'/></FixedDocumentSequence>";

    const auto taker = make<graphics::NotingRenderer>();
    ASSERT_EQ(load(parts), S_OK);
    ASSERT_EQ(file_->DrawPage(1, *taker, {}), S_OK);
    std::string found;
    for (const Drawn& element : taker->elements) found += element.text + " ";
    EXPECT_EQ(found, "a-2 #a-2 #a #a-2 #a-2 #a ");
}

TEST_F(XpsDrawing, WhatIsBadCostsOnlyItself) {
    const std::string good = square("Fill='#00FF00'");
    const std::string cases[] = {
        square("Fill='#12'") + square("Fill='{StaticResource none}'") + "<Unknown>" + good + "</Unknown>",
        square("", "<Path.Fill><ImageBrush ImageSource='/a.fdoc' Viewbox='0,0,1,1' Viewport='0,0,1,1'/></Path.Fill>"),
        resources(
            "<VisualBrush Key='self' Viewbox='0,0,96,96' Viewport='0,0,48,48' TileMode='Tile'><VisualBrush.Visual>" +
            square("Fill='{StaticResource self}' OpacityMask='{StaticResource self}'") +
            "</VisualBrush.Visual></VisualBrush>") +
            square("Fill='{StaticResource self}'"),
        repeated("<Canvas>", 256) + good + repeated("</Canvas>", 256),
        repeated("<Canvas>", 20'000) + repeated("</Canvas>", 20'000),
    };
    for (const std::string& bad : cases) EXPECT_EQ(drawn(bad + good).size(), 1) << bad;
}

TEST_F(XpsDrawing, AStopEndsThePage) {
    struct StoppingTaker : graphics::NotingRenderer {
        void onPath(const Path&, graphics::Painting) override { stop.request_stop(); }
        std::stop_source stop;
    };
    const auto taker = make<StoppingTaker>();
    ASSERT_EQ(load(XpsParts({page(repeated(square("Fill='#000000'"), 2))})), S_OK);
    EXPECT_EQ(file_->DrawPage(0, *taker, taker->stop.get_token()), E_ABORT);
}

/// Draws markup as a page among the sheet's resources.
class XpsMarkup : public XpsDrawing {
protected:
    Package unpackedSheet() const {
        TemporaryFolder folder(magick_.folder());
        create_directory(folder.path() / "Resources");
        for (const auto& [name, bytes] : sheet()) {
            if (name.starts_with("Resources/")) writeFile(folder.path() / name, bytes);
        }
        return Package(std::move(folder));
    }

    void draw(std::string_view markup, std::size_t elementsLeft, std::size_t detailsLeft = 1'000'000) {
        const auto document = readMarkup(std::string(markup));
        const auto taker = make<graphics::NotingRenderer>();
        const Page page{"Pages/1.fpage", "a.fdoc", std::make_shared<Anchors>()};
        PageWork work{page, package_, Workload({})};
        work.load.countElements(Workload::mostElements - elementsLeft);
        work.load.countDetails(Workload::mostDetails - detailsLeft);
        drawFixedPage({document->root(), {*page.part, &work.load}}, Context(*taker, work, {0, 0, 400, 400}, {}));
    }

    Package package_ = unpackedSheet();
};

TEST_F(XpsMarkup, TilesCountAsElements) {
    const std::string tiles =
        page(square("",
                    "<Path.Fill><VisualBrush Viewbox='0,0,1,1' Viewport='0,0,4,4' TileMode='Tile'>"
                    "<VisualBrush.Visual><Canvas/></VisualBrush.Visual></VisualBrush></Path.Fill>"));
    EXPECT_NO_THROW(draw(tiles, 2000));
    EXPECT_THROW(draw(tiles, 500), Failure);
}

TEST_F(XpsMarkup, MarkupCountsEachTimeItIsRead) {
    const std::string blanks(16'000, ' ');
    const std::string pages[] = {
        resources("<PathGeometry Key='a' Figures='" + blanks + "'/>") +
            repeated("<Path Data='{StaticResource a}'/>", 16),
        square("",
               "<Path.Fill><VisualBrush Viewbox='0,0,1,1' Viewport='0,0,24,24' TileMode='Tile'><VisualBrush.Visual>"
               "<Path Data='" +
                   blanks + "'/></VisualBrush.Visual></VisualBrush></Path.Fill>")};
    for (const std::string& content : pages) {
        EXPECT_NO_THROW(draw(page(content), 1000, 20'000));
        EXPECT_THROW(draw(page(content), 1000, 10'000), Failure);
    }
}

TEST_F(XpsMarkup, Fuzz) {
    fuzz({sheet()["Pages/1.fpage"]}, 1000, [&](std::string_view markup) {
        try {
            draw(markup, 20'000);
        } catch (const Failure&) {
        }
    });
}

}  // namespace
}  // namespace folioport::xps
