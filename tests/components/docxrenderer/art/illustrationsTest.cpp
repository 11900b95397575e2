/*
 * Checks how the drawings of one page are gathered into illustrations, which role each one gets,
 * and which picture files PictureStore makes of them. A test draws on the sheet and calls
 * content(), which stores the closed page in `page`, begins another and answers what it found.
 * shapeOf() and colorAt() combine an illustration with `page`, so they belong between that call
 * and the next content(). Colours are read back from the written files with ImageMagick.
 */
#include <functional>

#include "components/docxrenderer/art/PictureStore.h"
#include "graphics/drawing/makePicture.h"
#include "graphics/pictures/encodePicture.h"
#include "tests/Magick.h"
#include "tests/components/docxrenderer/DrawnPageTest.h"

namespace folioport::docxrenderer {
namespace {

using document::RtfPicture;
using document::RtfShape;
using Labels = PictureStore::Labels;

class IllustrationsTest : public DrawnPageTest {
protected:
    // One byte for each pixel, all of the middle gray that colorAt() reports as "808080".
    static Picture grayPixels(std::int32_t width = 40, std::int32_t height = 40) {
        return {Picture::gray, width, height, std::string(width * height, '\x80')};
    }

    // Answers null for a picture that cannot be read, so a test that expects one checks for that
    // before it uses the shape.
    std::unique_ptr<RtfShape> shapeOf(const Illustration& illustration, Labels labels = Labels::leftOut) {
        return store.shapeOf(page, illustration, labels);
    }
    static std::string fileOf(const RtfShape& shape) { return shape.Picture->File.path().string(); }

    /// As "FF0000", at a place on the page.
    std::string colorAt(const Illustration& illustration, double x, double y, Labels labels = Labels::leftOut) {
        // The place becomes a share of the illustration's box and then a pixel: x = 190 in a box
        // from 100 to 200 is 0.9, which is column 36 of 40. The right and bottom edges give a
        // share of 1, one pixel too far, so places must lie inside them.
        const auto shape = shapeOf(illustration, labels);
        const auto pixel = [](double share, document::Number length) { return std::to_string(int(share * *length)); };
        const graphics::Box& box = illustration.box;
        return magick.tell(fileOf(*shape) + " -type TrueColor -depth 8",
                           "%[hex:p{" + pixel((x - box.x) / box.width, shape->Picture->Width) + "," +
                               pixel((y - box.y) / box.height, shape->Picture->Height) + "}]");
    }

    /// A letter for each: figure, backdrop, cover; a capital for a piece.
    static std::string rolesOf(const PageContent& content) {
        // The role is the index into the letters, so the order of the roles' values must match
        // them. The letters follow the order of the illustrations found, which need not be the
        // order of drawing.
        std::string roles;
        for (const Illustration& each : content.illustrations) roles += (each.isPiece ? "FBC" : "fbc")[each.role];
        return roles;
    }

    const TextStyle large{.size = 100, .color = Sheet::blue};  // its "I" covers the place (14, -30) from its origin
    const std::shared_ptr<const Picture> jpeg = graphics::pictureOfFile(graphics::encodeJpeg(grayPixels()));
    Magick magick;
    // Declared after magick, whose folder it is built from.
    PictureStore store{magick / "pivot"};
};

TEST_F(IllustrationsTest, AJpegKeepsItsBytesAndIsCroppedByItsClip) {
    sheet.clip({110, 100, 200, 50});
    sheet.picture(jpeg, {100, 100, 100, 80});
    const PageContent found = content();
    ASSERT_EQ(rolesOf(found), "f");
    const auto shape = shapeOf(found.illustrations[0]);
    EXPECT_EQ(readFile(fileOf(*shape)), jpeg->bytes);
    // Measured in twentieths of a point. The clip begins at x = 110 and ends at y = 150, so of the
    // picture 90 points of width stay (1800), 10 are cut at the left (200) and 30 at the bottom
    // (600).
    EXPECT_EQ(shape->Right, 1800);
    EXPECT_EQ(shape->Picture->CropLeft, 200);
    EXPECT_EQ(shape->Picture->CropBottom, 600);
    EXPECT_FALSE(shape->Picture->CropTop.has_value());
    // Asking a second time leads to the same file.
    EXPECT_EQ(fileOf(*shapeOf(found.illustrations[0])), fileOf(*shape));
}

TEST_F(IllustrationsTest, AMaskBecomesAlphaAndADamagedPictureNothing) {
    Picture masked = *jpeg;
    // The two bits are 0 and 1: the left half of the picture becomes clear and the right half
    // opaque, which columns 2 and 38 show below.
    masked.mask = std::make_shared<Picture>(Picture{Picture::bilevel, 2, 1, "\x40"});
    sheet.picture(std::make_shared<Picture>(masked), {100, 100, 100, 100});
    sheet.picture(std::make_shared<Picture>(Picture{Picture::file, 9, 9, "no picture"}), {100, 300, 100, 100});
    const PageContent found = content();
    ASSERT_EQ(rolesOf(found), "ff");
    EXPECT_EQ(magick.tell(fileOf(*shapeOf(found.illustrations[0])), "%[fx:p{2,9}.a] %[fx:p{38,9}.a]"), "0 1");
    EXPECT_EQ(colorAt(found.illustrations[0], 190, 150), "808080");
    // The damaged picture is still found as a figure; it fails only when its shape is asked for.
    EXPECT_FALSE(shapeOf(found.illustrations[1]));
}

TEST_F(IllustrationsTest, StripsAreOnePicture) {
    const auto strip = std::make_shared<Picture>(grayPixels(300, 30));
    for (const double y : {100, 110, 120}) sheet.picture(strip, {100, y, 100, 10});
    const PageContent found = content();
    ASSERT_EQ(rolesOf(found), "f");
    // Three strips of 30 rows touch each other and are joined at their own resolution. The place y
    // = 128 below falls on row 84, within the third strip.
    EXPECT_EQ(shapeOf(found.illustrations[0])->Picture->Height, 90);
    EXPECT_EQ(colorAt(found.illustrations[0], 150, 128), "808080");
}

TEST_F(IllustrationsTest, NearMarksAreOnePieceWithTheGroundUnderItButWithoutText) {
    sheet.rectangle({0, 0, 600, 800}, Sheet::green);
    sheet.oval({100, 100, 200, 200}, Sheet::red);
    // Begins 3 points right of the first oval, so both share a box from 100 to 360. The oval at y
    // = 400 is too far away and becomes a piece of its own.
    sheet.oval({303, 100, 57, 50});
    sheet.oval({100, 400, 50, 50});
    sheet.text(180, 230, "I", large);
    const PageContent found = content();
    ASSERT_EQ(rolesOf(found), "BFF");
    const Illustration& piece = found.illustrations[1];
    EXPECT_NEAR(piece.box.width, 260, 1);
    // Pieces are painted at 150 pixels per inch, which makes about 542 pixels of 260 points.
    EXPECT_NEAR(*shapeOf(piece)->Picture->Width, 260 * 150 / 72, 2);
    EXPECT_EQ(colorAt(found.illustrations[0], 200, 200), "00FF00");
    // A corner of the box outside the oval shows the page's green ground, though that is also an
    // illustration of its own.
    EXPECT_EQ(colorAt(piece, 102, 102), "00FF00");
    // The "I" starts at (180, 230) and so covers (194, 200). Left out, it uncovers the red oval;
    // painted in, it is blue.
    EXPECT_EQ(colorAt(piece, 194, 200), "FF0000");
    EXPECT_EQ(colorAt(piece, 194, 200, Labels::paintedIn), "0000FF");
}

TEST_F(IllustrationsTest, ArtOverAJpegMakesAJpegOfBoth) {
    sheet.picture(jpeg, {100, 100, 100, 100});
    sheet.rectangle({120, 120, 40, 40}, Sheet::white);
    const PageContent found = content();
    ASSERT_EQ(rolesOf(found), "F");
    EXPECT_EQ(shapeOf(found.illustrations[0])->Picture->Type, RtfPicture::Jpeg);
    EXPECT_EQ(colorAt(found.illustrations[0], 140, 140), "FFFFFF");
}

TEST_F(IllustrationsTest, Roles) {
    const std::pair<std::string, std::function<void()>> cases[] = {
        {"",
         [&] {
             sheet.rectangle({100, 100, 100, 100}, Sheet::white);
         }},
        {"B",
         [&] {
             sheet.line({100, 100}, {400, 100});
         }},
        {"B",
         [&] {
             sheet.rectangle({100, 100, 100, 20}, Sheet::red);
             sheet.text(102, 114, "Much text on it");
         }},
        {"Bf",
         [&] {
             sheet.picture(jpeg, {100, 100, 100, 100});
             // Drawn after the picture, yet listed before it as a backdrop.
             sheet.stroke(graphics::Path::rectangle({100, 100, 100, 100}));
         }},
        {"F",
         [&] {
             sheet.line({100, 100}, {100, 300});
             sheet.line({100, 300}, {300, 300});
             // Two joined lines with a mark between them are a figure, whereas the single line
             // above is a backdrop.
             sheet.oval({200, 200, 5, 5});
         }},
        {"F",
         [&] {
             // A grid of 20 by 20 dots with gaps of 15 points still makes one piece.
             for (int dot = 0; dot < 400; ++dot) sheet.oval({dot % 20 * 20.0, dot / 20 * 20.0, 5, 5});
         }},
    };
    // content() ends the page of each case and begins the next, so the cases do not mix.
    for (const auto& [roles, draw] : cases) {
        draw();
        EXPECT_EQ(rolesOf(content()), roles);
    }
}

TEST_F(IllustrationsTest, SlantedTextIsArtOnlyWherePagesKeepTheirLook) {
    for (const Mode mode : {Mode::pages, Mode::flow}) {
        sheet.text(100, 100, "DRAFT", {.angle = 30});
        const PageContent found = content(mode);
        EXPECT_EQ(rolesOf(found), mode == Mode::pages ? "F" : "");
        // As art, the word leaves the glyphs of the page; otherwise its five letters stay text.
        EXPECT_EQ(found.glyphs.size(), mode == Mode::pages ? 0 : 5);
    }
}

TEST_F(IllustrationsTest, AGlyphWithoutTextIsPaintedAlone) {
    auto runs = graphics::shapeText(graphics::findFont("Arial", false, false), 100, "III");
    // The outer two glyphs now stand for control characters and are painted, while the middle one
    // remains text. Sheet::text() cannot do this, as it shapes the text it is given.
    runs[0].text = "\1I\1";
    renderer->SetFontSize(100);
    renderer->SetTransform(1, 0, 0, 1, 0, 100 * graphics::millimetresPerPoint);
    renderer->DrawGlyphs(runs[0].view());
    const PageContent found = content();
    ASSERT_EQ(found.illustrations.size(), 2);
    EXPECT_EQ(found.glyphs.size(), 1);
    EXPECT_EQ(colorAt(found.illustrations[0], found.illustrations[0].box.centre().x, 70), "000000");
}

TEST_F(IllustrationsTest, AScanCoversItsText) {
    sheet.text(100, 100, "a", {.color = Sheet::red});
    sheet.picture(jpeg, {50, 50, 400, 400});
    sheet.text(100, 200, "b", {.paint = GlyphRun::invisible});
    sheet.text(100, 600, "c", {.paint = GlyphRun::invisible});
    const PageContent found = content();
    ASSERT_EQ(rolesOf(found), "c");
    // Text that is hidden, or under the scan, is not painted into it, so the file keeps its bytes.
    EXPECT_EQ(readFile(fileOf(*shapeOf(found.illustrations[0]))), jpeg->bytes);
    ASSERT_EQ(page.glyphs.size(), 3);
    for (const PageGlyph& glyph : page.glyphs) {
        // "a" was drawn visibly but lies under the picture, and "b" lies within it, so both count
        // as covered. "c" is below the scan's end at y = 450 and stays invisible. All lose their
        // colour, even the red "a".
        EXPECT_EQ(page.looks[glyph.look].sight, page.textOf(glyph) == "c" ? Look::invisible : Look::covered);
        EXPECT_EQ(page.looks[glyph.look].color, graphics::Rgba());
    }
}

TEST_F(IllustrationsTest, TheSmallPictureOfAFullStopCoversIt) {
    // Lies just above the base line at y = 200, where the full stop is. So small a picture is
    // still a cover.
    sheet.picture(std::make_shared<Picture>(grayPixels()), {101, 198, 2, 2});
    sheet.text(100, 200, ".", {.paint = GlyphRun::invisible});
    EXPECT_EQ(rolesOf(content()), "c");
    EXPECT_EQ(page.looks[page.glyphs[0].look].sight, Look::covered);
}

TEST_F(IllustrationsTest, WhatIsDrawnOverAScanIsPaintedIntoIt) {
    sheet.picture(std::make_shared<Picture>(grayPixels()), {50, 50, 200, 200});
    sheet.text(60, 70, "b", {.paint = GlyphRun::invisible});
    sheet.oval({200, 200, 40, 40}, Sheet::red);
    sheet.text(100, 200, "I", large);
    const PageContent found = content();
    ASSERT_EQ(rolesOf(found), "C");
    EXPECT_EQ(colorAt(found.illustrations[0], 220, 220), "FF0000");
    // The visible "I" is painted in although labels are left out, unlike text over a piece that is
    // no cover.
    EXPECT_EQ(colorAt(found.illustrations[0], 114, 170), "0000FF");
}

TEST_F(IllustrationsTest, ArtFollowsAPageThatIsTurnedAndScaledDown) {
    // Ends the page that the fixture began, so content() answers for this one.
    sheet.newPage(1000, 4000);
    sheet.text(500, 500, "Sideways", {.size = 40, .angle = 90});
    sheet.clip({0, 0, 100, 200});
    sheet.oval({0, 0, 200, 200}, Sheet::red);
    const PageContent found = content();
    EXPECT_NEAR(page.width * graphics::millimetresPerPoint, 558, 0.01);
    ASSERT_EQ(rolesOf(found), "F");
    const graphics::Box& box = found.illustrations[0].box;
    // Text that runs downwards turns the page anticlockwise, which brings its top left corner to
    // the bottom left. The clip keeps the left half of the oval, so its cut side is now on top,
    // where red is expected, and its round side leaves the bottom corner white.
    EXPECT_NEAR(box.bottom(), page.height, 0.01);
    EXPECT_EQ(colorAt(found.illustrations[0], box.x + 5, box.y + 2), "FF0000");
    EXPECT_EQ(colorAt(found.illustrations[0], box.x + 5, box.bottom() - 2), "FFFFFF");
}

}  // namespace
}  // namespace folioport::docxrenderer
