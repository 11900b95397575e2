#include <future>

#include <gtest/gtest.h>

#include "graphics/fonts/faces/Face.h"
#include "graphics/fonts/glyphOutline.h"
#include "graphics/raster/glyphs/GlyphCache.h"
#include "tests/graphics/glyphs/ink.h"

namespace folioport::graphics {
namespace {

class GlyphCacheTest : public testing::Test {
protected:
    std::optional<PlacedGlyph> place(char32_t character, const GlyphLook& look) {
        return cache.place(*arial, Face::of(*arial).glyphOf(character), look);
    }
    Ink inkOfBar(const GlyphLook& look) {
        const PlacedGlyph glyph = place('I', look).value();
        const Ink ink = inkOf(glyph.image);
        return {ink.area, ink.centre + Point{double(glyph.x), double(glyph.y)}};
    }

    std::shared_ptr<const FontFile> arial = findFont("Arial", false, false).file;
    Box bar = glyphOutline(arial, Face::of(*arial).glyphOf('I')).bounds();
    GlyphCache cache;
};

TEST_F(GlyphCacheTest, PaintsTheExactSize) {
    for (const double size : {10.0, 10.5, 10.9, 200.0}) {
        const double area = bar.width * bar.height * size * size;
        EXPECT_NEAR(inkOfBar({Matrix::scaling(size, size)}).area, area, area * 0.02) << size;
    }
}

TEST_F(GlyphCacheTest, PutsTheInkWhereTheMatrixSays) {
    const Matrix upright = Matrix::scaling(30, 30);
    for (const Matrix& matrix :
         {upright.then(Matrix::translation(10.3, 20)), upright.then(Matrix::translation(-10.3, -20)),
          upright.then(Matrix::rotation(2)).then(Matrix::translation(5.5, 7.7)), Matrix{-30, 0, 8, 30, 0.9, 3}}) {
        const Point expected = matrix(bar.centre()), found = inkOfBar({matrix}).centre;
        EXPECT_NEAR(found.x, expected.x, 0.15);
        EXPECT_NEAR(found.y, expected.y, 0.15);
    }
    EXPECT_EQ(place('I', {upright.then(Matrix::translation(0, 20.6))})->y, 21);
}

TEST_F(GlyphCacheTest, EmboldensToAllSides) {
    const Ink plain = inkOfBar({Matrix::scaling(60, 60)}), bold = inkOfBar({Matrix::scaling(60, 60), true});
    EXPECT_NEAR(bold.area, (bar.width * 60 + 2) * (bar.height * 60 + 2), 2);
    EXPECT_NEAR(bold.centre.x, plain.centre.x, 0.05);
    EXPECT_NEAR(bold.centre.y, plain.centre.y, 0.05);
}

TEST_F(GlyphCacheTest, HasNoImageOfWhatIsTooLargeOrMissing) {
    for (const double size : {400.0, 1e7, 1e300, std::nan("")}) {
        EXPECT_FALSE(place('I', {Matrix::scaling(size, size)})) << size;
    }
    EXPECT_FALSE(place('I', {Matrix::translation(1e30, 0)}));
    EXPECT_FALSE(cache.place(*arial, 60000, {}));
    EXPECT_EQ(place(' ', {Matrix::scaling(10, 10)}).value().image.w, 0);
    EXPECT_EQ(inkOfBar({Matrix::scaling(0, 0)}).area, 0);
}

TEST_F(GlyphCacheTest, PaintsOnceAndStaysWithinItsBound) {
    const auto* pixels = place('W', {Matrix::scaling(20, 20)})->image.data;
    EXPECT_EQ(place('W', {Matrix{20, -0.0, 0, 20, 7, 9}})->image.data, pixels);

    for (double size = 200; size < 250; size += 0.125) {
        ASSERT_GT(place('W', {Matrix::scaling(size, size)})->image.w, 180);
        ASSERT_LE(cache.bytes(), GlyphCache::capacity);
    }
}

TEST_F(GlyphCacheTest, TellsFontsAtOneAddressApart) {
    const GlyphLook look{Matrix::scaling(20, 20)};
    const std::uint32_t id = Face::of(*arial).glyphOf('I');
    FontFile file = *arial;
    const double thin = inkOf(cache.place(file, id, look)->image).area;
    file = *findFont("Arial", true, false).file;
    EXPECT_GT(inkOf(cache.place(file, id, look)->image).area, thin * 1.3);
}

TEST_F(GlyphCacheTest, ThreadsShareAFace) {
    const auto paint = [this] {
        double area = 0;
        for (std::uint32_t id = 0; id < 200; ++id) {
            area += inkOf(GlyphCache::ofThread().place(*arial, id, {Matrix::scaling(12, 12)})->image).area;
        }
        return area;
    };
    std::vector<std::future<double>> areas;
    for (int thread = 0; thread < 8; ++thread) areas.push_back(std::async(std::launch::async, paint));
    const double expected = paint();
    for (auto& area : areas) EXPECT_EQ(area.get(), expected);
}

}  // namespace
}  // namespace folioport::graphics
