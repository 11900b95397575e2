/*
 * Checks transparency groups, blend modes and soft masks by the colours they leave on a page, and
 * then the snapshots, the pictures that stand in for content a taker can't be given as shapes.
 * Pages are put together from shared resource strings and extra streams, which are numbered from
 * object 4 in the order of their list, so the references in the strings depend on that order. The
 * snapshot tests read the recorded elements too, because a page can look right and still hold too
 * many or too large pictures.
 */
#include "tests/components/pdfreader/pages/PageTest.h"

namespace folioport::pdfreader {
namespace {

using namespace std::string_literals;

const std::string group = "/Group << /S /Transparency >>";
// The array for /Luminosity begins with an unknown name, so the reader has to go on to the first
// one it knows. /Compatible means the same as /Normal.
const std::string blendingStates =
    "/ExtGState << /Half << /ca 0.5 >> /Multiply << /BM /Multiply >> /Luminosity << /BM [/Foo /Luminosity] >>"
    " /Difference << /BM /Difference >> /Normal << /BM /Compatible >> >>";

/// The state /M has the form 4 as its mask, /None ends it.
std::string maskStates(const std::string& entries) {
    return "/ExtGState << /M << /SMask << /G 4 0 R " + entries +
           " >> >> /None << /SMask /None >> /Multiply << /BM /Multiply >> >>";
}
// The fill reaches across the page but /BBox cuts it at x = 50. The left half therefore has alpha
// 1 and luminosity 0.5, and in the right half nothing is painted.
const std::string grayLeftHalf = formText(group + "/BBox [0 0 50 100]", "0.5 g 0 0 100 100 re f");

TEST(Transparency, Groups) {
    const std::string resources = blendingStates + "/XObject << /X 4 0 R >>";
    const std::string multiplied = "/Multiply gs 1 1 0 rg 0 0 40 40 re f",
                      own = "/Resources << " + blendingStates + ">>";
    const std::string overCyan = "0 1 1 rg 0 0 100 100 re f /X Do";
    // In the first case the forms overlap at 50, 50, where only blue may show: half of it on white
    // is 128, 128, 255. In the nested case two opacities of a half leave a quarter of the
    // multiplied colour, so cyan turning green keeps 3/4 of its blue, 191. The outer form has no
    // /ExtGState, so its /Half comes from the page's resources.
    expectPages({
        {"opacity counts for the whole",
         "/Half gs /X Do",
         {{10, 10, {255, 128, 128}}, {50, 50, {128, 128, 255}}},
         resources,
         {formText(group, "1 0 0 rg 0 0 60 60 re f 0 0 1 rg 40 40 60 60 re f")}},
        {"colour and line are inherited",
         "0 1 0 rg 0 1 0 RG 20 w /Half gs /X Do",
         {{10, 10, {128, 255, 128}}, {50, 77, {128, 255, 128}}},
         resources,
         {formText(group, "0 0 30 30 re f 0 70 m 100 70 l S")}},
        {"at the page's edge, and beyond it",
         "/Half gs 1 0 0 1 90 90 cm /X Do 1 0 0 1 90 90 cm /X Do",
         {{95, 95, gray}, {50, 50, white}},
         resources,
         {formText(group, "0 0 100 100 re f")}},
        {"a group sees its backdrop", overCyan, {{20, 20, green}}, resources, {formText(group + own, multiplied)}},
        {"also under an opacity",
         "0 1 1 rg 0 0 100 100 re f /Half gs /X Do",
         {{20, 20, {0, 255, 128}}},
         resources,
         {formText(group + own, multiplied)}},
        {"and through a group that it lies in",
         "0 1 1 rg 0 0 30 100 re f /Half gs /X Do",
         {{20, 20, {0, 255, 191}}, {35, 20, {255, 255, 191}}},
         resources,
         {formText(group + "/BBox [10 10 90 90] /Resources << /XObject << /Y 5 0 R >> >>", "/Half gs /Y Do"),
          formText(group + "/BBox [15 15 90 90]" + own, multiplied)}},
        {"an isolated one doesn't",
         overCyan,
         {{20, 20, yellow}},
         resources,
         {formText("/Group << /S /Transparency /I true >> /BBox [0 0 50 50]" + own, multiplied)}},
    });
}

TEST(Transparency, BlendModes) {
    // For Luminosity, blue (0.11) is raised to 0.5, giving 0.39, 0.39, 1.39. Pulling that back
    // into range around 0.5 leaves about 0.44 for red and green, near 111 of 255, and full blue.
    // Paper that nothing has painted takes the source colour as it is, while painted white is
    // inverted by Difference.
    expectPages({
        {"Multiply",
         "0 1 1 rg 0 0 50 100 re f /Multiply gs 1 1 0 rg 0 0 100 100 re f",
         {{20, 50, green}, {80, 50, yellow}},
         blendingStates},
        {"Luminosity",
         "0 0 1 rg 0 0 100 100 re f /Luminosity gs 0.5 g 0 0 100 100 re f",
         {{50, 50, {111, 111, 255}}},
         blendingStates},
        {"the paper isn't blended with",
         "1 g 0 0 50 100 re f /Difference gs 1 0 0 rg 0 0 100 100 re f",
         {{20, 50, {0, 255, 255}}, {80, 50, red}},
         blendingStates},
    });
}

TEST(Transparency, SoftMasks) {
    const std::string page = "/M gs 0 0 100 100 re f";
    const auto halves = [](Rgb left, Rgb right) { return std::vector<Probe>{{25, 50, left}, {75, 50, right}}; };
    const std::string images = "/XObject << /I 5 0 R /X 7 0 R >>";
    const auto blackPixel = [](const std::string& mask) {
        // The suffix s keeps the zero byte; as a plain literal it would turn into an empty string,
        // and the image would have no data.
        return streamText("/Subtype /Image /W 1 /H 1 /BPC 8 /CS /DeviceGray " + mask, "\0"s);
    };
    const std::string grayPixel = streamText("/W 1 /H 1 /BPC 8 /CS /DeviceGray", "\x80");
    const std::string inverse = "/TR << /FunctionType 2 /Domain [0 1] /N 1 /C0 [1] /C1 [0] >>";
    // Outside the form luminosity starts from a black backdrop, which hides the right half; /BC
    // [1] makes it white and shows it. Without /S the mask acts as a luminosity one. A mask keeps
    // the matrix in force at its gs, so a later cm moves only the shape. A picture's own soft mask
    // replaces the current one, which gives gray on both sides; inside a masked group the two
    // multiply, and a quarter of black is 191.
    expectPages({
        {"luminosity", page, halves(gray, white), maskStates("/S /Luminosity"), {grayLeftHalf}},
        {"a backdrop", page, halves(gray, black), maskStates("/S /Luminosity /BC [1]"), {grayLeftHalf}},
        {"alpha", page, halves(black, white), maskStates("/S /Alpha"), {grayLeftHalf}},
        {"a transfer function", page, halves(white, black), maskStates("/S /Alpha " + inverse), {grayLeftHalf}},
        {"it stays where it was set",
         "/M gs 1 0 0 1 50 0 cm -50 0 100 100 re f",
         halves(gray, white),
         maskStates(""),
         {grayLeftHalf}},
        {"it ends",
         "q /M gs Q 0 0 50 100 re f /M gs /None gs 50 0 50 100 re f",
         halves(black, black),
         maskStates(""),
         {grayLeftHalf}},
        {"out of sight",
         "q 1 0 0 1 500 0 cm /M gs -500 0 100 100 re f Q",
         halves(white, white),
         maskStates(""),
         {grayLeftHalf}},
        {"a picture's own soft mask holds in its place, but a group's mask for all that lies in it",
         "/M gs q 100 0 0 40 0 0 cm /I Do Q 0 40 100 20 re f 1 0 0 1 0 60 cm /X Do",
         {{25, 20, gray}, {75, 20, gray}, {25, 50, gray}, {75, 50, white}, {25, 80, {191, 191, 191}}, {75, 80, white}},
         maskStates("") + images,
         {grayLeftHalf, blackPixel("/SMask 6 0 R"), grayPixel,
          formText(group + "/Resources << " + images + " >>", "100 0 0 40 0 0 cm /I Do")}},
        {"in a Type 3 glyph",
         "BT /T 100 Tf (a) Tj ET",
         halves(gray, white),
         "/Font << /T << /Subtype /Type3 /FontMatrix [0.01 0 0 0.01 0 0] /FontBBox [0 0 100 100] /FirstChar 97"
         " /Widths [100] /Encoding << /Differences [97 /a] >> /CharProcs << /a 5 0 R >> /Resources << " +
             maskStates("") + " >> >> >>",
         {grayLeftHalf, streamText("", "100 0 d0 " + page)}},
        {"a picture's other masks come on top",
         "/M gs 100 0 0 100 0 0 cm /I Do",
         {{25, 25, white}, {25, 75, gray}, {75, 75, white}},
         maskStates("") + images,
         {grayLeftHalf, blackPixel("/Mask 6 0 R"), streamText("/ImageMask true /W 1 /H 2", "\x00\x80"s)}},
    });
}

TEST(Snapshots, CoverOnlyWhatNeedsThem) {
    PageCase page{
        "",
        "q /M gs 0 0 1 rg 0 0 100 100 re f 0 0 10 10 re f BT /F 8 Tf 5 5 Td (masked) Tj ET Q BT /F 8 Tf 9 TL 5 100 Td",
        {},
        maskStates(""),
        {grayLeftHalf}};
    for (int line = 0; line < 10; ++line) page.content += " (line) '";
    page.content += " ET /Multiply gs 0 g 90 0 10 10 re f 1 1 0 rg 0 36 72 9 re f";

    const std::vector<Element> pictures = elementsOf(page, Element::picture), runs = elementsOf(page, Element::run);
    ASSERT_EQ(pictures.size(), 2);
    // 72 points make 200 pixels, so there are 200 to the inch. The margin of two fits only on the
    // right, as the rectangle starts at the page's left edge. The height is 25 for 9 points, and
    // two more on either side.
    EXPECT_EQ(pictures[1].pixels->width, 202) << "with two pixels around it, as far as the page reaches";
    EXPECT_NEAR(pictures[1].pixels->height, 29, 1);
    ASSERT_EQ(runs.size(), 11);
    EXPECT_EQ(runs[0].text, "masked");
    EXPECT_EQ(runs[0].paint, GlyphRun::invisible);
    // The masked text is drawn in its picture and stays as an invisible run, while the ten lines
    // outside it remain ordinary text, even where the yellow bar crosses them.
    EXPECT_EQ(std::ranges::count(runs, GlyphRun::fill, &Element::paint), 10);
    EXPECT_EQ(elementsOf(page, Element::path).size(), 1) << "black under Multiply stays a shape";
}

/// Whether this group is a large one follows from the last digit of a number that each run of the page rounds for
/// itself.
TEST(Snapshots, BecomeOneWhenTheRunsOfAPageMeetDifferentOnes) {
    const PageCase page{
        "a group at the limit",
        "/X Do /Multiply gs 0 1 0 rg 60 10 20 20 re f",
        {{20, 20, red}, {70, 20, green}},
        blendingStates + "/XObject << /X 4 0 R >>",
        {streamText("/Subtype /Form /BBox [0 0 149.99970000000002 100] /Group << /S /Transparency /I true >>"
                    " /Resources << " +
                        blendingStates + ">>",
                    "1 0 0 rg 10 10 20 20 re f")},
        "/MediaBox [0 0 300 100]"};
    expectPages({page});
    // At 200 pixels to 72 points, 300 points are 833 pixels: the last picture spans the whole page
    // and not just the blended square.
    EXPECT_EQ(elementsOf(page, Element::picture).back().pixels->width, 833);
}

TEST(Snapshots, LackTheLettersThatTheirTakerSetsInFrontOfThem) {
    const auto showsLetters = [](const std::string& before, const std::string& after, IKwRenderer::Taker type) {
        const std::string content =
            before + " BT /F 30 Tf 20 20 Td (word) Tj ET /Multiply gs 1 1 0 rg 0 0 100 100 re f ";
        const std::string colors =
            elementsOf({"", content + after, {}, blendingStates}, Element::picture, type).at(0).pixels->bytes;
        // Yellow has one zero byte in each pixel, so three in a row occur only where black letters
        // were drawn into the picture.
        return colors.find(std::string(3, 0)) != colors.npos;
    };
    EXPECT_FALSE(showsLetters("", "", IKwRenderer::docxRenderer));
    EXPECT_TRUE(showsLetters("", "", IKwRenderer::recorder));
    EXPECT_TRUE(showsLetters("1 0.3 -0.3 1 0 0 cm", "", IKwRenderer::docxRenderer)) << "slanted text stays a drawing";
    EXPECT_TRUE(showsLetters("", "1 0 0 rg BT 5 70 Td (over) Tj ET", IKwRenderer::docxRenderer)) << "this is a cover";
}

TEST(Snapshots, TooManyBecomeOne) {
    // White is painted anew before each blended fill, so the twenty fills don't build on one
    // another and the centre ends as plain blue. The red and green corners and the text come
    // afterwards and must still lie on top once pictures are merged, of which five remain.
    PageCase page{"", "", {{50, 50, {0, 0, 255}}, {5, 5, red}, {95, 95, green}}, blendingStates};
    for (int i = 0; i < 20; ++i) {
        page.content += "/Normal gs 1 g 0 0 100 100 re f /Multiply gs 0 0 1 rg 0 0 100 100 re f ";
    }
    page.content += "/Normal gs 1 0 0 rg 0 0 10 10 re f 0 1 0 rg 90 90 10 10 re f BT /F 9 Tf 20 20 Td (last) Tj ET";
    expectPages({page});
    EXPECT_EQ(elementsOf(page, Element::picture).size(), 5);
    EXPECT_EQ(elementsOf(page, Element::run).at(0).text, "last");
}

}  // namespace
}  // namespace folioport::pdfreader
