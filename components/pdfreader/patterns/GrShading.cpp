/*
 * Builds the kind of shading that a dictionary asks for, or gives null when something it depends
 * on is unusable. Control goes from create, which checks the type and reads the colours, to
 * readShading, and for meshes on to readMesh, where the new mesh pulls its records from a reader
 * over the stream. The background and the box are added last, as they are common to all kinds.
 */
#include "components/pdfreader/patterns/GrShading.h"

#include "components/pdfreader/patterns/meshes/GrGouraudTriangleShading.h"
#include "components/pdfreader/patterns/meshes/GrPatchMeshShading.h"
#include "components/pdfreader/patterns/numbersOr.h"
#include "components/pdfreader/patterns/shadings/GrFunctionShading.h"
#include "components/pdfreader/patterns/shadings/GrGradientShading.h"

namespace folioport::pdfreader {
namespace {

/// Numbered as in PDF.
enum class ShadingType { function = 1, axial, radial, freeTriangles, lattice, coonsPatches, tensorPatches };

std::unique_ptr<GrShading> readMesh(ShadingType type, const PdfObject& object, const ShadingColors& colors,
                                    const std::stop_token& stop) {
    // With functions each corner carries a single number, their input. Without them it carries a
    // whole colour, such as three numbers in an RGB space.
    const std::size_t components = colors.hasFunctions() ? 1 : colors.space().componentCount();
    const std::optional<MeshFormat> format = MeshFormat::read(object, type != ShadingType::lattice, components);
    if (!format || !object.isStream()) return nullptr;
    MeshReader reader(object, *format, stop);
    if (type >= ShadingType::coonsPatches) {
        auto mesh = std::make_unique<GrPatchMeshShading>(MeshColors(colors, *format));
        mesh->read(reader, type == ShadingType::tensorPatches);
        return mesh;
    }
    auto mesh = std::make_unique<GrGouraudTriangleShading>(MeshColors(colors, *format));
    // Rows of fixed length already tell which vertices of a lattice belong together, so only the
    // free triangles read flags.
    type == ShadingType::lattice ? mesh->readLattice(reader, object.dictGet("VerticesPerRow").asInt())
                                 : mesh->readFree(reader);
    return mesh;
}

std::unique_ptr<GrShading> readShading(ShadingType type, const PdfObject& object, const ShadingColors& colors,
                                       const std::stop_token& stop) {
    if (type >= ShadingType::freeTriangles) return readMesh(type, object, colors, stop);
    // Meshes have gone their way above, since they can do without a function; the types that are
    // left can't.
    if (object.dictGet("Function").isNull()) return nullptr;
    if (type == ShadingType::function) return std::make_unique<GrFunctionShading>(object, colors);
    return GrGradientShading::create(object, type == ShadingType::radial, colors);
}

}  // namespace

std::unique_ptr<const GrShading> GrShading::create(const PdfObject& object, ColorCache& cache,
                                                   const std::stop_token& stop) {
    const PdfObject& typeEntry = object.dictGet("ShadingType");
    // The enum has int beneath it, so it can hold a number that names no type until the next line
    // refuses it.
    const ShadingType type{typeEntry.asInt()};
    if (!typeEntry.isWholeNumber() || type < ShadingType::function || type > ShadingType::tensorPatches) return nullptr;
    const std::optional<ShadingColors> colors =
        ShadingColors::read(object, type == ShadingType::function ? 2 : 1, cache);
    std::unique_ptr<GrShading> shading = colors ? readShading(type, object, *colors, stop) : nullptr;
    if (!shading) return nullptr;

    const std::optional<std::vector<double>> background = object.dictGet("Background").asNumbers();
    // A background with the wrong number of components is left out, and the shading stays usable.
    if (background && background->size() == colors->space().componentCount()) {
        shading->background_ = bgrValueOf(colors->ofComponents(*background));
    }
    // A box that isn't four numbers is skipped as well, which leaves the shading unbounded.
    if (const PdfObject& box = object.dictGet("BBox"); box.arrayLength() == 4 && box.firstNumbers<4>()) {
        shading->boundingBox_ = boxOrUnitSquare(box);
    }
    return shading;
}

}  // namespace folioport::pdfreader
