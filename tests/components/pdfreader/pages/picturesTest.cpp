#include "graphics/pictures/encodePicture.h"
#include "tests/components/pdfreader/pages/PageTest.h"

namespace folioport::pdfreader {
namespace {

using namespace std::string_literals;

const std::string wholePageOverYellow = "1 1 0 rg 0 0 100 100 re f 1 0 0 rg 100 0 0 100 0 0 cm ";

std::string imageText(const std::string& entries, std::string_view samples) {
    return streamText("/Subtype /Image " + entries, samples);
}

/// The first object is drawn over a yellow page, with red as the fill.
PageCase pictureCase(std::string name, std::vector<Probe> probes, std::vector<std::string> objects) {
    return {std::move(name), wholePageOverYellow + "/I Do", std::move(probes), "/XObject << /I 4 0 R >>",
            std::move(objects)};
}

std::string blueJpeg() {
    Picture picture{Picture::rgb, 2, 1, "\0\0\xFF\0\0\xFF"s};
    return graphics::encodeJpeg(picture);
}

TEST(Colors, OfInksAndColorants) {
    const std::string tint = "/DeviceRGB << /FunctionType 2 /Domain [0 1] /N 1 /C0 [1 1 1] /C1 [0 0 1] >>";
    const std::string spaces = "/ColorSpace << /None [/Separation /None " + tint + "] /Blue [/Separation /Blue " +
                               tint + "] /Palette [/Indexed /DeviceRGB 1 <FF000000FF00>] >>";
    expectPages({
        {"inks",
         "0 0 0 1 k 0 0 50 50 re f 1 0 0 0 k 50 0 50 50 re f",
         {{25, 25, {35, 31, 32}}, {75, 25, {0, 173, 239}}}},
        {"the colorant None",
         "/None cs /None CS 20 w 0 0 50 50 re B 100 0 0 100 0 0 cm BI /W 1 /H 1 /IM true ID \0 EI"s,
         {{25, 25, white}, {55, 25, white}},
         spaces},
        {"a space begins with its own colour",
         "/Blue cs 0 0 50 50 re f 0.5 scn 50 0 50 50 re f /Palette cs 1 sc 0 50 50 50 re f",
         {{25, 25, blue}, {75, 25, {128, 128, 255}}, {25, 75, green}},
         spaces},
    });
}

TEST(Pictures, ShowTheirColors) {
    const std::string corners =
        imageText("/Width 2 /Height 2 /BitsPerComponent 8 /ColorSpace /DeviceRGB", "\xFF\0\0\0\xFF\0\0\0\xFF\0\0\0"s);
    expectPages({
        pictureCase("upright", {{10, 90, red}, {90, 90, green}, {10, 10, blue}, {90, 10, black}}, {corners}),
        {"turned",
         "0 100 -100 0 100 0 cm /I Do",
         {{10, 10, red}, {10, 90, green}, {90, 10, blue}},
         "/XObject << /I 4 0 R >>",
         {corners}},
        {"mirrored, under an opacity",
         "/Half gs -100 0 0 -100 100 100 cm /I Do",
         {{90, 10, {255, 128, 128}}, {10, 90, gray}},
         "/XObject << /I 4 0 R >> /ExtGState << /Half << /ca 0.5 >> >>",
         {corners}},
        pictureCase("16 bits", {{50, 50, gray}}, {imageText("/W 1 /H 1 /BPC 16 /CS /G", "\x80\0"s)}),
        pictureCase("a palette one byte short", {{10, 50, blue}, {90, 50, green}},
                    {imageText("/W 2 /H 1 /BPC 1 /CS [/Indexed /DeviceRGB 1 <0000FF00FF>]", "\x40")}),
        pictureCase("a JPEG that isn't as its dictionary says", {{50, 50, blue}},
                    {imageText("/W 70 /H 9 /BPC 4 /CS /G /Filter /DCTDecode", blueJpeg())}),
        {"inline, with an EI in its data",
         "q 100 0 0 50 0 0 cm BI /W 5 /H 1 /BPC 8 /CS /G ID  EI \x80 EI Q 0 50 50 50 re f",
         {{10, 25, {32, 32, 32}}, {90, 25, gray}, {25, 75, black}}},
        {"inline, in Flate without its checksum",
         "q 100 0 0 50 0 0 cm BI /W 1 /H 1 /BPC 8 /CS /G /F /Fl ID \x78\x9C\x6B\0\0 EI Q 0 50 50 50 re f % EI"s,
         {{50, 25, gray}, {25, 75, black}}},
    });
}

TEST(Pictures, HideWhatTheirMasksSay) {
    const std::string fourBlues = "/W 4 /H 1 /BPC 1 /CS [/I /RGB 1 <0000FF0000FF>] ";
    expectPages({
        pictureCase("a stencil", {{10, 50, red}, {90, 50, yellow}},
                    {imageText("/W 2 /H 1 /ImageMask true /Decode [1.0 0.0]", "\x80")}),
        pictureCase("a soft mask of half the size", {{10, 50, gray}, {90, 50, blue}},
                    {imageText(fourBlues + "/SMask 5 0 R", "x"),
                     imageText("/W 2 /H 1 /BPC 8 /CS [/CalGray << /WhitePoint [1 1 1] >>]", "\x80\xFF")}),
        pictureCase("an explicit mask of double size", {{5, 75, blue}, {20, 75, yellow}, {5, 25, yellow}},
                    {imageText(fourBlues + "/Mask 5 0 R", "x"), imageText("/W 8 /H 2 /ImageMask true", "\x55\xAA")}),
        pictureCase("a colour key", {{10, 50, yellow}, {90, 50, blue}}, {imageText(fourBlues + "/Mask [1 1]", "\xC0")}),
        pictureCase("an unusable mask", {{50, 50, blue}},
                    {imageText(fourBlues + "/SMask 5 0 R", "x"), imageText("/W 0", "x")}),
    });
}

TEST(Pictures, RulesFromPostScriptArePathsWhereTablesAreSought) {
    const auto found = [](const std::string& matrix, const std::string& image,
                          IKwRenderer::Taker taker = IKwRenderer::docxRenderer) {
        const PageCase page{.content = "1 0 0 rg " + matrix + " cm BI /IM true " + image + " EI"};
        const std::vector<Element> paths = elementsOf(page, Element::path, taker);
        if (paths.empty()) return std::to_string(elementsOf(page, Element::picture, taker).size()) + " pictures";
        EXPECT_TRUE(paths[0].painting.fill && !paths[0].painting.stroke);
        EXPECT_EQ(paths[0].state.brush.rgba(), (graphics::Rgba{255, 0, 0}));
        return textOf(paths[0].outline);
    };
    const std::string level = "72 0 0 1.44 0 50", pixel = "/W 1 /H 1 ID \0"s;
    const std::string rule = "M0 17.64 L25.4 17.64 L25.4 17.13 L0 17.13 Z";
    EXPECT_EQ(found(level, pixel), rule);
    EXPECT_EQ(found(level, "/W 1 /H 1 /D [1 0] /F /AHx ID 80>"), rule);
    EXPECT_EQ(found("0 72 -1.44 0 72 0", pixel), "M25.4 35.28 L25.4 9.88 L24.89 9.88 L24.89 35.28 Z");
    EXPECT_EQ(found(level, pixel, IKwRenderer::painter), "1 pictures");
    EXPECT_EQ(found(level, "/W 1 /H 1 ID \x80"), "1 pictures") << "it paints nothing";
    EXPECT_EQ(found(level, "/W 2 /H 1 ID \0"s), "1 pictures");
    EXPECT_EQ(found("72 0 0 9 0 50", pixel), "1 pictures") << "a ground";
    EXPECT_EQ(found("72 72 -1 1 9 9", pixel), "1 pictures") << "slanted";
}

TEST(Pictures, AJpegOnThreePagesIsInTheNewPdfOnceAndUnchanged) {
    const std::string page =
        "<< /Type /Page /MediaBox [0 0 100 100] /Contents 2 0 R /Resources << /XObject << /I 3 0 R >> >> >>";
    const PdfDocument document =
        opened(pdfFile({"<< /Pages << /Kids [5 0 R 6 0 R 7 0 R] >> >>", streamText("", wholePageOverYellow + "/I Do"),
                        imageText("/W 2 /H 1 /BPC 8 /CS /RGB /Filter /DCTDecode /SMask 4 0 R", blueJpeg()),
                        imageText("/W 1 /H 1 /BPC 8 /CS /G", "\x80"), page, page, page}));
    ASSERT_EQ(document.pageCount(), 3);
    const TemporaryFolder folder("");
    writeAsNewPdf(document, folder.path() / "new.pdf");
    const std::string file = readFile(folder.path() / "new.pdf");
    EXPECT_NE(file.find(blueJpeg()), std::string::npos);
    EXPECT_EQ(file.find(blueJpeg()), file.rfind(blueJpeg()));
    expectProbes(paintedByMutool(folder.path() / "new.pdf"), {{50, 50, gray}}, "our PDF");
}

}  // namespace
}  // namespace folioport::pdfreader
