#include "platform/files/BufferedFileWriter.h"
#include "platform/files/TemporaryFolder.h"
#include "platform/files/files.h"
#include "tests/components/painter/Paper.h"
#include "tests/graphics/raster/Sheet.h"
#include "tests/outputOf.h"
#include "tools/bench/samples/TwinPage.h"

namespace folioport::pages {
namespace {

using namespace graphics;
using tools::TwinPage;

constexpr int cellSize = 25, columns = 6, rows = 5;  // each cell shows one thing, in millimetres
constexpr int pixelsOfMillimetre = 5, cellPixels = cellSize * pixelsOfMillimetre;

constexpr int usualTolerance = 15;

struct Cell {
    std::function<void(TwinPage&)> draw;
    int tolerance = usualTolerance;
};

std::vector<Cell> sheetCells() {
    constexpr int ofGlyphs = 25, ofCircles = 55;  // mutool makes coarse polygons of a gradient's circles
    constexpr int ofTurnedPictures = 45;          // ours cover every pixel that they touch, so that tiles leave no seam
    std::vector<Cell> cells;
    const auto stroked = [&](const Path& path, const CPen& pen) {
        cells.emplace_back([=](TwinPage& page) { page.stroke(path, pen); });
    };
    const Path zigzag = polyline({{4, 20}, {9, 8}, {14, 20}, {21, 18}});
    const Path star = polyline({{12, 2}, {19, 23}, {1, 10}, {24, 10}, {5, 23}}, true);
    Path arc, oval, loop;
    arc.arcTo({3, 5, 19, 14}, 30, 250);
    oval.arcTo({2, 4, 21, 17}, 0, 360);
    loop.moveTo({3, 20});
    loop.curveTo({40, -5}, {-15, -5}, {22, 20});
    for (const std::uint8_t style : {0, 1, 2}) {
        stroked(zigzag, {.size = 3, .startCap = style, .join = style});
        stroked(arc, {.color = 0xA04000,
                      .size = 2,
                      .dashStyle = IKwRenderer::customDashes,
                      .startCap = style,
                      .dashPattern = {9, 8, 2},
                      .dashOffset = 5});
    }
    stroked(zigzag, {.size = 3, .miterLimit = 2});
    stroked(star, {.color = 0x008000, .size = 1});
    stroked(loop, {.size = 2.5});
    stroked(loop, {.size = 0});
    stroked(oval, {.size = 0.6, .dashStyle = IKwRenderer::dashDotDot});
    stroked(
        zigzag,
        {.size = 2, .dashStyle = IKwRenderer::customDashes, .startCap = IKwRenderer::roundCap, .dashPattern = {0, 8}});
    for (const FillRule rule : {FillRule::nonZero, FillRule::evenOdd}) {
        cells.emplace_back([=](TwinPage& page) { page.fill(star, 0x2020C0, rule); });
    }
    for (const bool radial : {false, true}) {
        for (const bool extended : {false, true}) {
            const Gradient gradient{
                radial, extended, extended, 9, 10, 2, 15, 13, 7, {1, 0, 0, 1, 0, 0}, {{0, 0x00C0FF}, {1, 0x800000}}};
            cells.emplace_back([=](TwinPage& page) { page.fill(oval, gradient); }, radial ? ofCircles : usualTolerance);
        }
    }
    for (const int size : {3, 60, 200}) {
        Picture picture{Picture::rgb, size, size};
        for (int i = 0; i < size * size; ++i) {
            picture.bytes +=
                {char(i % size * 255 / size), char(i < size * size / 3 ? 200 : 0), char(i / size * 255 / size)};
        }
        for (const double degrees : {0, 90, 200}) {
            cells.emplace_back(
                [=](TwinPage& page) {
                    page.transform(Matrix::rotation(degrees * radiansPerDegree).about({12, 12}));
                    page.picture(picture, {4, 5, 16, 14});
                },
                degrees == 200 ? ofTurnedPictures : usualTolerance);
        }
    }
    cells.emplace_back([=](TwinPage& page) {
        page.clip(star);
        page.transform({1, 0.2, 0.6, 0.5, -6, 4});
        page.stroke(oval, {.size = 5});
    });
    cells.emplace_back(
        [](TwinPage& page) {
            page.text("Page 1", 20, {2, 10}), page.text("of small, sharp text", 8, {2, 18});
        },
        ofGlyphs);
    cells.emplace_back(
        [](TwinPage& page) {
            page.transform(Matrix::rotation(0.6)), page.text("Turned", 20, {6, 2});
        },
        ofGlyphs);
    return cells;
}

TEST(Painter, PaintsASheetOfEverythingAsMutoolDoes) {
    const Paper paper(columns * cellPixels, rows * cellPixels);
    TwinPage page(*paper, columns * cellSize, rows * cellSize);
    const std::vector<Cell> cells = sheetCells();
    ASSERT_EQ(cells.size(), columns * rows);
    for (int cell = 0; cell < columns * rows; ++cell) {
        page.save();
        page.transform(Matrix::translation(cell % columns * cellSize, cell / columns * cellSize));
        cells[cell].draw(page);
        page.restore();
    }

    const TemporaryFolder folder{std::filesystem::path()};
    writeFile(folder.path() / "a.pdf", TwinPage::pdfOf({&page, 1}));
    outputOf("cd '" + folder.path().string() + "' && mutool draw -r 127 -o a.ppm a.pdf");
    const std::string judged = readFile(folder.path() / "a.ppm"), header = "P6\n750 625\n255\n";
    ASSERT_TRUE(judged.starts_with(header));

    // Painters place edges a little differently, so squares of a millimetre are compared.
    std::vector<int> worst(cells.size());
    for (int top = 0; top < rows * cellPixels; top += pixelsOfMillimetre) {
        for (int left = 0; left < columns * cellPixels; left += pixelsOfMillimetre) {
            std::array<int, 3> sums{};
            for (int i = 0; i < pixelsOfMillimetre * pixelsOfMillimetre; ++i) {
                const int x = left + i % pixelsOfMillimetre, y = top + i / pixelsOfMillimetre;
                const char* theirs = &judged[header.size() + 3 * (y * columns * cellPixels + x)];
                const Rgba ours = paper.at(x, y);
                for (int channel = 0; const int value : {ours.red, ours.green, ours.blue}) {
                    sums[channel++] += value - static_cast<std::uint8_t>(*theirs++);
                }
            }
            int& ofCell = worst[top / cellPixels * columns + left / cellPixels];
            for (const int sum : sums)
                ofCell = std::max(ofCell, std::abs(sum) / (pixelsOfMillimetre * pixelsOfMillimetre));
        }
    }
    for (int cell = 0; cell < columns * rows; ++cell) EXPECT_LE(worst[cell], cells[cell].tolerance) << "cell " << cell;
}

}  // namespace
}  // namespace folioport::pages
