/*
 * Checks what ends up in a bitmap's bytes and how fills, blending, groups, soft masks, glyph
 * images and halftones change them. Most tests set one state on a sheet's rasteriser, fill the
 * whole sheet and compare a few pixels with values worked out beforehand. State has to be set
 * before the fill, because it acts on painting and not on pixels already there. Written files are
 * judged by ImageMagick, apart from those that must fail and leave nothing behind.
 */
#include "graphics/fonts/faces/Face.h"
#include "graphics/fonts/findFont.h"
#include "graphics/raster/glyphs/SFontEngine.h"
#include "platform/object/Failure.h"
#include "tests/FullDisk.h"
#include "tests/Magick.h"
#include "tests/graphics/raster/Sheet.h"

namespace folioport::graphics {
namespace {

// Paints a path instead of erasing, so that the clip, soft mask, blend function and halftone of
// the sheet take part.
void fillAll(Sheet& sheet, Rgba color) {
    sheet->setFillPaint(solid(color));
    sheet->drawFill(Path::rectangle(sheet.bitmap.box().area()), FillRule::nonZero);
}

TEST(SBitmap, LaysOutItsRows) {
    // Thirty bytes of RGB are padded to a multiple of 4, and nine single bits need two bytes. A
    // bitmap stored from the bottom up has a negative row size.
    EXPECT_EQ(SBitmap(10, 2, 4, ModeRGB8, false).rowSize(), 32);
    EXPECT_EQ(SBitmap(9, 2, 1, ModeMono1, false).rowSize(), 2);
    EXPECT_EQ(SBitmap(2, 2, 1, ModeMono8, false, false).rowSize(), -2);
    // 65536 × 65536 is 2 to the power of 32, which would wrap to 0 in 32 bits. The bitmap must
    // report that it has no memory, and writing it returns the same status.
    const SBitmap huge(65536, 65536, 1, ModeRGB8, true);
    EXPECT_EQ(huge.status(), RasterNoMemory);
    EXPECT_EQ(huge.writePNM("never.ppm"), RasterNoMemory);

    // Gray weighs the channels: 0.3 × 10 + 0.59 × 20 + 0.11 × 30 is about 18. The second fill
    // covers half, so red goes from 10 halfway to 110, to 60.
    const std::pair<SColorMode, std::vector<int>> cases[] = {
        {ModeMono8, {18}}, {ModeRGB8, {10, 20, 30}}, {ModeBGR8, {30, 20, 10}}, {ModeBGR32, {30, 20, 10, 255}}};
    for (const auto& [mode, bytes] : cases) {
        Sheet sheet(1, 1, mode);
        fillAll(sheet, {10, 20, 30});
        EXPECT_EQ(std::vector<int>(sheet.bitmap.row(0), sheet.bitmap.row(0) + bytes.size()), bytes);
        fillAll(sheet, {110, 120, 130, 128});
        EXPECT_TRUE(isNear(sheet.at(0, 0), mode == ModeMono8 ? Rgba{68, 68, 68} : Rgba{60, 70, 80}, 1)) << mode;
    }
}

TEST(SBitmap, WritesEveryPixel) {
    const Magick magick;
    for (const auto& [mode, width] :
         {std::pair{ModeMono1, 20}, {ModeMono1, 100}, {ModeMono8, 3}, {ModeRGB8, 5}, {ModeBGR8, 5}, {ModeBGR32, 5}}) {
        // Rows are padded to 4 bytes, and the BGR bitmap alone is stored from the bottom up, so
        // both orders reach the writers.
        SBitmap bitmap(width, 3, 4, mode, false, mode != ModeBGR8);
        std::string expected;
        for (int y = 0; y < 3; ++y) {
            std::vector<Rgba> row;
            for (int x = 0; x < width; ++x) row.push_back(Rgba::from((x + 1) * (y + 2) * 0x355187, 255));
            bitmap.writePixels(0, y, row);
            // Reads the row back because gray and single-bit modes can't keep the colours. The
            // files must hold what the bitmap holds.
            bitmap.readPixels(0, y, row);
            expected.append(reinterpret_cast<const char*>(row.data()), 4 * width);
        }
        ASSERT_EQ(bitmap.writeBMP(magick / "a.bmp"), RasterOk);
        ASSERT_EQ(bitmap.writePNM(magick / "a.pnm"), RasterOk);
        EXPECT_EQ(magick.pixels("a.bmp a.pnm -alpha off"), expected + expected) << mode << " " << width;
    }
    Sheet sheet(20, 10, ModeBGR8);
    fillAll(sheet, {200, 100, 50});
    ASSERT_EQ(sheet.bitmap.writeJPEG(magick / "a.jpg"), RasterOk);
    EXPECT_LE(largestDifference(magick.pixels("a.jpg"), magick.pixels("-size 20x10 'xc:rgb(200,100,50)'")), 2);
}

TEST(SBitmap, LeavesNoFileOnAFullDiskOrAfterAStop) {
    const TemporaryFolder folder{std::filesystem::path()};
    const Sheet sheet(100, 100);
    const FullDisk disk(200);
    // The first path fails for want of space, the second because its folder doesn't exist.
    for (const auto& file : {folder.path() / "a", folder.path() / "missing/a"}) {
        EXPECT_EQ(sheet.bitmap.writePNM(file), RasterFileOpenFailed);
        EXPECT_EQ(sheet.bitmap.writeBMP(file), RasterFileOpenFailed);
        EXPECT_EQ(sheet.bitmap.writeJPEG(file), RasterFileOpenFailed);
    }
    std::stop_source stop;
    stop.request_stop();
    // The disk is still full here, but the stop has to win and come out as an exception instead of
    // a status.
    EXPECT_THROW(sheet.bitmap.writeBMP(folder.path() / "a", stop.get_token()), Cancelled);
    // Neither the failed writes nor the stopped one may leave part of a file.
    EXPECT_TRUE(is_empty(folder.path()));
}

TEST(Blend, GivesTheColoursThatPdfDefines) {
    const Rgba source{200, 128, 40}, backdrop{100, 128, 220}, gray{128, 128, 128};
    const struct {
        SBlendMode mode;
        Rgba source, backdrop, result;
    } cases[] = {
        {BlendMultiply, source, backdrop, {78, 64, 35}},
        {BlendScreen, source, backdrop, {222, 192, 225}},
        {BlendOverlay, source, backdrop, {157, 128, 196}},
        {BlendDarken, source, backdrop, {100, 128, 40}},
        {BlendLighten, source, backdrop, {200, 128, 220}},
        {BlendColorDodge, {255, 64, 0}, backdrop, {255, 171, 220}},
        {BlendColorBurn, {0, 200, 40}, backdrop, {0, 93, 32}},
        {BlendHardLight, source, backdrop, {188, 128, 69}},
        {BlendSoftLight, {200, 255, 40}, {100, 16, 220}, {134, 53, 199}},
        {BlendDifference, source, backdrop, {100, 0, 180}},
        {BlendExclusion, source, backdrop, {143, 127, 191}},
        {BlendHue, red, {0, 0, 200}, {73, 0, 0}},
        {BlendSaturation, gray, red, {77, 77, 77}},
        {BlendColor, red, gray, {255, 74, 74}},
        {BlendLuminosity, gray, blue, {112, 112, 255}},
    };
    for (const auto& [mode, over, under, result] : cases) {
        Sheet sheet(1, 1);
        sheet->erase(under);
        sheet->setBlendFn(blendFunctions[mode]);
        fillAll(sheet, over);
        EXPECT_TRUE(isNear(sheet.at(0, 0), result)) << mode;
    }
    // On a gray sheet red counts by its luminosity, 0.3 × 255 = 77. Its hue and colour can't show
    // there, so white stays white.
    for (const auto& [mode, result] : {std::pair{BlendLuminosity, 77}, {BlendHue, 255}, {BlendColor, 255}}) {
        Sheet sheet(1, 1, ModeMono8);
        sheet->setBlendFn(blendFunctions[mode]);
        fillAll(sheet, red);
        EXPECT_EQ(sheet.at(0, 0).red, result);
    }
}

/// A group that is painted whole looks as if its content had been painted directly; an isolated one doesn't blend with
/// what lies under it.
TEST(Group, IsIsolatedOrSeesItsBackdrop) {
    const Rgba cyan{0, 255, 255}, halfYellow{255, 255, 0, 128};
    const struct {
        bool isolated;
        SBlendMode mode;
        double opacity;
        Rgba result;
    } cases[] = {
        {true, BlendNormal, 1, {128, 255, 127}},   {false, BlendNormal, 1, {128, 255, 127}},
        {true, BlendMultiply, 1, {128, 255, 127}}, {false, BlendMultiply, 1, {0, 255, 127}},
        {true, BlendNormal, 0.5, {64, 255, 191}},  {false, BlendMultiply, 0.5, {0, 255, 191}},
    };
    for (const auto& [isolated, mode, opacity, result] : cases) {
        Sheet page(4, 1, ModeRGB8, true), group(2, 1, ModeRGB8, true);
        page->erase({255, 255, 255, 0});
        // Keeps cyan out of column 3, so the group later lies over one painted and one transparent
        // pixel of the page.
        page->intersectClipRect(0, 0, 3, 1);
        fillAll(page, cyan);
        group->erase({0, 0, 0, 0});
        if (!isolated) {
            // The group needs the page both as its starting pixels and as the backdrop to blend
            // with. Both must be in place before the yellow fill.
            group->copyRegionClear(page.bitmap, 2, 0, 0, 0, 2, 1);
            group->setGroupBackdrop(page.bitmap, 2, 0);
        }
        group->setBlendFn(blendFunctions[mode]);
        fillAll(group, halfYellow);
        page->setFillOpacity(opacity);
        // The size of 9 × 9 reaches beyond the group and the page and has to be cut to them.
        // Column 3 is painted although the page's clip ends before it.
        EXPECT_EQ(page->compositeBitmap(group.bitmap, 0, 0, 2, 0, 9, 9, true, !isolated), RasterOk);
        page->flattenOntoBackground(white);
        EXPECT_EQ(page.at(1, 0), cyan);
        EXPECT_TRUE(isNear(page.at(2, 0), result)) << isolated << mode << opacity;
        // Over the transparent pixel there is nothing to blend with, so yellow stays yellow in
        // every mode and only white shows through.
        EXPECT_TRUE(isNear(page.at(3, 0), {255, 255, result.blue})) << isolated << mode << opacity;
    }
    EXPECT_EQ(Sheet(1, 1, ModeMono8)->compositeBitmap(Sheet(1, 1).bitmap, 0, 0, 0, 0, 1, 1, false, false),
              RasterModeMismatch);
}

TEST(Group, ClampsWhatIsLeftWithoutItsBackdrop) {
    Sheet page(1, 1), group(1, 1, ModeRGB8, true);
    // Taking the white page out of this pixel gives (0 − 155) / 100, a negative colour. Held at 0,
    // it lets 155 of the white remain, so the ink is 100.
    group->erase({0, 0, 0, 100});  // darker than so faint a layer can make white
    page->compositeBitmap(group.bitmap, 0, 0, 0, 0, 1, 1, false, true);
    EXPECT_EQ(page.inkAt(0, 0), 100);
}

TEST(SoftMask, HoldsWithinItsBitmapAndHasAValueAround) {
    auto mask = std::make_shared<SBitmap>(2, 1, 1, ModeMono8, false);
    mask->writePixels(0, 0, std::array{black, Rgba{128, 128, 128}});
    Sheet sheet(4, 2);
    // Black in the mask hides and 128 lets half through. The last argument is the value outside
    // the mask, so the rest of the sheet is painted fully.
    sheet->installSoftMask(mask, 1, 1, 255);
    fillAll(sheet, black);
    EXPECT_EQ(sheet.rows(), "####|#.+#|");
}

TEST(Glyph, ImagesAreCutByTheClip) {
    // The single-bit image is 10 pixels wide, so the last six bits of its second byte are padding
    // and must not be drawn.
    const std::uint8_t bits[] = {0b10100000, 0b11111111}, shares[] = {255, 128, 0, 255};
    Sheet sheet(12, 3);
    // The position falls into pixel (1, 1), and the image's origin (1, 1) is subtracted, so it
    // starts at (0, 0).
    sheet->drawGlyphImageAt(1.6, 1.2, {1, 1, 10, 1, false, bits});
    sheet->intersectClipRect(0, 0, 4, 2);
    // An origin of −1 moves the image one pixel to the right. Its fourth pixel would land in
    // column 4, where the clip has ended.
    sheet->drawGlyphImageAt(0, 1, {-1, 0, 4, 1, true, shares});
    EXPECT_EQ(sheet.rows(), "#.#.....##..|.#+.........|............|");
}

TEST(Glyph, CodesAreDrawnFromImagesOrOutlines) {
    SFontEngine engine(true, true);
    const auto program = findFont("Arial", false, false).file;
    const auto letter = static_cast<std::uint16_t>(Face::of(*program).glyphOf('I'));
    // The list maps character codes to glyphs. Code 0 has glyph 0, which is reported as
    // unavailable, and code 1 is the letter.
    const auto file = engine.openTrueType(std::make_unique<SImageOutFontFileID>(1, 0), program, {0, letter});
    for (const int size : {20, 400}) {
        Sheet sheet(size / 2, size);
        // Turns the y axis upwards, so a baseline at 3 lies three rows above the lower edge, where
        // the dirty rectangle must end.
        const Matrix upwards{1, 0, 0, -1, 0, 1.0 * size};
        sheet->setTransform(upwards);
        const SFont& font = engine.fontFor(*file, {1.0 * size, 0, 0, 1.0 * size}, upwards);
        EXPECT_EQ(sheet->drawGlyphCode(2.6, 3, 0, font), RasterGlyphUnavailable);
        EXPECT_EQ(sheet->drawGlyphCode(2.6, 3, 1, font), RasterOk);
        // The letter is one upright bar, 0.0933 wide and 0.688 high in shares of the font size.
        // The font found for Arial must have these proportions.
        EXPECT_NEAR(sheet.ink() / (size * size), 0.0933 * 0.688, 0.001);
        EXPECT_EQ(sheet->dirtyRect().left, pixelAt(2.6 + 0.0923 * size));
        EXPECT_EQ(sheet->dirtyRect().bottom, size - 3);
    }
}

TEST(SScreen, HalftonesEachGrayToItsShareOfWhite) {
    // The requested size is adjusted to the kind of screen: 7 becomes 8 and 11 becomes 10. The
    // resulting cells all divide the sheet's 40 pixels evenly.
    const std::pair<SScreenParams, int> cases[] = {
        {{ScreenDispersed, 7}, 8}, {{ScreenClustered, 11}, 10}, {{ScreenStochasticClustered, 40, 2}, 40}};
    for (const auto& [params, size] : cases) {
        for (const std::uint8_t gray : {0, 64, 128, 200, 255}) {
            Sheet sheet(40, 40, ModeMono1);
            sheet->setHalftone(std::make_shared<SScreen>(params));
            fillAll(sheet, {gray, gray, gray});
            EXPECT_EQ(sheet->halftone()->size(), size);
            EXPECT_EQ(sheet->halftone()->isUniform(gray), gray % 255 == 0);
            // Pure black and white must be exact, while other grays may miss by 0.04, which is 64
            // of the 1600 pixels.
            EXPECT_NEAR(sheet.ink() / 1600, 1 - gray / 255.0, gray % 255 ? 0.04 : 0) << params.kind << " " << +gray;
        }
    }
}

TEST(SScreen, HasItsThresholds) {
    // Finds the lowest gray at which the pixel turns white.
    const auto thresholdAt = [](const SScreen& screen, int x, int y) {
        int gray = 0;
        while (!screen.pixelOn(x, y, gray)) ++gray;
        return gray;
    };
    const SScreen usual;
    // The thresholds of the 2 × 2 cell are spread from 1 to 255, so gray 0 leaves all pixels black
    // and 255 makes all white. Column −1 repeats column 1.
    EXPECT_EQ((std::array{thresholdAt(usual, 0, 0), thresholdAt(usual, -1, 0), thresholdAt(usual, 0, 1),
                          thresholdAt(usual, 1, 1)}),
              (std::array{85, 170, 255, 1}));
    EXPECT_EQ(thresholdAt(SScreen({ScreenDispersed, 1}), 5, 5), 128);
    EXPECT_EQ(thresholdAt(SScreen({ScreenStochasticClustered, 4, 0}), 1, 2), 128);
    // The thresholds are squared as shares of 255 and then held between 0.1 and 0.8: 170 becomes
    // 0.444 × 255 = 113, 1 rises to 26 and 255 falls to 204.
    const SScreen toned({ScreenDispersed, 2, 2, 2.0, 0.1, 0.8});
    EXPECT_EQ((std::array{thresholdAt(toned, 1, 1), thresholdAt(toned, 1, 0), thresholdAt(toned, 0, 1)}),
              (std::array{26, 113, 204}));
}

}  // namespace
}  // namespace folioport::graphics
