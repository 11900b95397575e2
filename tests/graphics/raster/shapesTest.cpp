/*
 * Draws small paths on a Sheet through the rasterizer and compares the ink with expected text
 * rows, with areas worked out by hand, or with a slow reference. That reference is worstError,
 * which samples each pixel and asks windingAround for fills or distanceTo for strokes, both
 * working straight from the corners of the path. Random paths and odd values come from generators
 * with fixed seeds, so a failing round comes back the same in the next run.
 */
#include <functional>
#include <random>

#include "tests/graphics/raster/Sheet.h"

namespace folioport::graphics {
namespace {

constexpr FillRule nonZero = FillRule::nonZero;

/// How far the ink of the worst pixel is from the share of its 32 × 32 samples that lie in a shape.
double worstError(const Sheet& sheet, const std::function<bool(Point)>& contains) {
    // Sample 33 of the 1024 lies in column 1 and row 1, at an offset of 1.5 / 32 both ways; the
    // half keeps samples off the borders of pixels.
    constexpr int samples = 32;
    double worst = 0;
    for (int y = 0; y < sheet.bitmap.height(); ++y) {
        for (int x = 0; x < sheet.bitmap.width(); ++x) {
            int inside = 0;
            for (int i = 0; i < samples * samples; ++i) {
                inside += contains({x + (i % samples + 0.5) / samples, y + (i / samples + 0.5) / samples});
            }
            worst = std::max(worst, std::abs(sheet.inkAt(x, y) - 255.0 * inside / (samples * samples)));
        }
    }
    return worst;
}

// Sums the edges that cross the level of the point to its left, +1 where y grows along the edge
// and -1 where it falls. The corners have to be one contour of straight lines; the remainder adds
// the edge from the last back to the first.
int windingAround(Point point, std::span<const Point> corners) {
    int winding = 0;
    for (std::size_t i = 0; i < corners.size(); ++i) {
        const Point a = corners[i], b = corners[(i + 1) % corners.size()];
        // A corner right at the level is taken once: with the point at y 2, the edge from 0 to 2
        // is skipped and the one from 2 to 4 counts. Level edges drop out too, which keeps the
        // divisor below from being zero.
        if ((a.y <= point.y) == (b.y <= point.y)) continue;
        if (a.x + (b.x - a.x) * (point.y - a.y) / (b.y - a.y) < point.x) winding += a.y < b.y ? 1 : -1;
    }
    return winding;
}

double distanceTo(Point point, Point a, Point b) {
    const Point way = b - a, from = point - a;
    // Beyond an end the clamped share measures from that end, which gives a segment round ends.
    // The two ends must differ, for their squared distance is the divisor.
    const double share = std::clamp((from.x * way.x + from.y * way.y) / (way.x * way.x + way.y * way.y), 0.0, 1.0);
    return std::hypot(from.x - way.x * share, from.y - way.y * share);
}

/// Lines that cross each other and the borders of a sheet of 10 × 10 pixels.
Path scribble(std::mt19937& random, int corners) {
    Path path;
    // From -3 to 12.99 in steps of 0.01. The braces make sure that x is drawn before y, which
    // plain function arguments wouldn't.
    for (int i = 0; i < corners; ++i) path.lineTo({random() % 1600 / 100.0 - 3, random() % 1600 / 100.0 - 3});
    return path;
}

TEST(SPath, NeedsAnOpenSubpath) {
    SPath path;
    double x = 0, y = 0;
    EXPECT_EQ(path.addLine(1, 1), RasterNoCurrentPoint);
    EXPECT_EQ(path.closeSubpath(), RasterNoCurrentPoint);
    path.startSubpath(0, 0);
    // A second start before any line moves the open subpath and leaves no lone point behind: after
    // the line to (7, 5) and the shift by (1, 2), only (6, 7) to (8, 7) is there.
    EXPECT_EQ(path.startSubpath(5, 5), RasterOk);
    EXPECT_TRUE(path.isLonePoint());
    path.addLine(7, 5);
    path.translate(1, 2);
    EXPECT_EQ(path.path(), polyline({{6, 7}, {8, 7}}));
    EXPECT_TRUE(path.lastPoint(x, y) && x == 8 && y == 7);
    path.closeSubpath();
    EXPECT_FALSE(path.lastPoint(x, y));
    EXPECT_EQ(path.addCubic(1, 1, 2, 2, 3, 3), RasterNoCurrentPoint);
}

TEST(Fill, GivesEachPixelItsCoveredShare) {
    for (const Path& path : {Path::rectangle({10.25, 0.5, 20.5, 2.5}),  // the second is one for the scanner
                             polyline({{10.25, 0.5}, {15, 0.5}, {30.75, 0.5}, {30.75, 3}, {10.25, 3}})}) {
        Sheet sheet(33, 4);
        sheet->drawFill(path, nonZero);
        EXPECT_EQ(sheet.row(1), "..........+###################+..");
        // Pixel 10 is covered from 10.25 on, by 0.75, so black on white leaves 255 × 0.25 = 64. In
        // row 0 only half the height is covered too: 0.375 leaves 159.
        EXPECT_EQ(sheet.at(10, 1).red, 64);
        EXPECT_EQ(sheet.at(30, 2).red, 64);
        EXPECT_NEAR(sheet.at(15, 0).red, 128, 1);
        EXPECT_NEAR(sheet.at(10, 0).red, 159, 1);
        EXPECT_EQ(sheet->dirtyRect(), (PixelBox{10, 0, 31, 3}));
    }
}

TEST(Fill, IsExactWhereAPathCrossesItself) {
    std::mt19937 random(1);
    for (int round = 0; round < 12; ++round) {
        const Path path = scribble(random, 3 + round);
        const bool evenOdd = round % 2;
        Sheet sheet(10, 10);
        sheet->drawFill(path, evenOdd ? FillRule::evenOdd : nonZero);
        const auto contains = [&](Point point) {
            // Even-odd looks at the lowest bit alone, so a winding of 2 is outside and -1 inside;
            // nonzero keeps all bits.
            return (windingAround(point, path.points()) & (evenOdd ? 1 : ~0)) != 0;
        };
        EXPECT_LE(worstError(sheet, contains), 5) << round;
    }
}

TEST(Fill, FollowsCurves) {
    Path circle;
    circle.arcTo({1.3, 1.6, 60, 60}, 0, 360);
    Sheet sheet(63, 63);
    sheet->drawFill(circle, nonZero);
    EXPECT_NEAR(sheet.ink(), std::numbers::pi * 900, 8);
}

TEST(Fill, WithoutAntialiasingSetsEveryTouchedPixel) {
    Sheet sheet(8, 6);
    sheet->setVectorAntialias(false);
    Path path = Path::rectangle({-5, -5, 11, 9});
    path.append(Path::rectangle({1.5, 0.5, 3, 2.6}));
    sheet->drawFill(path, FillRule::evenOdd);
    // The outer sides at x 6 and y 4 lie right on pixel borders and still set column 6 and row 4.
    // The hole goes from 1.5 to 4.5 and from 0.5 to 3.1, but only the pixels wholly inside it stay
    // white: columns 2 and 3 in rows 1 and 2.
    EXPECT_EQ(sheet.rows(), "#######.|##..###.|##..###.|#######.|#######.|........|");
}

TEST(Fill, XorUndoesItself) {
    Sheet sheet(8, 8);
    const Path triangle = polyline({{0.5, 0.5}, {7.5, 1.2}, {2.3, 7}});
    sheet->setFillPaint(solid({15, 255, 0}));
    sheet->drawXorFill(triangle, nonZero);
    // Each channel is the white 255 xor the paint: 255 ^ 15 = 240, 255 ^ 255 = 0, 255 ^ 0 = 255.
    EXPECT_EQ(sheet.at(3, 3), (Rgba{240, 0, 255}));
    sheet->drawXorFill(triangle, nonZero);
    EXPECT_EQ(sheet.ink(), 0);
}

TEST(Shapes, SurviveAnyCoordinate) {
    Sheet sheet(6, 3);
    for (const double odd : {std::nan(""), HUGE_VAL, 1e300}) {
        const Path path = polyline({{0, 0}, {odd, 1}, {0, 3}});
        EXPECT_EQ(sheet->drawFill(path, nonZero), RasterBadPath);
        EXPECT_EQ(sheet->drawStroke(path), RasterBadPath);
    }
    EXPECT_EQ(sheet->drawFill({}, nonZero), RasterEmptyPath);
    sheet->drawFill(Path::rectangle({50, 0, 5, 5}), nonZero);
    EXPECT_EQ(sheet->lastClipResult(), ClipOutside);
    // Unlike 1e300 above, 1e30 is still drawn. The far corner at (1e30, 1e30) makes a diagonal
    // through (4, 2), which halves pixel 4 of the last row.
    sheet->drawFill(polyline({{-1e30, 0}, {2, 0}, {2, 1}, {-1e30, 1}}), nonZero);
    sheet->drawFill(polyline({{4, 1}, {1e30, 1}, {1e30, 1e30}, {4, 2}, {4, 1.5}}), nonZero);
    EXPECT_EQ(sheet.rows(), "##....|....##|....+#|");

    std::mt19937 random(2);
    const auto any = [&] { return std::array{0.0, 1e-30, 2.5, -7.0, 1e9, -1e30, 1e90, 1e200}[random() % 8]; };
    for (int round = 0; round < 500; ++round) {
        Path path = polyline({{any(), any()}, {any(), any()}});
        path.curveTo({any(), any()}, {any(), any()}, {any(), any()});
        const Matrix matrix = round % 2 ? Matrix() : Matrix{any(), any(), any(), any(), any(), any()};
        // No result is checked here; it is enough that every call returns. Without the saved state
        // the clips would add up from round to round, and soon nothing would reach the scanner.
        sheet->pushState();
        sheet->setVectorAntialias(round % 3);
        sheet->setTransform(matrix);
        sheet->setStrokeWidth(any());
        sheet->setStrokeSnap(round % 5);
        sheet->setCapStyle(CapRound);
        sheet->setDashPattern(std::array{any(), std::abs(any()) + 1}, any());
        sheet->drawStroke(path);
        sheet->drawColorImage({Picture::gray, 2, 2, "abcd"}, matrix);
        sheet->intersectClipPath(path, nonZero);
        sheet->drawFill(path, nonZero);
        sheet->popState();
    }
}

TEST(Stroke, CoversAllWithinHalfItsWidthOnce) {
    std::mt19937 random(3);
    for (int round = 0; round < 10; ++round) {
        const Path path = scribble(random, 2 + round / 2);
        const Matrix matrix = round % 2 ? Matrix{1, 0.4, 0.6, -0.8, 0, 6} : Matrix();
        // The determinant is -0.8 - 0.24 = -1.04, so there is an inverse. Points go back through
        // it because the width is measured before the transformation.
        const Matrix back = *matrix.inverse();
        const double width = 0.5 + round % 5;
        Sheet sheet(10, 10);
        sheet->setTransform(matrix);
        sheet->setStrokeWidth(width);
        // Only with round caps and joins is a stroke just the points within half its width of a
        // segment, as contains has it.
        sheet->setCapStyle(CapRound);
        sheet->setJoinStyle(JoinRound);
        sheet->drawStroke(path);
        const auto contains = [&](Point point) {
            const auto corners = path.points();
            for (std::size_t i = 1; i < corners.size(); ++i) {
                if (distanceTo(back(point), corners[i - 1], corners[i]) < width / 2) return true;
            }
            return false;
        };
        EXPECT_LE(worstError(sheet, contains), 18) << round;  // arcs are chords
    }
}

TEST(Stroke, HasTheAreaOfItsCapsAndJoins) {
    const Path line = polyline({{10, 20}, {30, 20}}), corner = polyline({{10, 10}, {30, 10}, {30, 30}});
    const Path repeated = polyline({{10, 10}, {30, 10}, {30, 10}, {30, 30}}), dot = polyline({{20, 20}, {20, 20}});
    const Path square = Path::rectangle({10, 10, 20, 20}), back = polyline({{10, 20}, {30, 20}, {15, 20}});
    Path ring;
    ring.arcTo({18, 18, 4, 4}, 0, 360);
    const double disc = std::numbers::pi * 25;
    // Areas for a width of 10. The two arms of the corner cover 375 together, and the square of 25
    // missing outside is filled whole by a miter, by half with a bevel and by a quarter disc when
    // round. A right angle needs a miter limit of 1.414, so 1.5 keeps the miter and 1.4 cuts it.
    // The closed square takes no caps: 900 - 100 - 4 × 12.5 = 750. The ring has radius 2, less
    // than half the width, so it fills up to a disc of radius 7.
    const struct {
        Path path;
        SLineCap cap;
        SLineJoin join;
        double miterLimit, area;
    } cases[] = {
        {line, CapButt, JoinMiter, 10, 200},
        {line, CapProjecting, JoinMiter, 10, 300},
        {line, CapRound, JoinMiter, 10, 200 + disc},
        {corner, CapButt, JoinMiter, 1.5, 400},
        {corner, CapButt, JoinMiter, 1.4, 387.5},
        {corner, CapButt, JoinBevel, 10, 387.5},
        {corner, CapButt, JoinRound, 10, 375 + disc / 4},
        {repeated, CapButt, JoinMiter, 10, 400},
        {back, CapButt, JoinMiter, 1000, 200},
        {square, CapProjecting, JoinBevel, 10, 750},
        {ring, CapButt, JoinBevel, 10, std::numbers::pi * 49},
        {dot, CapButt, JoinMiter, 10, 0},
        {dot, CapRound, JoinMiter, 10, disc},
        {dot, CapProjecting, JoinMiter, 10, 100},
        {polyline({{20, 20}}), CapRound, JoinMiter, 10, 0},
    };
    for (const auto& [path, cap, join, miterLimit, area] : cases) {
        Sheet stroked(40, 40), filled(40, 40);
        stroked->setStrokeWidth(10);
        stroked->setCapStyle(cap);
        stroked->setJoinStyle(join);
        stroked->setMiterCutoff(miterLimit);
        stroked->drawStroke(path);
        filled->drawFill(stroked->outlineStroke(path), nonZero);
        EXPECT_NEAR(stroked.ink(), area, 2) << &path - &cases[0].path;
        EXPECT_EQ(filled.rows(), stroked.rows());
    }
}

TEST(Stroke, HasItsOwnPaintAndOpacity) {
    SBitmap bitmap(3, 3, 1, ModeRGB8, true);
    SRasterizer rasterizer(bitmap, true);
    rasterizer.erase({0, 0, 0, 0});
    rasterizer.setFillPaint(solid(red));
    rasterizer.setStrokePaint(solid(blue));
    rasterizer.setStrokeOpacity(0.5);
    rasterizer.setStrokeWidth(1);
    rasterizer.drawStroke(polyline({{0, 1.5}, {3, 1.5}}));
    Rgba color;
    bitmap.getPixel(1, 1, color);
    // On a clear bitmap color and opacity show apart: half opacity gives alpha 128, while blue
    // stays at 255.
    EXPECT_TRUE(isNear(color, {0, 0, 255, 128}, 1));
    EXPECT_EQ(bitmap.getAlpha(1, 0), 0);
}

TEST(Stroke, Dashes) {
    const struct {
        std::vector<double> lengths;
        // The phase is how far into the pattern the line starts: 3 skips the first dash, -1 starts
        // with the last unit of a gap, 5 is a whole period of {3, 2}. A single length serves for
        // dashes and gaps alike, and lengths that sum to zero give a solid line.
        double phase, from, to;
        SLineCap cap;
        const char* row;
    } cases[] = {
        {{3}, 3, 0, 12, CapButt, "...###...###"},      {{3, 2}, -1, 0, 12, CapButt, ".###..###..#"},
        {{3, 2}, 5, 0, 12, CapButt, "###..###..##"},   {{3, 2}, 0, -1e9 + 1, 1e9, CapButt, ".###..###..#"},
        {{0, 0}, 0, 0, 12, CapButt, "############"},   {{0, 4}, 0, 0.5, 12, CapProjecting, "#...#...#..."},
        {{0.001}, 0, 0, 1e6, CapButt, "++++++++++++"}, {{0.00001}, 0, 0, 1e6, CapButt, "############"},
    };
    for (const auto& [lengths, phase, from, to, cap, row] : cases) {
        Sheet sheet(12, 1);
        sheet->setStrokeWidth(1);
        sheet->setCapStyle(cap);
        sheet->setDashPattern(lengths, phase);
        sheet->drawStroke(polyline({{from, 0.5}, {to, 0.5}}));
        EXPECT_EQ(sheet.row(0), row);
    }
}

TEST(Stroke, OfAWidePenWithVeryManyDashesIsSolid) {
    Sheet sheet(12, 100);
    sheet->setStrokeWidth(100);
    sheet->setDashPattern(std::array{0.0002}, 0);
    // 12 / 0.0002 makes 60,000 dashes and gaps; the line comes out solid instead of half gray.
    sheet->drawStroke(polyline({{0, 50}, {12, 50}}));
    EXPECT_EQ(sheet.row(0), "############");
}

TEST(Stroke, EndsAtAStopRequest) {
    Sheet sheet(12, 12);
    std::stop_source stop;
    sheet->setStopToken(stop.get_token());
    sheet->setStrokeWidth(2);
    stop.request_stop();
    sheet->drawStroke(polyline({{0, 0}, {12, 12}}));
    EXPECT_EQ(sheet.ink(), 0);
}

TEST(Stroke, WithoutWidthIsAHairlineOrHasTheMinimum) {
    const auto drawn = [](const Path& path) {
        Sheet sheet(6, 3);
        sheet->drawStroke(path);
        return sheet.rows();
    };
    EXPECT_EQ(drawn(polyline({{0.5, 1.5}, {4.5, 1.5}})), "......|#####.|......|");
    EXPECT_EQ(drawn(polyline({{0, 0}, {1e12, 1e12}})), "#.....|.#....|..#...|");
    EXPECT_EQ(drawn(polyline({{0, 2.99}, {5.99, 0}})), "....##|..##..|##....|");

    Sheet sheet(10, 10);
    sheet->setMinimumStrokeWidth(0.2);
    sheet->setTransform(Matrix::scaling(1, 0.01));
    sheet->setStrokeWidth(2);
    sheet->drawStroke(polyline({{0, 550}, {10, 550}}));
    // The scaling leaves 2 × 0.01 = 0.02 pixels of width, which the minimum raises to 0.2, and 255
    // × 0.2 = 51. The line lies in the middle of row 5.
    EXPECT_NEAR(sheet.inkAt(4, 5), 51, 2);
}

TEST(Stroke, SnapsUprightSidesBetweenPixels) {
    for (const bool antialias : {true, false}) {
        Sheet sheet(7, 6);
        sheet->setVectorAntialias(antialias);
        sheet->setStrokeSnap(true);
        sheet->setStrokeWidth(0.7);
        sheet->drawStroke(Path::rectangle({1.2, 1.1, 4.6, 3.8}));
        EXPECT_EQ(sheet.rows(), ".......|.#####.|.#...#.|.#...#.|.#####.|.......|");
    }
    Sheet sheet(4, 3);
    sheet->setStrokeSnap(true);
    sheet->setStrokeWidth(0.4);
    sheet->drawStroke(polyline({{0, 1.1}, {4, 1.1}}));
    EXPECT_EQ(sheet.rows(), "....|++++|....|");
    // From 0.9 to 1.3 the line would touch two rows. Snapped, it lies in one but isn't widened:
    // 255 × 0.4 = 102.
    EXPECT_NEAR(sheet.inkAt(2, 1), 102, 2);
}

TEST(Clip, IntersectsAndComesBackWithItsState) {
    Sheet sheet(8, 4);
    const Path all = Path::rectangle({0, 0, 8, 4});
    sheet->pushState();
    sheet->intersectClipPath(polyline({{0, 0}, {8, 0}, {8, 4}, {4, 4}}), nonZero);
    sheet->intersectClipPath(polyline({{0, 0}, {8, 0}, {4, 4}, {0, 4}}), nonZero);
    sheet->intersectClipRect(1.5, 0, 7, 3);
    sheet->drawFill(all, nonZero);
    // The two paths leave x between y and 8 - y, whose slanted sides halve a pixel at each end of
    // rows 1 and 2. The rectangle takes column 1 whole although it starts at 1.5.
    EXPECT_EQ(sheet.rows(), ".######.|.+####+.|..+##+..|........|");
    EXPECT_NEAR(sheet.inkAt(2, 2), 128, 1);

    sheet->intersectClipPath({}, nonZero);
    sheet->drawFill(all, nonZero);
    EXPECT_EQ(sheet->lastClipResult(), ClipOutside);
    EXPECT_EQ(sheet->popState(), RasterOk);
    EXPECT_EQ(sheet->popState(), RasterNothingToRestore);
    // This replaces the clip instead of narrowing it, and sides beyond the sheet are allowed.
    sheet->resetClipRect(-5, 3, 1e30, 99);
    sheet->drawFill(all, nonZero);
    EXPECT_EQ(sheet.rows(), ".######.|.+####+.|..+##+..|########|");
}

}  // namespace
}  // namespace folioport::graphics
