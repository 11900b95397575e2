/*
 * Draws shaped runs of glyphs and checks in the saved file that their characters can be copied,
 * that the glyphs stand where they were put and that runs share fonts, text objects and arrays.
 * Most tests shape a text, change its glyphs in place, draw and save; then copiedText gives the
 * characters, origins their places and the content stream its operators. The shape helper takes
 * points, but glyphs hold the page's unit.
 */
#include <random>
#include <set>
#include <sstream>

#include "graphics/fonts/openFontFile.h"
#include "platform/text/utf8.h"
#include "tests/components/pdfwriter/drawing/DrawingTest.h"

namespace folioport {
namespace {

using graphics::Point;

class RunsTest : public DrawingTest {
protected:
    /// Of each character that mutool finds, but the blanks that it makes up.
    std::vector<Point> origins() const {
        std::istringstream lines(saved.mutool("draw -q -N -F stext -o -"));
        std::vector<Point> found;
        for (std::string line; std::getline(lines, line);) {
            // Real blanks are skipped as well, so an index into the result counts only the visible
            // characters.
            if (!line.starts_with("<char") || line.find("c=\" \"") != line.npos) continue;
            // The 4 steps over the blank, the letter, the equals sign and the opening quote; stod
            // stops at the closing one.
            found.push_back(
                {std::stod(line.substr(line.find(" x=") + 4)), std::stod(line.substr(line.find(" y=") + 4))});
        }
        return found;
    }
    std::string copiedText() const {
        std::string text = saved.text();
        std::erase_if(text, [](char byte) { return byte == '\n' || byte == '\f'; });
        return text;
    }
};

TEST_F(RunsTest, GiveTheirCharactersBack) {
    std::string text = "office e\u0301 \u03A9\u2126 \u25A1 \U0001D400 (\\) ";
    // With 400 further characters, codes of a single byte can't tell all glyphs of a font apart.
    for (char32_t character = 0x6000; character < 0x6000 + 400; ++character) appendUtf8(text, character);
    page->SetFontSize(1);
    const auto runs = shape(text, {10, 100}, {.ligatures = true});
    draw(runs);
    draw(shape("again", {10, 200}));
    save();
    EXPECT_EQ(copiedText(), text + "again");
    std::set<const FontFile*> faces;
    for (const auto& run : runs) faces.insert(run.font.get());
    // The second draw must not add another font for a face that the first one used.
    EXPECT_EQ(countObjects("/Subtype/Type0"), faces.size());
}

TEST_F(RunsTest, KeepTheLettersOfClusters) {
    // In some clusters are more glyphs than characters, in others fewer, or they stand in another order.
    const std::string text = "ทำน้ำ কোনো কৌশল கொள்கை कृपया शक्ति";
    draw(shape(text, {10, 100}));
    draw(shape("سلام", {10, 200}));
    save();
    const std::string copied = copiedText();
    EXPECT_TRUE(copied.starts_with(text)) << copied;
    // Only the number of each letter is checked, since text from right to left may be copied in
    // another order.
    for (const char* letter : {"س", "ل", "ا", "م"}) EXPECT_EQ(countOf(letter, copied), 1) << copied;
    EXPECT_EQ(countOf("\uFFFD", copied), 0);
}

TEST_F(RunsTest, DrawTheGlyphsOfAClusterWhereTheyStand) {
    page->SetFontSize(60);
    auto runs = shape("Hax", {20, 100});
    std::vector<Glyph>& glyphs = runs[0].glyphs;
    glyphs[1].y -= 5;
    glyphs[2].stretch = 1.5;
    draw(runs);
    EXPECT_OK(AddNewPage());
    page->SetFontSize(60);
    // The first glyph now stands for all three characters and the others for none, which makes the
    // run one cluster. Its glyphs keep their places, so both pages must look alike.
    glyphs[0].textLength = 3;
    glyphs[1].textLength = glyphs[2].textLength = 0;
    draw(runs);
    save();
    EXPECT_EQ(copiedText(), "HaxHax");
    const std::string apart = saved.mutool("draw -q -N -F pgm -o -", "1"),
                      together = saved.mutool("draw -q -N -F pgm -o -", "2");
    ASSERT_EQ(apart.size(), together.size());
    // mutool sets each glyph on a quarter of a pixel.
    const auto isAlike = [](unsigned char one, unsigned char other) { return std::abs(one - other) < 0x80; };
    EXPECT_TRUE(std::ranges::equal(apart, together, isAlike));
    // Two blank pages would be alike too, so there must be enough black pixels.
    EXPECT_GT(std::ranges::count(apart, 0), 100);
}

TEST_F(RunsTest, StandAtTheirPlaces) {
    std::vector<Point> expected;
    std::mt19937 random;
    const auto drawMoved = [&](double size, double scale, int count, double y, double mostMove) {
        page->SetTransform(scale, 0, 0, scale, 0, 0);
        // The size and place are divided by the scale, so the result on the page stays the same:
        // at 0.001 the size of 12 is set as 12000 and scaled back to 12 points. The generator has
        // its default seed, so each run of the test moves the glyphs alike.
        page->SetFontSize(size / scale);
        std::string letters;
        for (int index = 0; index < count; ++index) letters += "ijlt"[index % 4];
        auto runs = shape(letters, {10 / scale, y / scale});
        for (Glyph& glyph : runs[0].glyphs) {
            glyph.x += mostMove * point / scale * (random() % 100) / 100;
            expected.push_back(Point{glyph.x, glyph.y} * (scale / point));
        }
        draw(runs);
    };
    drawMoved(17, 1, 100, 50, 0.3);
    // Errors add up along a line: if each of 100 widths were 0.001 points off, the last glyph
    // would be 0.1 away, twice what is allowed.
    drawMoved(17, 1, 100, 80, 0);  // the widths of the font's dictionary are rounded
    drawMoved(400, 1, 4, 500, 9);
    drawMoved(12, 0.001, 20, 700, 0.3);
    save();
    const std::vector<Point> found = origins();
    ASSERT_EQ(found.size(), expected.size());
    for (std::size_t index = 0; index < found.size(); ++index) {
        EXPECT_NEAR(found[index].x, expected[index].x, 0.05) << index;
        EXPECT_NEAR(found[index].y, expected[index].y, 0.05) << index;
    }
}

TEST_F(RunsTest, ShareTextObjectAndArray) {
    // The first two runs have one line and one colour, so they share an array. The change of
    // colour and the new line each begin another, which makes 3, but only the lines need a Td.
    draw(shape("One", {10, 100}));
    draw(shape("line", {37, 100}));
    page->SetBrushColor1(0xFF);
    draw(shape("red", {64, 100}));
    draw(shape("Next", {10, 115}));
    save();
    const std::string content = saved.stream("pages/1/Contents");
    EXPECT_EQ(countOf("BT\n", content), 1);
    EXPECT_EQ(countOf(" Tf\n", content), 1);
    EXPECT_EQ(countOf(" Td\n", content), 2);
    EXPECT_EQ(countOf("]TJ\n", content), 3);
    EXPECT_EQ(copiedText(), "One line redNext");
    EXPECT_LT(file_size(saved.path()), 8000);
}

TEST_F(RunsTest, ShareOneArrayThoughEachGlyphHasItsOwnStretch) {
    auto runs = shape("ababab", {10, 100});
    float x = runs[0].glyphs[0].x, stretch = 0.8;
    for (Glyph& glyph : runs[0].glyphs) {
        // The stretch is raised before it is stored, so it goes from 0.9 to 1.4. Each glyph then
        // starts where the stretched one before it ends.
        glyph.stretch = stretch += 0.1;
        glyph.x = std::exchange(x, x + glyph.advance * stretch);
    }
    draw(runs);
    save();
    EXPECT_EQ(copiedText(), "ababab");
    EXPECT_NEAR(origins().at(5).x, runs[0].glyphs[5].x / point, 0.05);
    EXPECT_EQ(countOf("]TJ\n", saved.stream("pages/1/Contents")), 1);
}

TEST_F(RunsTest, WithoutAFontAreFoundButNotSeen) {
    fill({0, 0, 300, 300}, 0xFF);
    page->SetBrushColor1(0);
    page->SetFontSize(60);
    const auto runs = shape("Wim lag", {20, 100});
    GlyphRun hidden = runs[0].view(GlyphRun::invisible);
    hidden.font = nullptr;
    EXPECT_EQ(page->DrawGlyphs(hidden), S_OK);
    save();
    EXPECT_EQ(copiedText(), "Wim lag");
    // The blank at index 3 isn't among the origins, so the l, glyph 4, is found at 3.
    EXPECT_NEAR(origins().at(3).x, hidden.glyphs[4].x / point, 0.05);
    // Text rendering mode 3 neither fills nor strokes, so the text can be found but isn't seen.
    EXPECT_EQ(countOf("3 Tr", saved.stream("pages/1/Contents")), 1);
}

TEST_F(RunsTest, OfProgramsThatCantBeEmbeddedCanBeCopied) {
    const auto font = graphics::embeddedFont(graphics::openFontFile("/usr/share/fonts/X11/Type1/C059-Bold.pfb"));
    // Unlike shape, shapeText is given no place, so the transform moves the text from the corner
    // into the page.
    page->SetTransform(1, 0, 0, 1, 10, 10);
    draw(shapeText(font, page->FontSize(), "Old type"));
    save();
    EXPECT_EQ(copiedText(), "Old type");
}

}  // namespace
}  // namespace folioport
