/*
 * Checks how shadings and patterns are read from dictionaries and stream data, what geometry,
 * stops and colours come out, and that meshes can be painted without holes. The fixture reads
 * through a PatternCache, whose result is cast to the shading class a test needs; mesh data is
 * written byte by byte with the helpers of ShadingText.h. The last test bypasses the cache and
 * feeds damaged input to GrShading::create and MeshPixels.
 */
#include <gtest/gtest.h>

#include "components/pdfreader/patterns/PatternCache.h"
#include "components/pdfreader/patterns/meshes/GrGouraudTriangleShading.h"
#include "components/pdfreader/patterns/meshes/GrPatchMeshShading.h"
#include "components/pdfreader/patterns/meshes/MeshPixels.h"
#include "components/pdfreader/patterns/shadings/GrGradientShading.h"
#include "platform/object/Failure.h"
#include "tests/components/pdfreader/patterns/ShadingText.h"
#include "tests/fuzz/fuzz.h"

namespace folioport::pdfreader {
namespace {

class Shadings : public testing::Test {
protected:
    template <class Shading = GrShading>
    const Shading* read(const std::string& dictionary, std::string data = "") {
        // Null means that the shading was refused or that it is of another class than the one
        // asked for.
        return dynamic_cast<const Shading*>(cache.shading(streamObject(dictionary, std::move(data))));
    }
    static std::string axial(const std::string& entries) {
        // `entries` come before the defaults and override them, so a test can spoil a single value
        // of a shading that otherwise works.
        return "<< " + entries + " /ShadingType 2 /ColorSpace /DeviceRGB /Coords [0 0 9 0] /Function " + redToBlue +
               ">>";
    }
    static std::string vertices(std::initializer_list<std::string> flags) {
        std::string data;
        // With a flag of one byte a vertex has six bytes. Letters serve as coordinates and
        // colours, because these tests look only at how vertices are joined.
        for (const std::string& flag : flags) data += flag + "xyrgb";
        return data;
    }

    ColorCache colors;
    PatternCache cache{colors};
};

TEST_F(Shadings, ThatAreUnusableAreRefused) {
    const std::string gray = "<< /FunctionType 2 /Domain [0 1] /N 1 >>";
    std::string tooMany;
    for (int i = 0; i < 33; ++i) tooMany += gray;
    // A function must have one output for each of the three components, or there must be three
    // functions with one output each. One gray function, two gray ones with a three-valued third,
    // and a list of 33 all break that. Type 3 needs six coordinates where four are given, and a
    // sample has 1 to 32 bits.
    for (const std::string& text :
         {axial("/ShadingType 8"), axial("/ShadingType 2.5"), axial("/ColorSpace /Pattern"), axial("/ColorSpace 1"),
          axial("/Coords [0 0 1 (a)]"), axial("/ShadingType 3"), axial("/ShadingType 1"), axial("/Function 5"),
          axial("/Function " + gray), axial("/Function [" + tooMany + "]"),
          axial("/Function [" + gray + gray + redToBlue + "]"), meshDictionary(4, "/BitsPerCoordinate 33"),
          meshDictionary(6, "/BitsPerComponent 0"), meshDictionary(7, "/Decode [0 1 0 1]")}) {
        EXPECT_FALSE(read(text)) << text;
    }
    // A whole number written as a real is a valid type. The mesh below it is refused because a
    // bare dictionary has no stream to take vertices from.
    EXPECT_TRUE(read(axial("/ShadingType 2.0 /Function [" + gray + gray + gray + "]")));
    EXPECT_FALSE(cache.shading(parsed(meshDictionary(4))));
}

TEST_F(Shadings, KeepOnlyTheStopsOfAGradientThatBend) {
    // The reversed domain and the /Extend of three entries are both dropped for their defaults, so
    // the gradient still runs from red to blue and doesn't extend. An opacity of 0.5 becomes an
    // alpha of 128.
    const auto straight = read<GrGradientShading>(axial("/Domain [1 0] /Extend [true true true]"))->gradient({}, 0.5);
    ASSERT_EQ(straight->stops.size(), 2u);
    EXPECT_EQ(straight->stops[0].color, 0xFF0000);
    EXPECT_EQ(straight->stops[1].color, 0x0000FF);
    EXPECT_EQ(straight->stops[1].alpha, 128);
    EXPECT_FALSE(straight->extendStart);

    const auto bent = read<GrGradientShading>(axial("/Function " + redGreenBlue))->gradient({}, 1);
    // The colour bends once, at 0.5, where it is pure green. That stop has to survive, and few
    // others may be kept.
    EXPECT_LE(bent->stops.size(), 4u);
    EXPECT_NEAR(bent->stops[1].position, 0.5, 0.01);
    EXPECT_GE(bent->stops[1].color >> 8 & 0xFF, 254);
}

TEST_F(Shadings, HaveABackgroundOnlyOfTheirSpace) {
    EXPECT_EQ(read(axial("/Background [0 1 0]"))->background(), 0x00FF00);
    EXPECT_FALSE(read(axial("/Background [1]"))->background());
}

TEST_F(Shadings, JoinVerticesToTriangles) {
    using Triangles = std::vector<GrGouraudTriangleShading::Triangle>;
    const auto trianglesOf = [&](const std::string& dictionary, const std::string& data) {
        const auto found = read<GrGouraudTriangleShading>(dictionary, data)->triangles();
        return Triangles(found.begin(), found.end());
    };
    // A flag of 0 has to be built this way, since the literal "\0" would give an empty string.
    const std::string alone(1, '\0');
    const std::string strip = vertices({alone, alone, alone, "\1", "\2", alone, "\1", alone});
    // Flag 1 goes on from the last two vertices of a triangle, flag 2 from its first and last:
    // after 1, 2, 3 the next one is 1, 3, 4. Vertex 5 starts anew, and the flag 1 of vertex 6 is
    // ignored because that triangle isn't complete yet. With 17 bytes the third vertex lacks one,
    // so there is no triangle.
    EXPECT_EQ(trianglesOf(meshDictionary(4), strip), (Triangles{{0, 1, 2}, {1, 2, 3}, {1, 3, 4}, {5, 6, 7}}));
    EXPECT_EQ(trianglesOf(meshDictionary(4), strip.substr(0, 17)), Triangles());

    const std::string seven = vertices({"", "", "", "", "", "", ""});
    // Two full rows of three make two cells of two triangles each; the seventh vertex begins a row
    // that never fills and is left out.
    EXPECT_EQ(trianglesOf(meshDictionary(5, "/VerticesPerRow 3"), seven),
              (Triangles{{0, 1, 3}, {1, 3, 4}, {1, 2, 4}, {2, 4, 5}}));
    EXPECT_EQ(trianglesOf(meshDictionary(5, "/VerticesPerRow 0"), seven), Triangles());
}

TEST_F(Shadings, ReadNumbersOfAnyWidthAndEachVertexFromANewByte) {
    const std::string dictionary = meshDictionary(
        5, "/VerticesPerRow 2 /BitsPerCoordinate 32 /BitsPerComponent 4 /ColorSpace /DeviceGray /Decode [0 7 0 9 0 1]");
    // A vertex takes 32 + 32 + 4 = 68 bits and is padded to 9 bytes. The second one therefore
    // starts at byte 9, its gray is the B of B6, and 11/15 of 255 is 187, or BB. All bits set in a
    // coordinate give the upper ends of /Decode, 7 and 9.
    const auto* mesh = read(dictionary, std::string(9, '\0') + std::string(8, '\xFF') + "\xB6");
    EXPECT_EQ(dynamic_cast<const GrMeshShading*>(mesh)->bounds(), (graphics::Box{0, 0, 7, 9}));
    EXPECT_EQ(mesh->typicalColor(), 0xBBBBBB);
}

TEST_F(Shadings, ContinueAPatchAtTheSideThatItsFlagNames) {
    const auto secondStartsAt = [&](char flag) {
        // The flag in front of nextPatch is replaced by the one under test. The first patch has
        // its corners at 0,0, 0,90, 90,90 and 90,0 with colours 0 to 3, and flag 1 takes over the
        // side from the second corner to the third.
        const std::string data = patchBorder + patchColors + flag + nextPatch.substr(1);
        const GrPatch& patch = read<GrPatchMeshShading>(meshDictionary(6), data)->patches()[1];
        return std::array{std::lround(patch.points[0].x), std::lround(patch.points[0].y), long{patch.colors[0]},
                          std::lround(patch.points[3].x), std::lround(patch.points[3].y), long{patch.colors[1]}};
    };
    EXPECT_EQ(secondStartsAt(1), (std::array<long, 6>{0, 90, 1, 90, 90, 2}));
    EXPECT_EQ(secondStartsAt(2), (std::array<long, 6>{90, 90, 2, 90, 0, 3}));
    EXPECT_EQ(secondStartsAt(3), (std::array<long, 6>{90, 0, 3, 0, 0, 0}));
    // A continued patch with none before it ends the reading, even though a complete patch
    // follows.
    EXPECT_TRUE(read<GrPatchMeshShading>(meshDictionary(6), nextPatch + patchBorder + patchColors)->patches().empty());
}

TEST_F(Shadings, LeaveNoGapBetweenPatchesOfAnySize) {
    const auto* mesh = read<GrMeshShading>(meshDictionary(6), patchBorder + patchColors + nextPatch);
    for (const double scale : {0.1, 1.0, 1.7, 9.0}) {
        // The size is rounded down so that the box never reaches past the mesh; every pixel in it
        // must then be covered, also along the bulging side where the patches meet.
        const graphics::PixelBox box{0, 0, static_cast<int>(120 * scale), static_cast<int>(90 * scale)};
        const MeshPixels pixels(*mesh, graphics::Matrix::scaling(scale, scale), box, {});
        std::vector<graphics::Rgba> row(box.width());
        for (int y = 0; y < box.bottom; ++y) {
            pixels.colorsAt(0, y, row);
            ASSERT_EQ(std::ranges::count(row, 0, &graphics::Rgba::alpha), 0) << "scale " << scale << ", row " << y;
        }
    }
}

TEST_F(Shadings, EndAtAStopAndAreNotKeptInPart) {
    std::stop_source stop;
    stop.request_stop();
    const PdfObject object = streamObject(meshDictionary(6), patchBorder + patchColors);
    EXPECT_THROW(cache.shading(object, stop.get_token()), Cancelled);
    // The same object is read again after the stopped attempt. Had that left an unfinished shading
    // in the cache, the one patch would be missing here.
    const auto& mesh = dynamic_cast<const GrPatchMeshShading&>(*cache.shading(object));
    EXPECT_EQ(mesh.patches().size(), 1u);
    EXPECT_THROW(MeshPixels(mesh, {}, {0, 0, 9, 9}, stop.get_token()), Cancelled);
}

TEST_F(Shadings, PatternsTakeDefaultsForWhatIsMalformed) {
    const GrPattern* pattern = cache.pattern(streamObject("<< /PatternType 1 /BBox [0 0 (a) 10] /YStep 0 >>", ""));
    // The malformed corner becomes 1. A missing /XStep and one of 0 for /YStep give the box's
    // width and height, and a negative step loses its sign.
    EXPECT_EQ(pattern->tiling()->bbox, (graphics::Box{0, 0, 1, 10}));
    EXPECT_EQ(pattern->tiling()->xStep, 1);
    EXPECT_EQ(pattern->tiling()->yStep, 10);
    EXPECT_EQ(cache.pattern(streamObject("<< /PatternType 1 /XStep -4 >>", ""))->tiling()->xStep, 4);
    for (const char* text : {"<< /PatternType 1 >>", "<< /PatternType 2 /Shading 1 >>", "<< /PatternType 3 >>", "7"}) {
        EXPECT_FALSE(cache.pattern(parsed(text))) << text;
    }
}

/// An input is a dictionary, a line break and the data of its stream.
TEST(ShadingFuzz, ReadsAndPaintsDamagedShadings) {
    // Three vertices with flag 0, then x, y and a colour. The lattice seed reuses the bytes
    // without flags and with one function value for each vertex, so there they make six vertices.
    const std::string triangle = meshData({0, 0, 0, 255, 0, 0, 0, 90, 0, 0, 255, 0, 0, 40, 90, 0, 0, 255});
    const std::vector<std::string> seeds{
        meshDictionary(1, "/Domain [0 1 0 1] /Matrix [50 9 3 50 0 0] /Function /Identity") + "\n",
        meshDictionary(3, "/Coords [1 2 3 4 5 6] /BBox [0 0 9 9] /Background [0 0 1] /Function " + redGreenBlue) + "\n",
        meshDictionary(4, "/ColorSpace [/Lab << /WhitePoint [1 1 1] >>]") + "\n" + triangle + "\1xyrgb\2ABrgb",
        meshDictionary(5, "/VerticesPerRow 2 /Function " + redGreenBlue) + "\n" + triangle,
        meshDictionary(6) + "\n" + patchBorder + patchColors + nextPatch,
        meshDictionary(7, "/Function " + redToBlue) + "\n" + patchBorder + "ABCDEFGH" + patchColors + nextPatch};
    fuzz(seeds, 1500, [](std::string_view input) {
        // Without a line break the whole input is the dictionary and the data is empty. The second
        // std::min keeps substr from starting past the end, where it would throw.
        const std::size_t end = std::min(input.find('\n'), input.size());
        const std::string data(input.substr(std::min(end + 1, input.size())));
        ColorCache colors;
        const auto shading = GrShading::create(streamObject(input.substr(0, end), data), colors);
        if (!shading) return;
        shading->typicalColor();
        if (const auto* mesh = dynamic_cast<const GrMeshShading*>(shading.get())) {
            MeshPixels(*mesh, graphics::Matrix::scaling(0.3, 0.3), {2, 2, 30, 30}, {});
        }
    });
}

}  // namespace
}  // namespace folioport::pdfreader
