#include <gtest/gtest.h>

#include "graphics/fonts/faces/Face.h"
#include "graphics/fonts/openFontFile.h"
#include "graphics/raster/glyphs/SFontEngine.h"
#include "graphics/raster/shapes/SPath.h"
#include "tests/graphics/fontfiles/MadeCff.h"
#include "tests/graphics/glyphs/ink.h"

namespace folioport::graphics {
namespace {

// From a page whose y grows upwards to pixels.
constexpr Matrix pageToPixels{1, 0, 0, -1, 0, 100};

auto idOf(int number) { return std::make_unique<SImageOutFontFileID>(number, 0); }

// Code 1 is "I", code 2 is missing.
auto openArial(const SFontEngine& engine, int number = 1) {
    const auto file = findFont("Arial", false, false).file;
    return engine.openTrueType(idOf(number), file, {0, static_cast<std::uint16_t>(Face::of(*file).glyphOf('I')), 0});
}

SGlyphImage imageOf(const SFont& font, std::uint32_t code, int xFrac = 0, int yFrac = 0) {
    SGlyphImage image;
    EXPECT_TRUE(font.lookupGlyph(code, xFrac, yFrac, image));
    return image;
}

TEST(SFontEngine, ImagesAndOutlinesAgree) {
    SFontEngine engine(true, true);
    const auto file = openArial(engine);
    for (const SFontMatrix& matrix : {SFontMatrix{10.9, 0, 0, 10.9}, {0, 20, -20, 0}, {20, 5, 3, 20}}) {
        const SFont& font = engine.fontFor(*file, matrix, Matrix::scaling(2, 2).then(pageToPixels));
        const Point centre = font.glyphOutline(1)->path().bounds().centre();
        EXPECT_GT(centre.y, 0);
        EXPECT_NEAR(inkOf(imageOf(font, 1)).centre.x, 2 * centre.x, 0.1);
        EXPECT_NEAR(inkOf(imageOf(font, 1)).centre.y, -2 * centre.y, 0.1);
    }
}

TEST(SFontEngine, HeedsTheHorizontalFractionOfSmallSmoothGlyphs) {
    const struct {
        bool antialias;
        double size, shift;
    } cases[] = {{true, 30, 0.5}, {true, 80, 0}, {false, 30, 0}};
    for (const auto [antialias, size, shift] : cases) {
        SFontEngine engine(true, antialias);
        const SFont& font = engine.fontFor(*openArial(engine), {size, 0, 0, size}, pageToPixels);
        const Ink plain = inkOf(imageOf(font, 1)), shifted = inkOf(imageOf(font, 1, 2, 2));
        EXPECT_EQ(imageOf(font, 1).antialiased, antialias);
        EXPECT_NEAR(plain.area / (size * size), 0.064, 0.01);
        EXPECT_NEAR(shifted.centre.x - plain.centre.x, shift, 0.05);
        EXPECT_NEAR(shifted.centre.y, plain.centre.y, 0.01);
    }
}

TEST(SFontEngine, TakesCidsForABareProgramAndForOneInOpenType) {
    SFontEngine engine(true, true);
    const auto fileOf = [](std::string bytes) {
        const auto owner = std::make_shared<const std::string>(std::move(bytes));
        return std::shared_ptr<const FontFile>(new FontFile{*owner, owner});
    };
    for (const auto& file : {engine.openCID(idOf(1), fileOf(MadeCff::cidKeyed().bytes())),
                             engine.openOpenTypeCFF(idOf(2), fileOf(MadeCff::cidKeyed().inOpenType()))}) {
        const SFont& font = engine.fontFor(*file, {10, 0, 0, 10}, pageToPixels);
        EXPECT_NEAR(font.glyphOutline(5)->path().bounds().width, 1, 0.01);
        EXPECT_NEAR(font.glyphOutline(3)->path().bounds().width, 2, 0.01);
    }
}

TEST(SFontEngine, FindsGlyphsAsTheKindOfFileWants) {
    SFontEngine engine(true, true);
    const auto sized = [&](const auto& file) -> SFont& { return engine.fontFor(*file, {20, 0, 0, 20}, pageToPixels); };
    SGlyphImage image;

    const SFont& trueType = sized(openArial(engine));
    EXPECT_FALSE(trueType.lookupGlyph(2, 0, 0, image) || trueType.glyphOutline(2));
    EXPECT_FALSE(trueType.lookupGlyph(60000, 0, 0, image) || trueType.glyphOutline(60000));

    std::array<std::string_view, 256> names{};
    names[7] = "W";
    const auto type1 = openFontFile("/usr/share/fonts/type1/urw-base35/NimbusSans-Regular.t1");
    const auto openType = findFont("Nimbus Sans", false, false).file;
    const double area =
        inkOf(imageOf(sized(engine.openOpenTypeCFF(idOf(2), openType)), Face::of(*openType).glyphOf('W'))).area;
    for (const auto& file :
         {engine.openType1(idOf(3), type1, names), engine.openOpenTypeType1C(idOf(4), openType, names)}) {
        EXPECT_NEAR(inkOf(imageOf(sized(file), 7)).area, area, 1);
        EXPECT_EQ(imageOf(sized(file), 'W').w, 0);
    }

    EXPECT_FALSE(engine.openType1C(idOf(5), std::make_shared<FontFile>(FontFile{"no font"}), names));
    EXPECT_FALSE(openArial(SFontEngine(false, true)));
}

TEST(SFontEngine, TakesAnySize) {
    SFontEngine engine(true, true);
    const auto file = openArial(engine);
    EXPECT_LE(imageOf(engine.fontFor(*file, {0, 0, 0, 0}, pageToPixels), 1).w, 1);

    const SFont& huge = engine.fontFor(*file, {5000, 0, 0, 5000}, pageToPixels);
    SGlyphImage image;
    EXPECT_FALSE(huge.lookupGlyph(1, 0, 0, image));
    EXPECT_NEAR(huge.glyphOutline(1)->path().bounds().height, 3440, 5);
}

TEST(SFontEngine, KeepsTheFontsThatWereUsedLast) {
    SFontEngine engine(true, true);
    const auto use = [&](int number) {
        const auto kept = engine.findFontFile(*idOf(number));
        return &engine.fontFor(kept ? *kept : *openArial(engine, number), {10, 0, 0, 10}, pageToPixels);
    };
    const SFont* first = use(1);
    const std::weak_ptr<const SFontFile> second = use(2)->file();
    for (int number = 3; number <= 16; ++number) use(number);
    EXPECT_EQ(use(1), first);
    use(17);
    EXPECT_TRUE(second.expired());
    EXPECT_TRUE(engine.findFontFile(*idOf(1)) && engine.findFontFile(*idOf(3)));
}

}  // namespace
}  // namespace folioport::graphics
