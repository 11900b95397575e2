/*
 * Reads patches one after another and cuts them in the same order. A patch may share a side with
 * the one before it, so each is stored before the next is read. Patches hold the numbers of their
 * colours, which lie in the shared MeshColors, and a shared corner uses the same number again.
 */
#include "components/pdfreader/patterns/meshes/GrPatchMeshShading.h"

#include "components/pdfreader/patterns/meshes/MeshCutter.h"

namespace folioport::pdfreader {
namespace {

// The control points in the order of the data.
constexpr std::array<std::size_t, 12> borderOfPatch{0, 1, 2, 3, 7, 11, 15, 14, 13, 12, 8, 4};
constexpr std::array<std::size_t, 4> insideOfPatch{5, 6, 10, 9};

}  // namespace

void GrPatchMeshShading::read(MeshReader& reader, bool withInnerPoints) {
    while (const std::optional<GrPatch> patch = readPatch(reader, withInnerPoints)) patches_.push_back(*patch);
}

std::optional<GrPatch> GrPatchMeshShading::readPatch(MeshReader& reader, bool withInnerPoints) {
    GrPatch patch;
    std::size_t point = 0, color = 0;
    // A flag names the side of the patch before that is this one's first.
    if (const std::size_t side = reader.readFlag()) {
        // Without a patch before it there is no side to share, and the mesh ends here.
        if (patches_.empty()) return {};
        const GrPatch& before = patches_.back();
        for (; point < 4; ++point) {
            // The border is a ring of 12 points with a corner at every third. Side 1 copies the
            // points 3, 7, 11 and 15 to 0, 1, 2 and 3; side 3 starts at place 9 and wraps around
            // to point 0.
            patch.points[borderOfPatch[point]] =
                before.points[borderOfPatch[(3 * side + point) % borderOfPatch.size()]];
        }
        for (; color < 2; ++color) patch.colors[color] = before.colors[(side + color) % before.colors.size()];
    }
    for (; point < borderOfPatch.size(); ++point) patch.points[borderOfPatch[point]] = reader.readPoint();
    if (withInnerPoints) {
        for (const std::size_t inner : insideOfPatch) patch.points[inner] = reader.readPoint();
    } else {
        // This needs the whole border, so it comes after the loop above.
        patch.implyInnerPoints();
    }
    for (; color < patch.colors.size(); ++color) patch.colors[color] = colors_.readColor(reader);
    // One check covers all reads of the patch, so one that is cut short is dropped whole and ends
    // the mesh.
    if (!reader.endRecord() || bytes() > mostBytes) return {};
    return patch;
}

void GrPatchMeshShading::cut(MeshCutter& cutter) const {
    for (const GrPatch& patch : patches_) {
        if (cutter.isExhausted()) return;
        patch.cut(colors_, cutter);
    }
}

graphics::Box GrPatchMeshShading::bounds() const {
    if (patches_.empty()) return {};
    // Starting from an empty box would draw the origin into the bounds. The control points enclose
    // the curved surface, so their box is enough.
    graphics::Box all = boundsOf(patches_.front().points);
    for (const GrPatch& patch : patches_) {
        const graphics::Box box = boundsOf(patch.points);
        all = graphics::Box::between({std::min(all.x, box.x), std::min(all.y, box.y)},
                                     {std::max(all.right(), box.right()), std::max(all.bottom(), box.bottom())});
    }
    return all;
}

std::optional<std::int32_t> GrPatchMeshShading::typicalColor() const {
    return patches_.empty() ? std::nullopt : std::optional(colors_.bgrValue(patches_[patches_.size() / 2].colors[0]));
}

}  // namespace folioport::pdfreader
