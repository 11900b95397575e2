/*
 * Checks how pictures are placed, scaled, masked and painted, and what PictureCache decodes and
 * keeps for them. A matrix maps the unit square, with the picture's top left corner at its origin,
 * onto the sheet, so a scaling by width and height fills that many pixels. Most expected values
 * are small enough to work out by hand from the picture's bytes. The cache tests compare pointers,
 * since returning the same object is what shows that nothing was decoded or shrunk again.
 */
#include "graphics/drawing/makePicture.h"
#include "graphics/pictures/encodePicture.h"
#include "graphics/raster/images/PictureCache.h"
#include "platform/object/Failure.h"
#include "tests/graphics/raster/Sheet.h"

namespace folioport::graphics {
namespace {

using namespace std::string_literals;

std::shared_ptr<const Picture> shared(Picture picture) { return std::make_shared<Picture>(std::move(picture)); }

TEST(Pictures, LieOnWholePixelsHoweverTheyAreFlippedOrTurned) {
    const Picture corner{Picture::bilevel, 3, 2, "\x00\x60"s};  // ### above #..
    // Edges move to whole pixels: a width of 3.2 from 0.6 ends at 3.8 and fills columns 1 to 3. A
    // picture a tenth of a pixel wide still paints one pixel. In the last case each source pixel
    // is a million wide, and only the corner where the first one ends, at (2, 1), is on the sheet.
    const std::pair<Matrix, const char*> cases[] = {
        {{3, 0, 0, 2, 0, 0}, "###.|#...|....|"},      {{3.2, 0, 0, 2.2, 0.6, 0.6}, "....|.###|.#..|"},
        {{-3, 0, 0, -2, 3, 2}, "..#.|###.|....|"},    {{0, 3, -2, 0, 2.3, -0.2}, "##..|.#..|.#..|"},
        {{1e-12, -3, 2, 0, 0, 3}, "#...|#...|##..|"}, {{0.1, 0, 0, 0.1, 2.4, 1.7}, "....|..+.|....|"},
        {{9, 0, 0, 6, -1, -2}, "####|##..|##..|"},    {{3e6, 0, 0, 2e6, 2 - 1e6, 1 - 1e6}, "####|##..|##..|"},
    };
    for (const auto& [matrix, rows] : cases) {
        Sheet sheet(4, 3);
        sheet->drawColorImage(corner, matrix);
        EXPECT_EQ(sheet.rows(), rows);
    }
}

TEST(Pictures, AreAveragedOrInterpolated) {
    const auto grays = [](const Picture& picture, int width) {
        Sheet sheet(width, 1);
        sheet->drawColorImage(picture, Matrix::scaling(width, 1));
        std::vector<int> found;
        for (int x = 0; x < width; ++x) found.push_back(sheet.at(x, 0).red);
        return found;
    };
    const Picture step{Picture::gray, 2, 1, "\x00\xC8"s};
    // The centre of the second pixel lies a quarter of the way from the first source centre to the
    // next, hence 50 of 200. At the outer pixels the edge value holds.
    EXPECT_EQ(grays(step, 4), (std::vector{0, 50, 150, 200}));
    // At three times the size the source pixels keep hard edges instead.
    EXPECT_EQ(grays(step, 6), (std::vector{0, 0, 0, 200, 200, 200}));
    // The columns average to 0, 60 and 240 over both rows. Each target pixel covers one and a half
    // of them: (0 + 30) / 1.5 = 20 and (30 + 240) / 1.5 = 180.
    EXPECT_EQ(grays({Picture::gray, 3, 2, "\x00\x5A\xF0\x00\x1E\xF0"s}, 2), (std::vector{20, 180}));
    const std::string longRow = std::string(750'000, '\xC8') + std::string(250'000, '\0');
    // The second half has 250,000 bytes of 200 and as many of 0, which makes 100. As a single
    // column the whole averages 150.
    EXPECT_EQ(grays({Picture::gray, 1'000'000, 1, longRow}, 2), (std::vector{200, 100}));
    EXPECT_EQ(grays({Picture::gray, 1, 1'000'000, longRow}, 1), (std::vector{150}));
}

TEST(Pictures, TakeNoColourFromInvisiblePixels) {
    const std::string redAndBlack = "\xFF\0\0\0\0\0"s;
    // Each case comes to red at half strength over white. If hidden black entered the colour, red
    // would drop to about 191. In the last case alpha and mask multiply: 181 × 181 / 255 is about
    // 128.
    const Picture cases[] = {
        {Picture::rgba, 2, 1, "\xFF\0\0\xFF\0\0\0\0"s},
        {Picture::rgb, 2, 1, redAndBlack, shared({Picture::bilevel, 2, 1, "\x80"})},
        {Picture::rgb, 2, 1, redAndBlack, shared({Picture::gray, 4, 1, "\xFF\xFF\0\0"s})},
        {Picture::rgb, 2, 1, "\xFF\0\0\xFF\0\0"s, shared({Picture::gray, 1, 1, "\x80"})},
        {Picture::rgba, 1, 1, "\xFF\0\0\xB5"s, shared({Picture::gray, 2, 1, "\xB5\xB5"})},
    };
    for (const Picture& picture : cases) {
        Sheet sheet(1, 1);
        sheet->drawColorImage(picture, {});
        EXPECT_TRUE(isNear(sheet.at(0, 0), {255, 127, 127})) << &picture - cases;
    }
}

TEST(Pictures, StencilsPaintTheFillPaint) {
    // Set bits paint. Each target pixel takes four of the twelve bits, 1111, 0011 and 0000, so the
    // middle one is half blue.
    const Picture stencil{Picture::stencil, 12, 1, "\xF3\x00"s};
    Sheet sheet(3, 1);
    sheet->setFillPaint(solid(blue));
    EXPECT_EQ(sheet->drawMaskImage(stencil, Matrix::scaling(3, 1)), RasterOk);
    EXPECT_EQ(sheet.at(0, 0), blue);
    EXPECT_TRUE(isNear(sheet.at(1, 0), {127, 127, 255}));
    EXPECT_EQ(sheet.at(2, 0), white);

    // A stencil has no colours of its own, so it is refused as a colour picture. A vanishing area
    // and an empty picture have their own status codes.
    EXPECT_EQ(sheet->drawColorImage(stencil, {}), RasterModeMismatch);
    EXPECT_EQ(sheet->drawMaskImage(stencil, Matrix::scaling(0.001, 0.0005)), RasterSingularMatrix);
    EXPECT_EQ(sheet->drawMaskImage({Picture::stencil, 0, 1}, {}), RasterNoMemory);
}

/// Across several tiles, a ramp shows at each pixel where in the picture that lies.
TEST(Pictures, AreTurnedAndSlanted) {
    for (const int size : {64, 256, 700}) {
        Picture ramp{Picture::rgb, size, size};
        for (int i = 0; i < size * size; ++i)
            ramp.bytes += {char(i % size * 256 / size), 0, char(i / size * 256 / size)};
        const Matrix matrix{200, 90, -110, 180, 115.3, 5.6}, back = *matrix.inverse();
        Sheet sheet(320, 280);
        sheet->drawColorImage(ramp, matrix);
        // Green is 0 throughout the ramp, so a fully covered pixel counts as one. The determinant,
        // 200 × 180 + 90 × 110 = 45,900, is the exact area, and the edge pixels must bring the ink
        // above it.
        EXPECT_GT(sheet.ink(), matrix.determinant());
        for (int i = 0; i < 320 * 280; i += 7) {
            const Point place = back({i % 320 + 0.5, i / 320 + 0.5}) * 255;
            // Near the border the sheet's white mixes in, so those pixels aren't compared.
            if (std::min(place.x, place.y) < 2 || std::max(place.x, place.y) > 253) continue;
            ASSERT_TRUE(isNear(sheet.at(i % 320, i / 320), {std::uint8_t(place.x), 0, std::uint8_t(place.y)}, 4))
                << size;
        }
    }
}

TEST(Pictures, LeaveNoSeamBetweenTurnedStrips) {
    const Matrix whole{30, 2, -2, 30, 5, 4};
    Sheet sheet(40, 40);
    // The strips meet inside pixels. If both only covered their share of such a pixel, half over
    // half would leave a quarter of the white.
    for (const double top : {0.0, 0.25, 0.5, 0.75}) {
        sheet->drawColorImage({Picture::gray, 1, 1, "\0"s}, Matrix{1, 0, 0, 0.25, 0, top}.then(whole));
    }
    // A step of 0.02 moves 0.6 pixels down, so no row between the ends is passed over.
    for (double y = 0.1; y < 0.9; y += 0.02) {
        const Point place = whole({0.5, y});
        EXPECT_EQ(sheet.at(place.x, place.y), black) << y;
    }
}

TEST(Pictures, KeepTheirPixelsUnderAMaskOfAnotherSizeAlsoWhenTurned) {
    // Over twelve pixels each gray takes four and each mask value six, so the mask cuts through
    // the middle gray, 0x64, after two pixels.
    const Picture picture{Picture::gray, 3, 1, "\x00\x64\xC8"s, shared({Picture::gray, 2, 1, "\xFF\x00"s})};
    Sheet upright(12, 1), turned(1, 12);
    upright->drawColorImage(picture, Matrix::scaling(12, 1));
    turned->drawColorImage(picture, {0, 12, -1, 0, 1, 0});
    for (int i = 0; i < 12; ++i) {
        EXPECT_EQ(upright.at(i, 0).red, i < 4 ? 0 : i < 6 ? 0x64 : 0xFF) << i;
        EXPECT_EQ(turned.at(0, i), upright.at(i, 0)) << i;
    }
}

TEST(PictureCache, DecodesOnceAndNoLargerThanNeeded) {
    PictureCache cache;
    auto file = pictureOfFile(encodeJpeg({Picture::gray, 101, 80, std::string(101 * 80, 'a')}));
    const std::weak_ptr small = cache.pixelsOf(file, Matrix::scaling(20, 15));
    ASSERT_FALSE(small.expired());
    // A quarter of 101 × 80, rounded up, is 26 × 20 and still covers 20 × 15; an eighth would be
    // too small.
    EXPECT_EQ(std::pair(small.lock()->width, small.lock()->height), std::pair(26, 20));
    EXPECT_EQ(cache.pixelsOf(file, Matrix::scaling(900, 900))->width, 101);
    // Turned, the picture needs 22 × 18 pixels, which the small version still provides.
    EXPECT_EQ(cache.pixelsOf(file, {0, 22, -18, 0, 5, 5}), small.lock());

    // The copy leaves the first picture without an owner here, and the next lookup must let go of
    // its pixels.
    file = std::make_shared<Picture>(*file);
    cache.pixelsOf(file, {});
    EXPECT_TRUE(small.expired());
}

TEST(PictureCache, CountsMoreForNearlyEmptyPicturesButNotForMissingOnes) {
    const std::string jpegInScans = "\xFF\xD8\xFF\xC2\0\x0B\x08\x20\0\x20\0\1\1\x11\0\xFF\xDA\0\x08\1\1\0\0\0\0"s;
    const std::string data(200'000, 0);
    // Decoding fails either way. The sign of what remains tells whether the work ran out or the
    // file was at fault.
    const auto refuses = [](const std::string& file, double most) {
        Workload page;
        page.restart(most, "it is too complex");
        EXPECT_THROW(PictureCache().pixelsOf(pictureOfFile(file), {}, {}, page), Failure);
        return page.remaining() < 0;
    };
    EXPECT_TRUE(refuses(jpegInScans + data, 500e6));
    EXPECT_FALSE(refuses(jpegInScans, 1e6));
    EXPECT_TRUE(refuses("GIF89a\0\x20\0\x20\0\0\0"s, 2e9));
    EXPECT_FALSE(refuses("GIF89a\0\x40\0\x40\0\0\0"s, 1e6));
}

TEST(PictureCache, ShrinksAMaskThatIsFarTooFineOnce) {
    PictureCache cache;
    const auto picture = shared({Picture::gray, 1, 1, "a", shared({Picture::bilevel, 64, 64, std::string(512, 0x11)})});
    const auto pixels = cache.pixelsOf(picture, Matrix::scaling(2, 1));
    // One bit in four is set in 0x11, and 255 / 4 rounds to 64. The new mask has two pixels for
    // each painted one in both directions.
    EXPECT_EQ(pixels->mask->bytes, std::string(4 * 2, 64));
    EXPECT_EQ(cache.pixelsOf(picture, Matrix::scaling(1.9, 0.9)), pixels);
    // At this size 64 mask pixels for 20 are no longer far too many, so the picture itself comes
    // back.
    EXPECT_EQ(cache.pixelsOf(picture, Matrix::scaling(20, 20)), picture);
}

TEST(Pictures, AreNeitherDecodedNorPaintedAfterAStop) {
    std::stop_source stop;
    stop.request_stop();
    const Picture dark{Picture::gray, 4, 4, std::string(16, 0)};
    EXPECT_THROW(PictureCache().pixelsOf(pictureOfFile(encodeJpeg(dark)), {}, stop.get_token()), Cancelled);
    Sheet sheet(4, 4);
    sheet->setStopToken(stop.get_token());
    // Unlike the cache, the rasteriser doesn't throw after a stop but paints nothing, whether the
    // picture is upright or turned.
    sheet->drawColorImage(dark, Matrix::scaling(4, 4));
    sheet->drawColorImage(dark, {2, 1, -1, 2, 1, 0});
    EXPECT_EQ(sheet.ink(), 0);
}

}  // namespace
}  // namespace folioport::graphics
