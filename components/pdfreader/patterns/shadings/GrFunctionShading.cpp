/*
 * Samples a function of two inputs on a grid and passes the cells on as triangles. The grid covers
 * just the part of the domain that is in view, so its cells stay small on the device when the
 * shading is enlarged. Its fineness is limited by the size on the device and by the cost of the
 * functions.
 */
#include "components/pdfreader/patterns/shadings/GrFunctionShading.h"

#include "components/pdfreader/patterns/meshes/MeshCutter.h"
#include "components/pdfreader/patterns/numbersOr.h"

namespace folioport::pdfreader {

GrFunctionShading::GrFunctionShading(const PdfObject& dictionary, ShadingColors colors)
    : colors_(std::move(colors)), matrix_(matrixOrIdentity(dictionary.dictGet("Matrix"))) {
    // The entry lists both limits of x before those of y, unlike the corners of a box.
    const auto [x0, x1, y0, y1] = numbersOr<4>(dictionary.dictGet("Domain"), {0, 1, 0, 1});
    domain_ = graphics::Box::between({x0, y0}, {x1, y1});
}

void GrFunctionShading::cut(MeshCutter& cutter) const {
    constexpr double pixelsOfCell = 2;
    constexpr int finestGrid = 384;
    constexpr double mostInstructions = 100e6;
    // Limits the cells, as columns times rows, by the instructions they cost. With 9999
    // instructions the root of 100e6 / 10000 allows 100 cells across; cheap functions reach the
    // limit of 384. The 1 avoids a division by zero.
    const int mostCellsAcross = stepsFor(std::sqrt(mostInstructions / (colors_.instructionCount() + 1)), finestGrid);

    const graphics::Matrix toDevice = matrix_.then(cutter.toDevice());
    const std::optional<graphics::Matrix> toDomain = toDevice.inverse();
    if (!toDomain) return;
    const graphics::Box seen = domain_.intersection(toDomain->around(cutter.view()));
    if (seen.isEmpty()) return;

    const graphics::Matrix ontoSeen = graphics::Matrix::onto(seen), sides = ontoSeen.then(toDevice);
    // The length of a side of the visible part on the device, at two units a cell: 600 units give
    // 300 columns, while 1000 would give 500 and are held to 384 or less.
    const int columns = stepsFor(std::hypot(sides.a, sides.b) / pixelsOfCell, mostCellsAcross);
    const int rows = stepsFor(std::hypot(sides.c, sides.d) / pixelsOfCell, mostCellsAcross);
    cutter.addGrid(columns, rows, [&](double u, double v) {
        cutter.checkStop();  // a function may take long
        return ShadedPoint{sides({u, v}), colorAt(ontoSeen({u, v}))};
    });
}

}  // namespace folioport::pdfreader
