/*
 * Draws the canvases, paths and glyphs of a page or a visual. drawElement opens a context for an
 * element, sets transform, clip, opacity and mask in that order, and then goes into the children
 * or paints the shape. A picture mask travels down with the recursion, while boxes on the page
 * travel back up for addNavigation.
 */
#include "components/xps/drawing/drawElement.h"

#include "components/xps/drawing/navigation.h"
#include "components/xps/drawing/painting.h"
#include "components/xps/drawing/tiles.h"
#include "components/xps/geometry/Geometry.h"
#include "components/xps/markup/values.h"

namespace folioport::xps {
namespace {

// The answer shares ownership of the dictionary, while elements point to it bare, so callers must
// hold it until the drawing below is done.
std::shared_ptr<const Dictionary> resourcesOf(const Element& parent, PageWork& work) {
    const pugi::xml_node node = parent.property("Resources").element.node;
    if (!node) return nullptr;
    if (const pugi::xml_attribute source = node.attribute("Source")) {
        const auto part = work.package.find(parent.scope.part, source.value());
        return part ? work.package.dictionary(*part) : nullptr;
    }
    return std::make_shared<const Dictionary>(std::string(parent.scope.part), node);
}

/// The element within sight of its own resources, if it has any. It doesn't outlive either argument.
Element withResources(const Element& element, const Dictionary* resources) {
    if (!resources) return element;
    // The former scope stays reachable as the outer one of the new scope.
    return {element.node, {element.scope.part, element.scope.load, resources, &element.scope}};
}

/// An opacity mask of tiles, on its way down to the pictures that it may lie over.
struct Mask {
    TileBrush tiles;
    Matrix toPage;
};

/// Commands know masks only on pictures, so over anything else it counts with its mean.
void applyMask(const Mask& mask, std::optional<Brush>& fill, Context& context) {
    const auto picture = fill ? std::get_if<TileBrush>(&*fill) : nullptr;
    const auto fromPage = context.toPage.inverse();
    PageWork& work = context.work;
    // The mask's place leads over the page into the shape's coordinates, because canvases between
    // them may have transforms of their own.
    if (picture && fromPage && picture->takeMask(mask.tiles, mask.toPage.then(*fromPage), work.package, work.load))
        return;
    // An opacity of 0.8 and a mean alpha of 0.5 leave 0.4.
    context.opacity *= meanOfTile(mask.tiles, context).alpha;
}

/// Only one mask is handed down; any other is applied at once.
std::optional<Mask> ownMaskOf(const Element& element, bool isMaskedAlready, Context& context) {
    const auto brush = readBrush(element.property("OpacityMask"), context.work.package);
    if (!brush) return std::nullopt;
    const auto tiles = std::get_if<TileBrush>(&*brush);
    // The matrix is kept from this level, since the mask lies in its own element's coordinates and
    // not in those of the pictures below.
    if (tiles && tiles->picture && !isMaskedAlready) return Mask{*tiles, context.toPage};
    context.opacity *= meanColorOf(*brush, context).alpha;
    return std::nullopt;
}

// These answer the box of what they have drawn, on the page.

std::optional<Box> drawPath(const Element& path, const std::optional<Brush>& fill, const Context& context) {
    const Geometry geometry = Geometry::read(path.property("Data"));
    if (geometry.line().isEmpty()) return std::nullopt;
    context.work.load.countDetails(std::max(geometry.area.points().size(), geometry.line().points().size()));
    if (fill) fillArea(geometry.area, geometry.rule, *fill, context);
    // After the fill, so that the stroke lies over its edge.
    if (const auto stroke = readBrush(path.property("Stroke"), context.work.package))
        strokeLine(geometry.line(), Pen::read(path.node), *stroke, context);
    // Answered even when there is neither fill nor stroke; the pen's width isn't included.
    return context.toPage.around(geometry.line().bounds());
}

std::optional<Box> drawGlyphs(const Element& glyphs, const std::optional<Brush>& fill, const Context& context) {
    const GlyphLine line = GlyphLine::read(glyphs, context.work.package);
    if (line.runs.empty()) return std::nullopt;
    // Text without a fill is still passed on, fully transparent, instead of being dropped.
    fillGlyphs(line, fill.value_or(Color{.alpha = 0}), context);
    return context.toPage.around(line.bounds());
}

std::optional<Box> drawShape(const Element& shape, const Mask* mask, Context& context) {
    auto fill = readBrush(shape.property("Fill"), context.work.package);
    // Before painting, as the mask changes either the fill or the opacity that painting reads.
    if (mask) applyMask(*mask, fill, context);
    return shape.is("Path") ? drawPath(shape, fill, context) : drawGlyphs(shape, fill, context);
}

std::optional<Box> drawElement(const Element& written, const Mask* mask, const Context& outer);

std::optional<Box> drawChildren(const Element& parent, const Mask* mask, const Context& context) {
    std::optional<Box> bounds;
    for (const pugi::xml_node child : parent.node.children()) {
        // Children are drawn in written order, so later ones cover earlier ones.
        if (const auto box = drawElement({child, parent.scope}, mask, context)) extend(bounds, *box);
    }
    return bounds;
}

std::optional<Box> drawElement(const Element& written, const Mask* mask, const Context& outer) {
    // Counted before the name is tested, so elements that aren't drawn count as well.
    outer.work.load.countElements(1);
    Context context(outer, written.node);
    const bool isCanvas = written.is("Canvas");
    if (context.isTooDeep() || !(isCanvas || written.is("Path") || written.is("Glyphs"))) return std::nullopt;
    const auto resources = isCanvas ? resourcesOf(written, context.work) : nullptr;
    const Element element = withResources(written, resources.get());

    // From here on `element` is used, so a canvas can refer to its own resources even for its
    // transform, clip and mask. The transform precedes the clip, whose geometry is in the
    // transformed coordinates.
    context.transformBy(readTransform(element.property("RenderTransform")));
    if (const Property clip = element.property("Clip")) {
        const Geometry geometry = Geometry::read(clip);
        context.clipTo(geometry.area, geometry.rule);
    }
    context.opacity *= opacityOf(element.node);
    const auto ownMask = ownMaskOf(element, mask != nullptr, context);
    // `mask` now points into ownMask, which has to live until the drawing is done. No outer mask
    // is lost, as ownMaskOf answers one only when none came from above.
    if (ownMask) mask = &*ownMask;

    const auto bounds = isCanvas ? drawChildren(element, mask, context) : drawShape(element, mask, context);
    const Point origin = context.toPage({0, 0});
    // An element that drew nothing still gets a place, a box without size at its origin.
    addNavigation(element, bounds.value_or(Box{origin.x, origin.y}), context);
    return bounds;
}

}  // namespace

void drawVisual(const Element& visual, const Context& outer) { drawElement(visual, nullptr, outer); }

void drawFixedPage(const Element& page, const Context& context) {
    // The page's element doesn't pass through drawElement, so just its resources are taken here,
    // not its transform, clip or opacity.
    const auto resources = resourcesOf(page, context.work);
    drawChildren(withResources(page, resources.get()), nullptr, context);
}

}  // namespace folioport::xps
