#include <cmath>

#include "components/pdfreader/colors/ColorCache.h"
#include "components/pdfreader/colors/GrColorSpace.h"
#include "tests/components/pdfreader/PdfText.h"
#include "tests/fuzz/fuzz.h"

namespace folioport::pdfreader {
namespace {

const std::string toRed = "/DeviceRGB << /FunctionType 2 /Domain [0 1] /N 1 /C0 [1 1 1] /C1 [1 0 0] >>";

/// Spaces that may refer to some streams.
class ColorSpaces : public testing::Test {
protected:
    std::shared_ptr<const GrColorSpace> spaceOf(std::string_view text) const {
        return GrColorSpace::create(parsed(text, &document_.xrefTable()));
    }

    static GrColor colorOf(const std::vector<double>& components) {
        GrColor color;
        std::ranges::transform(components, color.components.begin(), toFixed);
        return color;
    }

private:
    const PdfDocument document_ = opened(
        onePageFile("", {
                            streamText("/N 3 /Range [0.5 1 -2 -1 -1 1]", ""),                                  // 3
                            streamText("/N 4 /Alternate /DeviceGray", ""),                                     // 4
                            streamText("/N 2", ""),                                                            // 5
                            streamText("/N 1 /Alternate [/ICCBased 6 0 R]", ""),                               // 6
                            streamText("/N 3 /Alternate [/Lab << /Range [0 0 0 0] >>]", ""),                   // 7
                            streamText("", "\x10\x20\x30\x40\x50"),                                            // 8
                            streamText("/FunctionType 4 /Domain [0 1 0 1] /Range [0 1 0 1 0 1]", "{exch 1}"),  // 9
                            "[/Indexed 10 0 R 1 <0001>]",                                                      // 10
                            streamText("/N 3 /Alternate /DeviceRGB", std::string(16, ' ') + "Lab and more"),   // 11
                        }));
};

TEST(GrColor, Saturates) {
    EXPECT_EQ(toFixed(-0.50001), -0x8000);
    EXPECT_EQ(toFixed(1e300), INT32_MAX);
    EXPECT_EQ(toFixed(-INFINITY), INT32_MIN);
    EXPECT_EQ(toFixed(NAN), 0);
    EXPECT_EQ(colorComponentToByte(INT32_MAX), 255);
}

TEST_F(ColorSpaces, GiveRgb) {
    const struct {
        std::string space;
        std::vector<double> color;
        std::int32_t bgr;
    } cases[] = {
        {"/G", {0.5}, 0x808080},
        {"[/CalGray << /Gamma 2.2 >>]", {0.5}, 0x808080},
        {"[/DeviceRGB 7]", {2, 0.2, -1}, 0x0033FF},
        {"/CMYK", {0, 0, 0, 0}, 0xFFFFFF},
        {"/CMYK", {0, 0, 0, 1}, 0x201F23},
        {"/CMYK", {9, 0, 0, -9}, 0xEFAD00},
        {"/CMYK", {0, 1, 1, 0}, 0x241CED},
        {"/CMYK", {0.2, 0.4, 0.6, 0.1}, 0x5987B9},
        {"[/Lab << /WhitePoint [0.9505 1 1.089] >>]", {100, 0, 0}, 0xFFFFFF},
        {"[/Lab << /WhitePoint [0.9505 1 1.089] >>]", {50, 0, 0}, 0x6D6D6D},
        {"[/Lab << /WhitePoint [0.9505 1 1.089] >>]", {53.2, 80.2, 67.3}, 0x0000FF},
        {"[/Lab << /WhitePoint [0 0 0] >>]", {50, 0, 0}, 0},
        {"[/ICCBased 3 0 R]", {0, 1, 0}, 0x00FF00},
        {"[/ICCBased 4 0 R]", {1, 0, 0, 0}, 0xEFAD00},
        {"[/ICCBased 6 0 R]", {1}, 0xFFFFFF},
        {"[/ICCBased 11 0 R]", {50, 0, 0}, 0x6D6D6D},
        {"[/Indexed [/ICCBased 11 0 R] 0 <80FF80>]", {0}, 0x7600FF},
        {"[/I /RGB 1 <102030405060>]", {7}, 0x605040},
        {"[/I /RGB 1 <102030405060>]", {-7}, 0x302010},
        {"[/Indexed /RGB 256 8 0 R]", {0.6}, 0x005040},
        {"[/Indexed [/ICCBased 7 0 R] 0.0 <801020>]", {0}, 0x6E6E6E},
        {"[/Separation /Red " + toRed + "]", {0.8}, 0x3333FF},
        {"[/Separation /Red /DeviceRGB << /FunctionType 2 /Domain [0 1] /N 1 >>]", {1}, 0x0000FF},
        {"[/DeviceN [/A /B] /DeviceRGB 9 0 R << >>]", {0.2, 0.4}, 0xFF3366},
        {"/Pattern", {}, 0},
    };
    for (const auto& [text, color, bgr] : cases) {
        const auto space = spaceOf(text);
        ASSERT_TRUE(space) << text;
        EXPECT_EQ(space->componentCount(), color.size()) << text;
        EXPECT_EQ(space->toBgrValue(colorOf(color)), bgr) << text;
    }
}

TEST_F(ColorSpaces, GiveGrayAndInks) {
    EXPECT_EQ(spaceOf("/RGB")->toGray(colorOf({1, 0, 0})), 19661);
    EXPECT_EQ(spaceOf("[/CalRGB << >>]")->toGray(colorOf({1, 0, 0})), 19595);
    EXPECT_EQ(spaceOf("/CMYK")->toGray(colorOf({0, 0, 0, 0.5})), 32768);
    EXPECT_EQ(spaceOf("/CMYK")->toRGB(colorOf({0, 0, 0, 1})), (GrRgbValue{8998, 7969, 8224}));
    EXPECT_EQ(spaceOf("/G")->toCMYK(colorOf({0.25})), (GrCmykValue{0, 0, 0, 0xC000}));
    EXPECT_EQ(spaceOf("/RGB")->toCMYK(colorOf({0.75, 0.5, 0})), (GrCmykValue{0, 0x4000, 0xC000, 0x4000}));
}

TEST_F(ColorSpaces, KnowTheirFirstColorAndWhetherTheyMark) {
    EXPECT_EQ(spaceOf("/CMYK")->defaultColor(), colorOf({0, 0, 0, 1}));
    EXPECT_EQ(spaceOf("[/Lab << /Range [10 100 -50 50] >>]")->defaultColor(), colorOf({0, 10, 0}));
    EXPECT_EQ(spaceOf("[/ICCBased 3 0 R]")->defaultColor(), colorOf({0.5, -1, 0}));
    EXPECT_EQ(spaceOf("[/DeviceN [/A /B] /RGB 9 0 R]")->defaultColor(), colorOf({1, 1}));
    EXPECT_TRUE(spaceOf("[/Separation /None " + toRed + "]")->marksNothing());
    EXPECT_TRUE(spaceOf("[/DeviceN [/None /None] /RGB 9 0 R]")->marksNothing());
    EXPECT_FALSE(spaceOf("[/DeviceN [/None /Cyan] /RGB 9 0 R]")->marksNothing());
    EXPECT_EQ(spaceOf("[/Pattern /DeviceRGB]")->baseSpace(), &GrColorSpace::deviceRGB());
    EXPECT_EQ(GrColorSpace::modeName(spaceOf("[/ICCBased 3 0 R]")->mode()), "ICCBased");
}

TEST_F(ColorSpaces, AreRefusedWhenMalformed) {
    for (const char* text :
         {"/I", "/Lab", "7", "[]", "[/CalRGB 1]", "[/ICCBased 5 0 R]", "[/ICCBased << /N 1 >>]", "[/I /RGB -1 <00>]",
          "[/I /RGB 0 7]", "[/I /RGB 0]", "[/Pattern /Plaid]", "[/Separation /Red /RGB null]",
          "[/Separation (Red) /RGB 9 0 R]", "[/DeviceN [/A 2] /RGB 9 0 R]", "[/Pattern 10 0 R]"}) {
        EXPECT_FALSE(spaceOf(text)) << text;
    }
}

TEST(ColorCache, MakesEachOnceAndKeepsIt) {
    ColorCache cache;
    const PdfObject object = parsed("[/Separation /Red " + toRed + "]");
    EXPECT_EQ(cache.space(object), cache.space(object));
    EXPECT_EQ(cache.function(object.arrayElement(3))->outputCount(), 3);
    EXPECT_EQ(cache.space(parsed("/Pattern"))->mode(), GrColorSpaceMode::Pattern);
    EXPECT_EQ(cache.function(parsed("/Identity"))->functionType(), FunctionType::identity);
}

TEST_F(ColorSpaces, SurviveDamage) {
    const std::vector<std::string> seeds{
        "[/Indexed [/Lab << /WhitePoint [0.9 1 1.1] /Range [-128 127 0 9] >>] 3 8 0 R]",
        "[/Pattern [/Separation /Red " + toRed + "]]", "[/Separation /Red " + toRed + "]",
        "[/DeviceN [/A /B] [/ICCBased 4 0 R] 9 0 R]"};
    fuzz(seeds, 10'000, [&](std::string_view text) {
        const auto space = spaceOf(text);
        if (!space) return;
        ASSERT_EQ(space->defaultDecodeRanges(255).size(), space->componentCount());
        for (const GrColor& color : {space->defaultColor(), colorOf({1e9, -1e9, 1e9, -1e9}), colorOf({-1e9, 1e9})}) {
            const GrRgbValue rgb = space->toRGB(color);
            for (const GrColorComponent value : {rgb.r, rgb.g, rgb.b, space->toGray(color), space->toCMYK(color).k}) {
                ASSERT_EQ(value, clampComponent(value));
            }
        }
    });
}

}  // namespace
}  // namespace folioport::pdfreader
