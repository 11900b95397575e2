#include <fstream>

#include "components/pdfreader/devices/raster/SImageOutputDev.h"
#include "tests/components/pdfreader/pages/PageTest.h"
#include "tests/components/pdfreader/patterns/ShadingText.h"
#include "tests/fuzz/fuzz.h"

namespace folioport::pdfreader {
namespace {

constexpr Rgb paleRed{255, 128, 128}, purple{128, 0, 128};
const std::string firstObjectAsPattern = "/Pattern << /P 4 0 R >>", firstObjectAsShading = "/Shading << /S 4 0 R >>";
const std::string patternEverywhere = "/Pattern cs /P scn 0 0 100 100 re f";
const std::string halfOpaqueState = " /ExtGState << /G << /ca 0.5 /CA 0.5 >> >>";
const std::string circlePath =
    "90 50 m 90 72 72 90 50 90 c 28 90 10 72 10 50 c 10 28 28 10 50 10 c 72 10 90 28 90 50 c";

/// Red at x = 20.5 and blue at x = 80.5.
std::string gradientText(const std::string& entries) {
    return "<< " + entries + " /ShadingType 2 /ColorSpace /DeviceRGB /Coords [20.5 0 80.5 0] /Function " + redToBlue +
           " >>";
}

std::string shadingPatternText(const std::string& shading, const std::string& entries = "") {
    return "<< /PatternType 2 " + entries + " /Shading " + shading + " >>";
}

std::string tilesText(const std::string& entries, std::string_view content) {
    return streamText(
        entries + " /PatternType 1 /PaintType 1 /TilingType 1 /BBox [0 0 10 10] /XStep 10 /YStep 10 /Resources << >>",
        content);
}

std::string meshText(int type, const std::string& entries, const std::string& data) {
    const std::string dictionary = meshDictionary(type, entries);
    return streamText(std::string_view(dictionary).substr(2, dictionary.size() - 4), data);
}

/// The share of pixels that differ clearly.
double shareOfUnlikePixels(const PagePixels& one, const PagePixels& other) {
    constexpr int tolerance = 12;
    int unlike = 0;
    for (int y = 0; y < one.height; ++y) {
        for (int x = 0; x < one.width; ++x) {
            unlike += !std::ranges::equal(one.at(x, y), other.at(x, y),
                                          [](int a, int b) { return std::abs(a - b) <= tolerance; });
        }
    }
    return 1.0 * unlike / (one.width * one.height);
}

/// The probes hold, and apart from edges both roads look as the source does in mutool.
void expectPagesAsInMutool(const std::vector<PageCase>& cases) {
    constexpr double shareOfEdges = 0.06;
    expectPages(cases);
    const TemporaryFolder folder("");
    for (const PageCase& page : cases) {
        std::ofstream(folder.path() / "source.pdf", std::ios::binary) << page.file();
        const PagePixels expected = paintedByMutool(folder.path() / "source.pdf");
        const PdfDocument document = opened(page.file());
        writeAsNewPdf(document, folder.path() / "new.pdf");
        EXPECT_LT(shareOfUnlikePixels(paintedByUs(document), expected), shareOfEdges) << page.name;
        EXPECT_LT(shareOfUnlikePixels(paintedByMutool(folder.path() / "new.pdf"), expected), shareOfEdges) << page.name;
    }
}

TEST(Patterns, Gradients) {
    const std::string boxed = shadingPatternText(gradientText("/Extend [true false] /BBox [0 30 100 100]"));
    expectPagesAsInMutool({
        {"axial, with a box and one end extended",
         "/Pattern cs /P scn " + circlePath + " f",
         {{14, 50, red}, {50, 50, purple}, {85, 50, white}, {50, 20, white}, {12, 88, white}},
         firstObjectAsPattern,
         {boxed}},
        {"as a stroke",
         "/Pattern CS /P SCN 12 w [60 10] 0 d " + circlePath + " S",
         {{50, 50, white}, {50, 10, white}},
         firstObjectAsPattern,
         {boxed}},
        {"radial, in the pattern's space whatever the matrix is",
         "2 0 0 2 -50 -50 cm /Pattern cs /P scn " + circlePath + " f",
         {{50, 50, red}, {50, 95, blue}},
         firstObjectAsPattern,
         {shadingPatternText(
             "<< /ShadingType 3 /ColorSpace /DeviceRGB /Coords [0 0 5 0 0 20] /Extend [true true] /Function " +
                 redToBlue + " >>",
             "/Matrix [2 0 0 2 50 50]")}},
        {"it stays in place in a form that inherits it",
         "/Pattern cs /P scn 1 0 0 1 40 0 cm /X Do",
         {{50, 50, purple}, {90, 50, white}},
         firstObjectAsPattern + " /XObject << /X 5 0 R >>",
         {shadingPatternText(gradientText("")), formText("", "0 0 60 100 re f")}},
        {"the background of a pattern",
         patternEverywhere,
         {{10, 50, green}, {50, 50, purple}},
         firstObjectAsPattern,
         {shadingPatternText(gradientText("/Background [0 1 0]"))}},
        {"an axis without a length has no colours",
         patternEverywhere,
         {{10, 50, green}, {50, 50, green}},
         firstObjectAsPattern,
         {shadingPatternText(
             "<< /ShadingType 2 /ColorSpace /DeviceRGB /Coords [30 50 30 50] /Extend [true true] /Background [0 1 0]"
             " /Function " +
             redToBlue + " >>")}},
    });
    expectPages({
        {"sh has no background, and heeds clip and opacity",
         "/G gs 0 0 100 50 re W n /S sh",
         {{10, 25, white}, {90, 25, {128, 128, 255}}, {90, 75, white}},
         firstObjectAsShading + halfOpaqueState,
         {gradientText("/Background [0 1 0] /Extend [false true]")}},
        {"a singular matrix",
         patternEverywhere + " 1 1 1 1 0 0 cm /S sh",
         {{50, 50, white}},
         firstObjectAsPattern + " /Shading << /S " + gradientText("") + " >>",
         {shadingPatternText(gradientText("/Background [0 0 0]"), "/Matrix [0 0 0 0 0 0]")}},
    });
}

TEST(Patterns, AFilledGradientStaysAShadingInANewPdf) {
    const TemporaryFolder folder("");
    const PageCase page{"", patternEverywhere, {}, firstObjectAsPattern, {shadingPatternText(gradientText(""))}};
    writeAsNewPdf(opened(page.file()), folder.path() / "new.pdf");
    const std::string trace = outputOf("mutool trace " + (folder.path() / "new.pdf").string());
    EXPECT_NE(trace.find("<fill_shade"), trace.npos);
    EXPECT_EQ(trace.find("image"), trace.npos);
}

TEST(Patterns, Meshes) {
    const std::string triangles =
        meshData({0, 0, 0, 255, 0, 0, 0, 100, 0, 0, 255, 0, 0, 0, 100, 0, 0, 255, 1, 100, 100, 0, 0, 0});
    const std::string lattice = meshData({10, 10, 255, 0, 0, 90, 0, 0, 255, 0, 0, 90, 0, 0, 255, 80, 80, 0, 0, 0});
    const std::string innerPoints = meshData({20, 40, 30, 70, 45, 60, 50, 20});
    const std::string ofFunction = "/Decode [0 255 0 255 0 1] /Function " + redGreenBlue;
    expectPagesAsInMutool({
        {"free triangles", "/S sh", {{49, 50, {0, 126, 129}}}, firstObjectAsShading, {meshText(4, "", triangles)}},
        {"a lattice", "/S sh", {{95, 95, white}}, firstObjectAsShading, {meshText(5, "/VerticesPerRow 2", lattice)}},
        {"Coons patches",
         "/S sh",
         {{50, 95, white}},
         firstObjectAsShading,
         {meshText(6, "", patchBorder + patchColors + nextPatch)}},
        {"a tensor patch as a pattern",
         "/Pattern cs /P scn " + circlePath + " f",
         {{12, 12, white}},
         firstObjectAsPattern,
         {shadingPatternText("5 0 R"), meshText(7, "", patchBorder + innerPoints + patchColors)}},
        {"the input of a function is mixed, not its colours",
         "0.5 0 0 1 0.5 0 cm /S sh",
         {{50, 10, green}},
         firstObjectAsShading,
         {meshText(4, ofFunction, meshData({0, 0, 0, 0, 0, 200, 0, 255, 0, 200, 100, 255}))}},
        {"a function of the place",
         "/S sh",
         {{50, 50, {129, 129, 0}}, {5, 50, white}},
         firstObjectAsShading,
         {"<< /ShadingType 1 /ColorSpace /DeviceRGB /Matrix [80 0 0 80 10 10] /Function 5 0 R >>",
          streamText("/FunctionType 4 /Domain [0 1 0 1] /Range [0 1 0 1 0 1]", "{ 0 }")}},
    });
}

TEST(Patterns, AMeshIsOneLayerAndADamagedOneCostsOnlyItself) {
    const std::string redTriangle = meshData({0, 0, 0, 255, 0, 0, 0, 100, 0, 255, 0, 0, 0, 0, 100, 255, 0, 0});
    const std::string thenASquare = "/S sh 0 0 1 rg 80 80 20 20 re f";
    const std::vector<Probe> onlyTheSquare{{20, 20, white}, {90, 90, blue}};
    std::string ranges;
    for (int i = 0; i < 33; ++i) ranges += " 0 1";
    expectPages({
        {"triangles don't show through each other",
         "/G gs /S sh",
         {{20, 20, paleRed}},
         firstObjectAsShading + halfOpaqueState,
         {meshText(4, "", redTriangle + redTriangle)}},
        {"a first flag of 2",
         thenASquare,
         onlyTheSquare,
         firstObjectAsShading,
         {meshText(6, "", nextPatch + nextPatch)}},
        {"no vertices in a row",
         thenASquare,
         onlyTheSquare,
         firstObjectAsShading,
         {meshText(5, "/VerticesPerRow 0", redTriangle)}},
        {"33 outputs",
         thenASquare,
         onlyTheSquare,
         firstObjectAsShading,
         {meshText(4, "/Function 5 0 R", redTriangle),
          streamText("/FunctionType 4 /Domain [0 1] /Range [" + ranges + "]", "{ }")}},
        {"a program that fails",
         thenASquare,
         {{90, 90, blue}},
         firstObjectAsShading,
         {meshText(4, "/Function 5 0 R", redTriangle),
          streamText("/FunctionType 4 /Domain [0 1] /Range [0 1 0 1 0 1]", "{ 1 0 idiv 200 index }")}},
    });
}

TEST(Patterns, Tiles) {
    const std::string redQuarter = "1 0 0 rg 0 0 5 5 re f";
    const std::vector<Probe> quarters{{2, 2, red}, {7, 2, white}, {92, 82, red}, {92, 87, white}};
    const std::string uncolored = firstObjectAsPattern + " /ColorSpace << /U [/Pattern /DeviceRGB] >>";
    expectPagesAsInMutool({
        {"few tiles",
         patternEverywhere,
         {{10, 10, red}, {30, 10, white}, {90, 90, red}},
         firstObjectAsPattern,
         {tilesText("/Matrix [4 0 0 4 0 0]", redQuarter)}},
    });
    expectPages({
        {"cells that overlap",
         patternEverywhere,
         {{22, 22, blue}, {27, 22, red}, {27, 27, red}},
         firstObjectAsPattern,
         {streamText("/PatternType 1 /PaintType 1 /BBox [0 0 20 20] /XStep 10 /YStep 10",
                     "0 0 1 rg 0 0 5 5 re f 1 0 0 rg 10 10 10 10 re f")}},
        {"a step of 0 is the box's size",
         patternEverywhere,
         quarters,
         firstObjectAsPattern,
         {tilesText("/XStep 0 /YStep -10", redQuarter)}},
        {"gaps, and a box that cuts",
         patternEverywhere,
         {{97, 2, red}, {2, 2, red}, {7, 2, white}, {42, 82, red}, {42, 92, white}},
         firstObjectAsPattern,
         {tilesText("/BBox [-5 0 5 10] /XStep 20 /YStep 20", "1 0 0 rg -50 -50 99 99 re f")}},
        {"turned",
         patternEverywhere,
         {{7, 2, red}, {2, 2, white}, {87, 92, red}},
         firstObjectAsPattern,
         {tilesText("/Matrix [0 1 -1 0 0 0]", redQuarter)}},
        {"a stroke has its own colour, and the cell a fresh pen",
         "/U cs 0 1 0 /P scn /U CS 0 0 1 /P SCN 40 w 0 50 m 100 50 l S",
         {{50, 45, blue}, {50, 40, white}, {50, 15, white}},
         uncolored,
         {tilesText("/PaintType 2", "1 0 0 RG 0 4.7 m 10 4.7 l 0 5.5 m 10 5.5 l 0 6.3 m 10 6.3 l S")}},
        {"opacity counts once, for many tiles and for few",
         "/G gs /Pattern cs /P scn 0 0 100 50 re f 0 90 10 10 re f",
         {{2, 2, paleRed}, {2, 92, paleRed}},
         firstObjectAsPattern + halfOpaqueState,
         {tilesText("", redQuarter + " " + redQuarter)}},
        {"a cell smaller than a pixel is its average",
         patternEverywhere,
         {{0, 0, {255, 191, 191}}, {61, 37, {255, 191, 191}}},
         firstObjectAsPattern,
         {tilesText("/Matrix [0.00001 0 0 0.00001 0 0]", redQuarter)}},
        {"a step of 0.0001",
         patternEverywhere,
         {{0, 0, red}, {57, 57, red}},
         firstObjectAsPattern,
         {tilesText("/XStep 0.0001 /YStep 0.0001", redQuarter)}},
        {"a pattern that uses itself",
         patternEverywhere,
         quarters,
         firstObjectAsPattern,
         {tilesText("/Resources << " + firstObjectAsPattern + " >>", patternEverywhere + " " + redQuarter)}},
        {"a stencil",
         "1 1 0 rg 0 0 100 100 re f /Pattern cs /P scn 100 0 0 100 0 0 cm BI /W 2 /H 2 /IM true /D [1.0 0.0] ID "
         "\x80\x40 EI",
         {{2, 92, red}, {7, 92, yellow}, {92, 92, yellow}, {92, 2, red}, {2, 2, yellow}},
         firstObjectAsPattern,
         {tilesText("", redQuarter)}},
    });
}

TEST(Patterns, AHatchingIsEvenAndDoesNotDrift) {
    // Lines of 1.2 points at steps of 2.4 meet the pixels in five ways, and then repeat.
    const PageCase page{"",
                        "/U cs 0 0 1 /P scn 0 0 100 100 re f",
                        {},
                        firstObjectAsPattern + " /ColorSpace << /U [/Pattern /DeviceRGB] >>",
                        {tilesText("/PaintType 2 /Matrix [0.24 0 0 0.04 0 0]", "0 0 5 10 re f")}};
    const PagePixels pixels = paintedByUs(opened(page.file()));
    for (int x = 0; x < pixels.width; ++x) {
        const auto inkUpTo = [](double place) {
            return std::floor(place / 2.4) * 1.2 + std::min(std::fmod(place, 2.4), 1.2);
        };
        const int expected = 255 * (1 - inkUpTo(x + 1.001) + inkUpTo(x + 0.001));
        for (const int y : {0, 41, 99}) {
            ASSERT_NEAR(pixels.at(x, y)[0], expected, 40) << "at " << x << ", " << y;
            ASSERT_EQ(pixels.at(x, y)[2], 255);
        }
    }
}

TEST(Patterns, WithinAGlyphComeInPieces) {
    const auto glyph = [](const std::string& name, const std::string& procedure, std::vector<Probe> probes,
                          const std::string& object) {
        return PageCase{
            name,
            "BT /T 1 Tf (a) Tj ET",
            std::move(probes),
            firstObjectAsPattern + firstObjectAsShading +
                " /Font << /T << /Subtype /Type3 /FontMatrix [1 0 0 1 0 0] /FontBBox [0 0 100 100] /FirstChar 97"
                " /LastChar 97 /Widths [100] /Encoding << /Differences [97 /g] >> /CharProcs << /g 5 0 R >> >> >>",
            {object, streamText("", "100 0 d0 " + procedure)}};
    };
    expectPages({
        glyph("tiles", patternEverywhere, {{2, 2, red}, {7, 2, white}, {92, 82, red}},
              tilesText("", "1 0 0 rg 0 0 5 5 re f")),
        glyph("a mesh", "/S sh", {{20, 3, {254, 0, 0}}, {90, 90, white}},
              meshText(4, "", meshData({0, 0, 0, 255, 0, 0, 0, 100, 0, 253, 0, 0, 0, 0, 100, 255, 0, 0}))),
    });
}

TEST(Patterns, FuzzTheGeometryOfTiles) {
    const std::vector<std::string> seeds{"/BBox [-1 -2 9 8] /XStep 7 /YStep 11 /Matrix [0.5 0.1 -0.2 0.7 3 4]",
                                         "/BBox [0 0 30 2] /XStep 32767 /YStep 0.5 /Matrix [1 0 0 1 0 0]"};
    fuzz(seeds, 150, [](std::string_view entries) {
        const PageCase page{
            "", patternEverywhere, {}, firstObjectAsPattern, {tilesText(std::string(entries), "0 0 5 5 re B")}};
        DrawingContext context;
        SImageOutputDev device(context);
        opened(page.file()).drawPage(device, 1, {36, 36}, context);
    });
}

}  // namespace
}  // namespace folioport::pdfreader
