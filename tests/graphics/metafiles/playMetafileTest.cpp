/*
 * Checks how metafiles are drawn, measured and broken off at damage. The drawing cases are tables
 * of records with an expected string: squaresOf plays them on a Sheet and tells the colours,
 * runsOf plays them on a noting renderer and tells texts and glyph places. Where a test needs
 * pixels, fonts or a count, it looks at elementsOf directly. The two drawing tables, maskedIcon
 * and bitmapInWmf are used again by the last test, which cuts and alters them, so a case added to
 * those tables is also tried in damaged form.
 */
#include <gtest/gtest.h>

#include "graphics/metafiles/playMetafile.h"
#include "graphics/pictures/encodePicture.h"
#include "tests/graphics/metafiles/Sheet.h"
#include "tests/graphics/metafiles/madeMetafiles.h"

namespace folioport::graphics {
namespace {

using namespace std::string_literals;
using Element = NotingRenderer::Element;

std::string squaresOf(const std::string& metafile) {
    const Sheet sheet;
    // The metafile has to be played to its end; one that breaks off fails here even if its squares
    // are right.
    EXPECT_TRUE(playMetafile(metafile, *sheet.painter, Sheet::box));
    return sheet.squares();
}

/// The runs' texts, and where each glyph stands, to the millimetre: "ab 10,20 15,20".
std::string runsOf(const std::string& metafile) {
    std::string text, places;
    for (const Element& element : elementsOf(metafile)) {
        text += element.text;
        for (const Glyph& glyph : element.glyphs) {
            // Glyph places are in the coordinates of their element, so its transform must be
            // applied before places of different runs can be compared. Rounding hides small
            // differences in the measures of a font.
            const Point place = element.state.transform({glyph.x, glyph.y});
            places += " " + std::to_string(std::lround(place.x)) + "," + std::to_string(std::lround(place.y));
        }
    }
    return text + places;
}

// The records come without header and closing record, which the test adds together with its pens,
// brushes or fonts.
struct Case {
    std::string name;
    std::string records;
    std::string expected;
};

std::vector<Case> emfDrawings() {
    using namespace emf;
    // The first rectangle reaches far beyond the page on all sides, so the squares it leaves green
    // show the clipping. The corner covers the first two squares of the top row as long as a unit
    // is a millimetre, so any other place shows the mapping.
    const std::string all = rectangle({-999, -999, 999, 999}), corner = rectangle({0, 0, 20, 10});
    const auto region = [](int operation, const Numbers& sides) {
        // A region is a header of 32 bytes and one rectangle of 16, together the 48 of the first
        // field. The operation says how it joins the clipping so far.
        return record(75, {48, operation, 32, 1, 1, 16, 0, 0, 0, 0}, longs(sides));
    };
    const auto path = [](const std::string& figures) { return record(59) + figures + record(60); };
    // A rectangle of 40 by 30 with one of 20 by 10 inside it. Both run in the same direction, so
    // the alternating rule leaves a hole of two squares while the winding rule fills it.
    const std::string nested =
        drawing(91, {2, 8, 4, 4}, words({0, 0, 40, 0, 40, 30, 0, 30, 10, 10, 30, 10, 30, 20, 10, 20}));
    // Two pixels each, stored as blue, green, red and an unused byte. Rows begin at the bottom
    // when the height is positive, so the row given first is the lower one.
    const std::string redAndBlue = "\0\0\xFF\0\xFF\0\0\0"s, whiteAndBlack = "\xFF\xFF\xFF\0\0\0\0\0"s;
    // In the first case x becomes x + 20 and y becomes 40 - 2y, which takes the corner to 20 to 40
    // both across and down. In the world case the turn is applied before the move: the corner
    // becomes 10 wide and 20 high, from -10 to 0, and then moves by 40 to the fourth column.
    // Restoring by -2 undoes two savings at once, so the last rectangle is red again and no longer
    // clipped. The dashes of 20 and gaps of 10 leave the third and sixth squares free.
    return {
        {"window and viewport",
         record(17, {8}) + record(10, {-20, 0}) + record(9, {10, 10}) + record(12, {0, 40}) + record(11, {10, -20}) +
             corner,
         "........ ........ ..rr.... ..rr...."},
        {"extents need their mode", record(9, {1, 1}) + record(11, {3, 3}) + corner,
         "rr...... ........ ........ ........"},
        {"isotropic", record(17, {7}) + record(9, {1, 1}) + record(11, {4, 2}) + corner,
         "rrrr.... rrrr.... ........ ........"},
        {"tenths of millimetres", record(17, {2}) + rectangle({0, -100, 200, -200}),
         "........ rr...... ........ ........"},
        {"world: turned, then moved",
         record(35, {real(1), 0, 0, real(1), real(40), 0}) + record(36, {0, real(1), real(-1), 0, 0, 0, 2}) + corner,
         "...r.... ...r.... ........ ........"},
        {"restored",
         record(33) + record(30, {0, 0, 10, 10}) + record(33) + brush(blue) + all + record(34, {-2}) +
             rectangle({70, 0, 80, 10}),
         "b......r ........ ........ ........"},
        {"alternating fill", nested, "rrrr.... r..r.... rrrr.... ........"},
        {"winding fill", record(19, {2}) + nested, "rrrr.... rrrr.... rrrr.... ........"},
        {"ellipse", record(42, {10, 0, 70, 40}), "..rrrr.. .rrrrrr. .rrrrrr. ..rrrr.."},
        {"round rectangle", record(44, {0, 0, 80, 40, 44, 40}), ".rrrrrr. rrrrrrrr rrrrrrrr .rrrrrr."},
        {"pie", record(47, {10, -10, 70, 50, 99, 20, 40, 0}), "....rrr. ....rrr. ........ ........"},
        {"clockwise chord", record(57, {2}) + record(46, {10, -10, 70, 50, 99, 20, 0, 20}),
         "........ ........ .rrrrrr. .rrrrrr."},
        {"lines", pen(4) + record(27, {5, 5}) + record(54, {25, 5}) + drawing(6, {1, 25, 25}),
         "###..... ..#..... ..#..... ........"},
        {"curve", pen(12) + drawing(85, {4}, words({5, 5, 5, 45, 45, 45, 45, 5})),
         "#...#... #...#... ##.##... .###...."},
        {"own dashes",
         record(95, {2, 0, 0, 0, 0, 0x10207, 4, 0, 0, 0, 2, 20, 10}) + select(2) + drawing(4, {2, 0, 5, 80, 5}),
         "##.##.## ........ ........ ........"},
        {"one figure of several records",
         path(record(27, {0, 0}) + record(54, {30, 0}) + drawing(5, {3, 30, 5, 30, 15, 30, 20}) +
              drawing(89, {1}, words({0, 20}))) +
             drawing(62, {}),
         "rrr..... rrr..... ........ ........"},
        {"clip path", path(nested) + record(67, {5}) + record(29, {0, 0, 10, 10}) + all,
         ".rrr.... r..r.... rrrr.... ........"},
        {"regions",
         region(5, {0, 0, 30, 10}) + region(2, {0, 0, 10, 30}) + region(4, {10, 0, 20, 10}) + all + record(75, {0, 5}) +
             rectangle({70, 30, 80, 40}),
         "r.r..... r....... r....... .......r"},
        {"plain fills",
         drawing(76, {0, 0, 20, 10, 0xF00021}, std::string(56, 0)) +
             drawing(76, {20, 0, 10, 10, 0x42}, std::string(56, 0)) +
             drawing(76, {0, 0, 80, 40, 0xAA0029}, std::string(56, 0)),
         "rr#..... ........ ........ ........"},
        {"part of a bitmap, flipped",
         blit(77, {40, 0, -40, 20}, 0xCC0020, {0, 0, 2, 1}, bitmapInfo(2, 2, 32), whiteAndBlack + redAndBlue),
         "bbrr.... bbrr.... ........ ........"},
        {"part counted from the bottom",
         drawing(81, {0, 0, 0, 0, 2, 1, 80, 40, 120, 16, 0, 0xCC0020, 40, 20},
                 bitmapInfo(2, 2, 32) + whiteAndBlack + redAndBlue),
         "ww##.... ww##.... ........ ........"},
        {"a mask alone is copied",
         blit(77, {0, 0, 40, 10}, 0x8800C6, {0, 0, 2, 1}, bitmapInfo(2, 1, 32), whiteAndBlack) + corner,
         "rr##.... ........ ........ ........"},
        {"opaque rectangle of a text", record(25, {blue}) + text(0, 0, "", {}, 2, {10, 10, 30, 20}),
         "........ .bb..... ........ ........"},
        {"opaque background, clipped", font(30) + text(0, 0, "  ", {15, 15}, 4, {0, 0, 80, 20}),
         "www..... www..... ........ ........"},
        {"text in a path", path(font(-45) + record(22, {24}) + text(0, 40, "█")) + drawing(62, {}),
         "rrr..... rrr..... rrr..... rrr....."},
        {"unknown records and comments", record(70, {4, 0x2B464D45}) + record(200, {1, 2, 3}) + corner,
         "rr...... ........ ........ ........"},
    };
}

std::vector<Case> wmfDrawings() {
    using namespace wmf;
    // The parameters of a WMF record stand in reverse: bottom, right, top, left.
    const std::string all = record(0x41B, {999, 999, -999, -999}), corner = record(0x41B, {10, 20, 0, 0});
    // In the first case the window starts at x -10, y 20 and its height is negative, so the corner
    // lands at 10 to 30 across and 20 to 40 down. For the lowest free number, the red brush and
    // the pen already hold 0 and 1 and the palette takes 2. Deleting 0 lets the black brush have
    // it, and the blue one gets 3. The pattern and the region each get 2, as nothing else was
    // created before them.
    return {
        {"window upwards", record(0x20B, {20, -10}) + record(0x20C, {-20, 80}) + corner,
         "........ ........ .rr..... .rr....."},
        {"a viewport of its own", record(0x20E, {400, 800}) + corner, "rr...... ........ ........ ........"},
        {"picture in the picture",
         record(0x1E) + record(0x412, {1, 2, 2, 1}) + corner + record(0x127, {-1}) + record(0x41B, {10, 80, 0, 70}),
         "r......r r....... ........ ........"},
        {"lowest free number",
         record(0xF7, {0x300, 0}) + record(0x1F0, {0}) + brush(0) + brush(blue) + select(3) + all + select(0) + corner,
         "##bbbbbb bbbbbbbb bbbbbbbb bbbbbbbb"},
        {"polygons", record(0x538, {2, 3, 4, 0, 0, 25, 0, 0, 25, 60, 30, 80, 30, 80, 40, 60, 40}),
         "rr...... r....... ........ ......rr"},
        {"pie", record(0x81A, {0, 40, 20, 99, 50, 70, -10, 10}), "....rrr. ....rrr. ........ ........"},
        {"region",
         record(0x6FF, {0, 6, 0, 0, 0, 1, 4, 0, 0, 0, 0, 4, 10, 30, 0, 10, 20, 40, 4}) + record(0x12C, {2}) +
             record(0x415, {30, 40, 20, 30}) + all,
         "........ r.rr.... r.r..... ........"},
        {"plain fills", record(0x61D, {0x21, 0xF0, 10, 20, 0, 10}) + record(0x940, {0x42, 0, 0, 0, 0, 10, 20, 10, 0}),
         ".rr..... ##...... ........ ........"},
        {"pattern", record(0x142, {5, 0}, bitmapInfo(1, 1, 32) + "\xFF\0\0\0"s) + select(2) + corner,
         "bb...... ........ ........ ........"},
    };
}

std::string redEmf(const std::string& records) {
    // The number with the highest bit set selects a pen of the system that draws nothing, so
    // shapes have no black outline that could reach into a sampled square.
    return emf::file(emf::brush(red) + emf::select(0x80000008) + records);
}

std::string redWmf(const std::string& records) {
    // The brush is created first and gets number 0, the pen without a line gets 1. Records added
    // behind them have to count their own objects from 2.
    return wmf::file(wmf::brush(red) + wmf::record(0x2FA, {5, 0, 0, 0, 0}) + wmf::select(0) + wmf::select(1) + records);
}

/// Hidden, red, black and blue pixels above a caption. As in real icons, the mask has twice the height.
std::string maskedIcon() {
    using namespace wmf;
    // The raster operation is split into its low and high words. Both pictures take a source of 4
    // by 1 pixels to 80 by 10 millimetres, so each pixel covers two squares.
    const auto blit = [](int low, int high, const std::string& bitmap) {
        return record(0xB41, {low, high, 1, 4, 0, 0, 10, 80, 0, 0}, bitmap);
    };
    // The lower row of the mask is stored first, so the source row at the top is 0x80: its first
    // pixel is white and hides, the other three are shown. Reading 0x70 instead would hide those
    // three. The pixels are numbers with red in the third byte, so 0xFF0000 is red here, unlike
    // the colours of brushes. In the caption's record the text comes before its y and x and needs
    // the zero to fill a whole word.
    return file(blit(0xC6, 0x88, bitmapInfo(4, 2, 1, {0, 0xFFFFFF}) + longs({0x70, 0x80})) +
                blit(0x46, 0x66, bitmapInfo(4, 1, 32) + longs({0, 0xFF0000, 0, 0x0000FF})) + font(-4, 0) + select(0) +
                record(0x102, {1}) + record(0x521, {5}, "a.exe\0"s + words({28, 10})));
}

// Red and blue above black and a transparent pixel; each covers 40 by 20 millimetres when played.
std::string bitmapInWmf() { return encodeWmf({2, 2, {255, 0, 0, 255, 0, 0, 255, 255, 0, 0, 0, 255, 0, 0, 0, 0}}); }

TEST(Metafile, DrawsTheRecordsOfEmf) {
    for (const auto& [name, records, expected] : emfDrawings()) EXPECT_EQ(squaresOf(redEmf(records)), expected) << name;
}

TEST(Metafile, DrawsTheRecordsOfWmf) {
    for (const auto& [name, records, expected] : wmfDrawings()) EXPECT_EQ(squaresOf(redWmf(records)), expected) << name;
}

// The transparent pixel comes out white, as the format written has no transparency.
TEST(Metafile, ShowsOurOwnWmf) { EXPECT_EQ(squaresOf(bitmapInWmf()), "rrrrbbbb rrrrbbbb ####wwww ####wwww"); }

TEST(Metafile, AnIconIsOnePictureWithAMaskAndItsCaptionARun) {
    EXPECT_EQ(squaresOf(maskedIcon()), "..rr##bb ........ ........ ........");
    const auto elements = elementsOf(maskedIcon());
    // Stops the test if the mask and the picture were noted as two elements, since the lines below
    // index the list.
    ASSERT_EQ(elements.size(), 2);
    EXPECT_TRUE(elements[0].pixels->mask);
    EXPECT_EQ(elements[1].text, "a.exe");
    // The size in points, taken through the transform and to millimetres, must be the 4 units of
    // the font's height.
    EXPECT_NEAR(elements[1].state.font.size * elements[1].state.transform.scale() * millimetresPerPoint, 4, 0.001);
}

TEST(Metafile, BlendedColoursAreNoLongerMultiplied) {
    // The source has its colours multiplied by alpha. The upper pixel is stored last, as blue 0,
    // green 0x0A, red 0x33 and alpha 0x33. Dividing gives red 0x33 * 255 / 0x33 = 255 and green 10
    // * 255 / 51 = 50, which is 0x32. The lower pixel has alpha 0 and must stay zero instead of
    // being divided. The 0x40 in the operation is an alpha for the whole picture and goes to the
    // brush.
    const auto elements = elementsOf(emf::file(
        emf::blit(114, {0, 0, 80, 40}, 0x01400000, {0, 0, 1, 2}, bitmapInfo(1, 2, 32), longs({0, 0x33330A00}))));
    ASSERT_EQ(elements.size(), 1);
    EXPECT_EQ(elements[0].pixels->bytes, "\xFF\x32\0\x33\0\0\0\0"s);
    EXPECT_EQ(elements[0].state.brush.alpha1, 0x40);
}

TEST(Metafile, PlacesGlyphs) {
    using namespace emf;
    const auto align = [](int flags) { return record(22, {flags}); };
    // The advances 7 and 13 differ from the widths of the letters, so the places show which of the
    // two was used.
    const std::string ab = text(40, 20, "ab", {7, 13});
    // A unit becomes 2 millimetres across and 1 upwards from y 50, so the reference point 40, 20
    // lands at 80, 30.
    const std::string upwards = record(17, {8}) + record(12, {0, 50}) + record(11, {2, -1});
    // The top of the letters is 9 above their baseline, hence 29 in the first case; aligned to the
    // right, the run starts at 40 - 20. Without advances, two letters of 8.33 are centred from 40
    // - 8.33. When the position moves, the second run starts at 1 + 20 and the point in the record
    // is ignored. A character of two code units takes both advances, 3 + 4. From right to left the
    // second letter stands first, so the other begins at its advance of 5. Vertical advances point
    // upwards, from 9 to 5.
    const Case cases[] = {
        {"below the top", ab, "ab 40,29 47,29"},
        {"above the bottom, right", align(8 | 2) + ab, "ab 20,18 27,18"},
        {"centred by its own widths", align(24 | 6) + text(40, 20, "MM"), "MM 32,20 40,20"},
        {"moving the position", align(24 | 1) + record(27, {1, 9}) + ab + ab, "abab 1,9 8,9 21,9 28,9"},
        {"turned", align(24) + font(-10, 900) + ab, "ab 40,20 40,13"},
        {"upright in a mirrored, stretched window", upwards + ab, "ab 80,39 94,39"},
        {"two code units", align(24) + text(0, 9, "𝐀b", {3, 4, 5}), "𝐀b 0,9 7,9"},
        {"from right to left", align(24) + text(0, 9, "אב", {3, 5}), "אב 0,9 5,9"},
        {"vertical advances", align(24) + text(0, 9, "ab", {3, 4, 0, 0}, 0x2000), "ab 0,9 3,5"},
    };
    for (const auto& [name, records, expected] : cases) EXPECT_EQ(runsOf(file(font(-10) + records)), expected) << name;
}

TEST(Metafile, NarrowsOnlyTheGlyphsOfAStandInWithOtherWidths) {
    const auto glyphs = [](std::string_view family) {
        // Takes the last element; back needs at least one, so the text must have been drawn.
        return elementsOf(emf::file(emf::font(-10, 0, family) + emf::text(0, 0, "MMM", {7, 9, 0}))).back().glyphs;
    };
    const auto standIn = glyphs("No Such Family");
    EXPECT_NEAR(standIn[0].stretch, 7 / 8.33, 0.001);
    EXPECT_EQ(standIn[1].stretch, 1);
    EXPECT_EQ(standIn[2].stretch, 1);
    EXPECT_EQ(glyphs("Arial")[0].stretch, 1);
}

TEST(Metafile, ReadsBytesInTheCharacterSetOfTheirFont) {
    using namespace wmf;
    const auto text = [](const std::string& bytes) {
        // Three bytes and a zero keep the advances at an even place. There is one advance for each
        // byte, so the character of two bytes in the second check takes 2 + 3 and the x after it
        // stands at 5.
        return select(0) + record(0x12E, {24}) + record(0xA32, {9, 0, 3, 0}, bytes + '\0' + words({2, 3, 4}));
    };
    EXPECT_EQ(runsOf(file(font(-5, 204) + text("\xE4\xEE\xEC"))), "дом 0,9 2,9 5,9");
    EXPECT_EQ(runsOf(file(font(-5, 128) + text("\x93\x8Cx"))), "東x 0,9 5,9");
    EXPECT_EQ(runsOf(file(font(-5, 2, "Symbol") + text("a\xB7p"))), "α•π 0,9 2,9 5,9");
}

TEST(Metafile, StaysInItsBoxAndLeavesTheStateAsItWas) {
    const Sheet sheet;
    IKwRenderer& painter = *sheet.painter;
    // This clipping and the shift below belong to the caller. The box given to the metafile
    // therefore covers 20 to 40 across and 10 to 30 down on the page, of which the clipping leaves
    // the part above 20.
    clipTo(painter, Path::rectangle({0, 0, 80, 20}));
    setTransform(painter, Matrix::translation(10, 0));
    painter.SetBrushColor1(blue);
    // The metafile resets its clipping, draws far beyond its box and ends with a saved state it
    // never restores. None of this may reach the caller.
    playMetafile(redEmf(emf::record(30, {0, 0, 1, 1}) + emf::rectangle({0, 0, 1, 1}) + emf::record(75, {0, 5}) +
                        emf::rectangle({-999, -999, 999, 999}) + emf::record(33) + emf::record(30, {0, 0, 1, 1})),
                 painter, {10, 10, 20, 20});
    // Drawn with the caller's state after the metafile: still blue, still shifted by 10 to the
    // seventh column and still cut off at 20.
    drawPath(painter, Path::rectangle({50, 0, 10, 40}), IKwRenderer::fillNonZero);
    EXPECT_EQ(sheet.squares(), "......b. ..rr..b. ........ ........");
}

TEST(Metafile, TellsItsSize) {
    // Without the header that tells the scale, 96 units make an inch, so 192 by 96 are 50.8 by
    // 25.4 millimetres; the sign of the height doesn't count. With the mapping mode of the last
    // case, 1440 units make an inch.
    const std::pair<std::string, Point> cases[] = {
        {emf::file(""), {80, 40}},
        {wmf::file(""), {80, 40}},
        {wmf::plainFile(wmf::record(0x20C, {-96, 192})), {50.8, 25.4}},
        {wmf::plainFile(wmf::record(0x103, {6}) + wmf::record(0x20C, {1440, 720})), {12.7, 25.4}}};
    for (const auto& [metafile, size] : cases) {
        EXPECT_NEAR(metafileSize(metafile).value().x, size.x, 1e-9);
        EXPECT_NEAR(metafileSize(metafile).value().y, size.y, 1e-9);
    }
    // A plain file that sets no window has no size to tell.
    EXPECT_FALSE(metafileSize(wmf::plainFile("")));
    NotingRenderer renderer;
    // The last of these ends inside the header, which has 88 bytes.
    for (const std::string& other : {""s, "GIF89a"s, emf::file("").substr(0, 60)}) {
        EXPECT_FALSE(metafileSize(other));
        EXPECT_FALSE(playMetafile(other, renderer, Sheet::box));
    }
}

TEST(Metafile, IsDrawnUpToItsFirstDamagedRecord) {
    using namespace emf;
    const std::string shape = rectangle({0, 0, 9, 9});
    std::string saves, clips;
    // Each record is valid by itself; it is their number that has to end the playing.
    for (int count = 0; count < 20'000; ++count) saves += record(33), clips += record(29, {1, 1, 2, 2});
    // Several numbers are chosen to wrap in 32 bits. 0x20000001 points of 8 bytes would come to 8,
    // exactly the one point that is there, and 0x40000001 counts of 4 bytes would come to 4. The
    // text offset plus its 4 bytes would come to 2. A size of 0 would never lead to the next
    // record.
    const std::pair<std::string, std::string> damages[] = {
        {"no size", longs({200, 0})},
        {"longer than the file", longs({200, 0xFFFFFFFC})},
        {"too few fields", record(43, {1, 2})},
        {"count", drawing(3, {0x20000001, 1, 2})},
        {"count of figures", drawing(8, {0x40000001, 1, 1, 2, 2})},
        {"object number", select(4)},
        {"text offset", drawing(84, {1, 0, 0, 0, 0, 2, 0xFFFFFFFE, 0, 0, 0, 0, 0, 0})},
        {"too few pixels",
         blit(77, {0, 0, 9, 9}, 0xCC0020, {0, 0, 1, 1}, bitmapInfo(0x7FFFFFFF, -0x7FFFFFFF, 32), "abcd")},
        {"endless saving", saves},
        {"endless clipping", clips}};
    // The shape after the damage must not appear, so one element shows both that the first was
    // drawn and that playing stopped.
    for (const auto& [name, damage] : damages) EXPECT_EQ(elementsOf(file(shape + damage + shape)).size(), 1) << name;
}

// Here the sanitizers are the judges.
TEST(Metafile, SurvivesEveryCutAndEveryExtremeNumber) {
    std::vector<std::string> metafiles{maskedIcon(), bitmapInWmf()};
    for (const Case& drawing : emfDrawings()) metafiles.push_back(redEmf(drawing.records));
    for (const Case& drawing : wmfDrawings()) metafiles.push_back(redWmf(drawing.records));
    for (const std::string& whole : metafiles) {
        const std::size_t all = elementsOf(whole).size();
        for (std::size_t length = 0; length < whole.size(); ++length) {
            // A shorter file may lose elements but must not gain any.
            EXPECT_LE(elementsOf(whole.substr(0, length)).size(), all);
        }
        for (std::size_t at = 0; at + 4 <= whole.size(); at += 4) {
            // Zero and both ends of the signed range take the place of each aligned group of four
            // bytes, while the length stays the same. What is drawn doesn't matter here, so the
            // result is dropped.
            for (const std::int64_t number : {0u, 0x7FFFFFFFu, 0x80000000u}) {
                elementsOf(std::string(whole).replace(at, 4, longs({number})));
            }
        }
    }
}

}  // namespace
}  // namespace folioport::graphics
