#include <iterator>

#include "components/pdfreader/annotations/PdfAnnot.h"
#include "components/pdfreader/devices/raster/SImageOutputDev.h"
#include "interfaces/IKwDocumentRenderer.h"
#include "interfaces/IKwDocxRenderer.h"
#include "platform/object/Failure.h"
#include "tests/components/pdfreader/pages/PageTest.h"
#include "tests/graphics/fontfiles/MadeCff.h"

namespace folioport::pdfreader {
namespace {

std::string repeated(std::string_view text, int count) {
    std::string all;
    while (count-- > 0) all += text;
    return all;
}

TEST(Shapes, PathsAndClips) {
    expectPages({
        {"a clip holds at once, and until Q",
         "q 0 0 50 50 re W n 0 0 100 100 re f Q 1 0 0 rg 80 80 20 20 re f",
         {{25, 25, black}, {75, 25, white}, {25, 75, white}, {90, 90, red}}},
        {"a clip without a path is forgotten",
         "W n 0 0 20 20 re f 50 50 20 20 re f",
         {{10, 10, black}, {60, 60, black}}},
        {"even-odd",
         "0 0 100 100 re 25 25 50 50 re W* n 0 0 100 100 re 0 0 10 10 re f*",
         {{5, 5, white}, {15, 15, black}, {50, 50, white}}},
        {"slanted squares",
         "q 1 0 1 1 0 0 cm 0 0 20 20 re f Q 1 0 1 1 0 50 cm 0 0 20 20 re f",
         {{20, 10, black}, {20, 60, black}, {70, 60, white}}},
        {"a segment after h begins a figure",
         "4 w 10 10 m 50 10 l h 10 90 l 90 90 l S",
         {{10, 50, black}, {50, 90, black}, {50, 50, white}}},
        {"a pen that isn't round",
         "10 0 0 1 0 0 cm 2 w 2 20 6 60 re 1 0 0 rg B",
         {{12, 50, black}, {28, 50, black}, {50, 77, red}, {50, 83, white}}},
        {"dashes and caps, with whole reals",
         "2 0 0 2 0 0 cm 2.0 J 4 w [5 15] 0 d 5 25 m 50 25 l S",
         {{7, 50, black}, {22, 50, black}, {35, 50, white}, {55, 50, black}}},
        {"the line state of gs",
         "/G gs 10 50 m 90 50 l S",
         {{15, 58, black}, {45, 50, white}, {5, 50, white}},
         "/ExtGState << /G << /LW 20 /D [[20 30] 0] >> >>"},
        {"the miter limit", "10 w 1 M 20 10 m 50 70 l 80 10 l S", {{50, 68, black}, {49, 75, white}}},
        {"wrong operands",
         "1 2 3 0 0 m 1 l /A 5 l 100 0 l foo 100 100 l 1 0 0 0 0 sc f",
         {{90, 10, black}, {10, 90, white}}},
        {"CMYK, and the colorant None",
         "0 0 0 1 k 0 0 30 30 re f 1 0 0 0 k 30 0 30 30 re f /N cs 1 scn 0 0 100 100 re f",
         {{10, 10, {35, 31, 32}}, {40, 10, {0, 173, 239}}, {80, 80, white}},
         "/ColorSpace << /N [/Separation /None /DeviceGray << /FunctionType 2 /Domain [0 1] /N 1 /C1 [0] >>] >>"},
        {"opacities",
         "/G gs 20 w 1 0 0 RG 0 0 100 30 re f 0 70 m 100 70 l S",
         {{50, 10, gray}, {50, 70, {255, 191, 191}}},
         "/ExtGState << /G << /ca 0.5 /CA 0.25 >> >>"},
    });
}

TEST(Shapes, AFilledRectangleWithoutHeightIsALine) {
    const PageCase page{"", "1 0 0 rg 0 50.5 100 0 re f"};
    expectProbes(paintedByUs(opened(page.file())), {{50, 49, white}, {50, 50, red}, {50, 51, white}}, "our picture");
}

TEST(Shapes, TurnedAndCutPages) {
    const std::string corners = "1 0 0 rg 10 20 10 10 re f 0 0 1 rg 80 50 10 10 re f";
    const std::string cut = "/CropBox [10 20 90 60] /Rotate ";
    expectPages({
        {"90", corners, {{5, 75, red}, {35, 5, blue}}, "", {}, cut + "90"},
        {"180", corners, {{75, 35, red}, {5, 5, blue}}, "", {}, cut + "180"},
        {"270", corners, {{35, 5, red}, {5, 75, blue}}, "", {}, cut + "270"},
        {"45 is upright", corners, {{5, 5, red}, {75, 35, blue}}, "", {}, cut + "45"},
    });
}

TEST(Shapes, FormsKeepToThemselves) {
    const std::string forms = "/XObject << /A 4 0 R /B 5 0 R >>";
    expectPages({
        {"surplus Q and q",
         "q 1 0 0 rg /A Do 0 0 20 20 re f /B Do 30 0 20 20 re f Q 60 0 20 20 re f",
         {{10, 10, red}, {40, 10, red}, {70, 10, black}},
         forms,
         {formText("", "Q Q 0 g"), formText("", "q 0 1 0 rg 1 0 0 1 0 50 cm q")}},
        {"a box clips, and none doesn't",
         "/A Do /B Do",
         {{55, 5, black}, {75, 5, white}, {90, 90, black}},
         forms,
         {formText("/BBox [0 0 10 10] /Matrix [2 0 0 2 50 0]", "0 0 50 50 re f"),
          streamText("/Subtype /Form", "80 80 20 20 re f")}},
        {"a form that draws itself twice",
         "/A Do",
         {{5, 5, black}},
         forms,
         {formText("", "/A Do /A Do 0 0 10 10 re f")}},
        {"contents with something else among them",
         "0 0 20 20",
         {{10, 10, black}, {60, 60, black}},
         "",
         {streamText("", "re f 50 50 20 20 re f")},
         "/Contents [3 0 R 5 4 0 R]"},
        {"endless saves",
         "q 1 0 0 rg " + repeated("q ", 200'000) + repeated("Q ", 200'000) + "0 0 20 20 re f",
         {{10, 10, red}}},
        {"endless clips", repeated("0 0 m 200 0 l 0 200 l W n ", 2500) + "0 0 20 20 re f", {{10, 10, black}}},
    });
}

TEST(Shapes, InlineImagesEndWhereTheirDataEnd) {
    const auto image = [](const std::string& entries, const std::string& data) {
        return "q 40 0 0 40 0 0 cm BI /W 4 /H 1 /BPC 8 /CS /G " + entries + " ID " + data + " Q 50 50 20 20 re f";
    };
    const std::vector<Probe> probes = {{1, 20, {32, 32, 32}}, {60, 60, black}};
    expectPages({
        {"plain", image("", " EI \nEI"), probes},
        {"no blank before the end", image("", " EI EI"), probes},
        {"filtered", image("/F /RL", "\x03 EI \x80 EI"), probes},
        {"an unknown filter", image("/F /Foo", "data EI"), {{1, 20, white}, {60, 60, black}}},
    });
}

TEST(Shapes, Annotations) {
    expectPages({
        {"an appearance under a turned matrix fills its rectangle",
         "",
         {{25, 25, red}, {55, 55, blue}, {70, 40, white}},
         "",
         {formText("/BBox [0 0 10 20] /Matrix [0 1 -1 0 0 0]", "0 0 1 rg 0 0 10 10 re f 1 0 0 rg 0 10 10 10 re f")},
         "/Annots [<< /Subtype /Stamp /Rect [20 20 60 60] /AP << /N 4 0 R >> >>"
         " << /Subtype /Stamp /F 2 /Rect [60 0 100 100] /AP << /N 4 0 R >> >>]"},
        {"a field without an appearance shows its value",
         "",
         {{14, 40, black}, {60, 40, white}},
         "",
         {"<< /Subtype /Widget /FT /Tx /Rect [0 0 100 100] /V (I) /DA (/F 90 Tf) >>"},
         "/Annots [4 0 R]",
         "/AcroForm << /Fields [4 0 R] /DR << /Font << /F << /Subtype /Type1 /BaseFont /Helvetica-Bold >> >> >> >>"},
    });
}

TEST(Shapes, FramesOfLinksArePaintedButDontBelongToTheNewPage) {
    const auto link = [](const std::string& entries) {
        return "<< /Subtype /Link /A << /S /URI /URI (x:) >> " + entries + " >>";
    };
    const PageCase page{.content = "1 0 0 1 500 0 cm",
                        .objects = {formText("", "0 0 100 100 re f")},
                        .pageEntries = "/Annots [" + link("/Rect [10 10 90 30] /Border [0 0 4 [10]]") +
                                       link("/F 4 /Rect [10 50 90 90] /C [1 0 0] /BS << /S /U /W 4 >>") +
                                       link("/Rect [97 0 100 100] /AP << /N 4 0 R >>") +
                                       link("/Rect [10 92 90 98] /F 2") + "]"};
    const std::vector<Probe> probes{{12, 10, blue}, {25, 10, white}, {25, 50, red}, {45, 50, red}, {25, 90, white}};
    const PdfDocument document = opened(page.file());
    expectProbes(paintedByUs(document), probes, "our picture");
    for (const auto taker : {IKwRenderer::pdfWriter, IKwRenderer::docxRenderer})
        EXPECT_TRUE(elementsOf(document, Element::path, taker).empty());

    const auto pages = create<IKwDocumentRenderer>("CKwDocumentRenderer");
    pages.as<IKwRenderer>()->NewPage();
    DrawingContext context;
    displayPage(document, 1, context, *pages.as<IKwRenderer>());
    expectProbes(painted(100, 100, [&](IKwRenderer& painter) { pages->DrawPage(0, painter); }), probes, "recorded");

    const TemporaryFolder folder("");
    writeAsNewPdf(document, folder.path() / "new.pdf");
    const PdfDocument written = opened(readFile(folder.path() / "new.pdf"));
    expectProbes(paintedByUs(written), probes, "our PDF");
    const PdfObject& links = written.page(1)->annotations();
    EXPECT_EQ(links.arrayElement(3).dictGet("Border").asNumbers(), (std::vector<double>{0, 0, 0}));
    EXPECT_FALSE(PdfAnnot(links.arrayElement(0)).isVisible(true));
    EXPECT_TRUE(PdfAnnot(links.arrayElement(1)).isVisible(true)) << "printed, as in the source";
}

TEST(Shapes, ALongClipIsNotRepeatedForEachClipInside) {
    const std::string lowerHalf = "0 0 m " + repeated("50 0 l 100 0 l ", 100) + "100 50 l 0 50 l W n ";
    PageCase page{
        "", "q 1 0 0 rg " + lowerHalf, {{2, 25, red}, {92, 25, red}, {97, 25, white}, {92, 70, white}, {95, 95, red}}};
    for (int x = 0; x < 100; x += 10) page.content += format("q {0:d} 0 5 100 re W n 0 0 100 100 re f Q ", x);
    page.content += "Q 1 0 0 rg 90 90 10 10 re f " + lowerHalf + "q 0 0 5 5 re W n 0 0 9 9 re f Q 0 0 1 1 re f";
    expectPages({page});

    const TemporaryFolder folder("");
    const std::filesystem::path file = folder.path() / "new.pdf";
    writeAsNewPdf(opened(page.file()), file);
    const std::string content = outputOf("mutool show -b " + file.string() + " pages/1/Contents");
    std::istringstream text(content);
    const std::vector<std::string> words(std::istream_iterator<std::string>(text), {});
    EXPECT_EQ(std::ranges::count(words, "W"), 11 + 2 * 2) << "the inner clips, and each long one twice";
    EXPECT_EQ(std::ranges::count(words, "q"), std::ranges::count(words, "Q"));
}

/// With an allowance of a few milliseconds.
void expectTooComplex(const PageCase& page) {
    SCOPED_TRACE(page.name);
    const PdfDocument document = opened(page.file());
    const auto shared = std::make_shared<DrawingContext::Shared>();
    shared->mostWorkOfPage = 7e6;
    DrawingContext context(shared);
    try {
        displayPage(document, 1, context, *create<IKwRenderer>("CKwDocumentRenderer"));
        ADD_FAILURE();
    } catch (const Failure& failure) {
        EXPECT_EQ(failure.code(), errorFileFormat);
        EXPECT_EQ(failure.text(), "page 1 is too complex");
    }
}

TEST(Shapes, WorkThatMultipliesIsTooComplex) {
    PageCase forms{"forms", "/N Do", {}, "/XObject << /N 4 0 R >>"};
    for (int next = 5; next < 35; ++next) {
        forms.objects.push_back(
            formText(format("/Resources << /XObject << /N {0:d} 0 R >> >>", next), repeated("/N Do ", 10)));
    }
    expectTooComplex(forms);
    expectTooComplex({"a clip of letters", "BT /F 9 Tf 7 Tr (" + repeated("g", 2000) + ") Tj ET"});
    expectTooComplex({"a long clip that each one inside repeats",
                      "0 0 m " + repeated("50 0 l 100 0 l ", 1500) + "100 50 l 0 50 l W n " +
                          repeated("q 0 0 50 50 re W n 0 0 9 9 re f Q ", 200)});
    expectTooComplex({"inline images whose end is searched in vain",
                      repeated("BI /W 9000 /H 1 /BPC 8 /CS /G ID x EI ", 100) + repeated(" ", 50'000)});

    const auto call = [](int subroutine) { return graphics::cffNumbers({subroutine - 107}) + '\x1D'; };
    graphics::MadeCff font{.glyphs = {"\x0E", call(0) + '\x0E'}, .charset = '\0' + graphics::words({34})};
    for (int next = 1; next < 9; ++next) font.globalSubroutines.push_back(repeated(call(next), 10) + '\x0B');
    font.globalSubroutines.push_back(graphics::cffNumbers({0}) + "\x0C\x12\x0B");
    expectTooComplex(
        {"subroutines of a glyph",
         "BT /G 9 Tf 7 Tr (A) Tj ET",
         {},
         "/Font << /G << /Subtype /Type1 /BaseFont /G /FontDescriptor << /Flags 4 /FontFile3 4 0 R >> >> >>",
         {streamText("/Subtype /Type1C", font.bytes())}});
}

enum class Road { picture, document, pdf };

/// Empty, or why the page wasn't drawn.
std::string refusalOf(const PageCase& page, Road road) {
    const PdfDocument document = opened(page.file());
    const auto shared = std::make_shared<DrawingContext::Shared>();
    shared->mostWorkOfPage = 15e6;
    DrawingContext context(shared);
    const TemporaryFolder folder("");
    const auto editable = create<IKwDocxRenderer>("CKwDocxRenderer");
    editable->SetSettings("<DocxRenderer destinationpath='" + folder.path().string() + "/pivot'/>");
    editable->NewPage();
    const auto writer = create<IPDFWriter>("CPDFWriter");
    writer->CreatePDF();
    writer.as<IKwRenderer>()->NewPage();
    try {
        SImageOutputDev painter(context);
        switch (road) {
            case Road::picture: document.drawPage(painter, 1, {}, context); break;
            case Road::document: displayPage(document, 1, context, *editable); break;
            case Road::pdf: displayPage(document, 1, context, *writer.as<IKwRenderer>()); break;
        }
        return "";
    } catch (const Failure& failure) {
        return failure.text();
    }
}

// The same operators are refused when they paint the whole page, and not when they paint a dot.
TEST(Shapes, PaintingMuchIsTooComplex) {
    const std::string fill = "0 0 100 100 re f ";
    const std::string resources =
        "/ExtGState << /Half << /ca 0.5 >> /Hue << /BM /Hue >> /Mask << /SMask << /S /Luminosity /G 4 0 R >> >>"
        " /Dot << /SMask << /S /Luminosity /G 9 0 R >> >> >>"
        " /XObject << /Group 4 0 R /Image 5 0 R /Large 10 0 R >> /Pattern << /Tiles 6 0 R >> /Shading << /Radial << "
        "/ShadingType 3"
        " /ColorSpace /DeviceRGB /Coords [50 50 0 50 50 90] /Function << /FunctionType 2 /N 1 /Domain [0 1]"
        " /C0 [1 1 0] /C1 [0 1 1] >> >> /Mesh 7 0 R >> /Font << /T << /Subtype /Type3 /FontMatrix [1 0 0 1 0 0]"
        " /FirstChar 97 /Widths [0] /Encoding << /Differences [97 /g1] >> /CharProcs << /g1 8 0 R >> >> >>";
    const std::vector<std::string> objects = {
        formText("/Group << /S /Transparency /I true >>", "0.5 g " + fill),
        streamText("/Subtype /Image /Width 2 /Height 2 /BitsPerComponent 8 /ColorSpace /DeviceGray", "abcd"),
        streamText("/PatternType 1 /PaintType 1 /BBox [0 0 5 5] /XStep 5 /YStep 5", "0 0 2 2 re f"),
        streamText("/ShadingType 5 /ColorSpace /DeviceGray /BitsPerCoordinate 8 /BitsPerComponent 8 /VerticesPerRow 2 "
                   "/Decode [0 100 0 100 0 1] /Filter /ASCIIHexDecode",
                   repeated("000000 FF0080 00FFFF FFFF00 ", 500) + ">"),
        streamText("", "1 0 d0 " + repeated(fill, 10)),
        formText("/Group << /S /Transparency /I true >>", "0 0 1 1 re f"),
        streamText("/Subtype /Image /Width 1000 /Height 1000 /BitsPerComponent 8 /ColorSpace /DeviceGray",
                   std::string(1'000'000, 'a'))};
    const struct {
        std::string name, begin, painting;
        int count = 600;
        std::vector<Road> roads = {Road::picture, Road::document};
    } cases[] = {{"fills", "", fill, 8000, {Road::picture}},
                 {"half-transparent fills", "/Half gs", fill},
                 {"blend modes", "/Hue gs", fill},
                 {"soft masks", "/Mask gs", fill},
                 {"groups", "/Half gs", "/Group Do "},
                 {"gradients", "0 0 100 100 re W n", "/Radial sh "},
                 {"half-transparent gradients", "/Half gs 0 0 100 100 re W n", "/Radial sh ", 600, {Road::pdf}},
                 {"meshes", "0 0 100 100 re W n", "/Mesh sh ", 2},
                 {"pictures", "/Half gs 100 0 0 100 0 0 cm", "/Image Do "},
                 {"turned pictures", "70 70 -70 70 50 -20 cm", "/Image Do ", 600, {Road::picture}},
                 {"tiles", "/Pattern cs /Tiles scn", fill},
                 {"glyphs", "/Half gs BT /T 1 Tf", "(a) Tj ", 60},
                 {"crowded lines", "0 0 m", "100 99 l 0 50 l 99 100 l 0 0 l ", 6000}};
    for (const auto& [name, begin, painting, count, roads] : cases) {
        const std::string content = begin + ' ' + repeated(painting, count) + "f";
        for (const Road road : roads) {
            SCOPED_TRACE(name + ", road " + std::to_string(static_cast<int>(road)));
            EXPECT_EQ(refusalOf({"", content, {}, resources, objects}, road), "page 1 is too complex");
            EXPECT_EQ(refusalOf({"", "0.01 0 0 0.01 0 0 cm " + content, {}, resources, objects}, road), "");
        }
    }
    // These cost as much when a dot of them is seen.
    for (const std::string& content :
         {"0 0 1 1 re W n 9 w 1 j 0 0 m " + repeated("100 99 l 0 50 l 99 100 l 0 0 l ", 12'000) + "S",
          "100 0 0 100 0 0 cm " + repeated("/Large Do ", 60),
          repeated("1 0 0 1 0 0.01 cm /Dot gs 0 0 1 1 re f ", 1500)})
        EXPECT_EQ(refusalOf({"", content, {}, resources, objects}, Road::picture), "page 1 is too complex");
    // Lines with more dashes than can be seen stay whole. Three that begin anew may have a few more than was foreseen.
    EXPECT_EQ(refusalOf({"", "[.0001] 0 d " + repeated("0 50 m 100 50 l S ", 300)}, Road::picture), "");
    const std::string three = "0 10 m 33.3331 10 l 0 20 m 33.3331 20 l 0 30 m 33.3331 30 l S ";
    EXPECT_EQ(refusalOf({"", "[.0005] 0 d " + repeated(three, 300)}, Road::picture), "page 1 is too complex");
}

TEST(Shapes, PagesTogetherAreTooMuchForTheirFile) {
    const PdfDocument document = opened(PageCase{"", repeated("0 0 100 100 re f ", 1000)}.file());
    const auto shared = std::make_shared<DrawingContext::Shared>();
    DrawingContext context(shared);
    const auto draw = [&] { displayPage(document, 1, context, *make<graphics::NotingRenderer>()); };
    draw();
    const double workOfPage = shared->mostWorkOfPage - context.work().remaining();
    shared->allowance.ofDocument = 1.5 * workOfPage;
    draw();  // again, which doesn't count twice
    EXPECT_THROW(shared->addWork(2, workOfPage), Failure);
    EXPECT_THROW(draw(), Failure);
    shared->allowance.ofPage = workOfPage;
    draw();
}

}  // namespace
}  // namespace folioport::pdfreader
