#include "components/xps/drawing/drawElement.h"

#include "components/xps/drawing/navigation.h"
#include "components/xps/drawing/painting.h"
#include "components/xps/drawing/tiles.h"
#include "components/xps/geometry/Geometry.h"
#include "components/xps/markup/values.h"

namespace folioport::xps {
namespace {

std::shared_ptr<const Dictionary> resourcesOf(const Element& parent, PageWork& work) {
    const pugi::xml_node node = parent.property("Resources").element.node;
    if (!node) return nullptr;
    if (const pugi::xml_attribute source = node.attribute("Source")) {
        const auto part = work.package.find(parent.scope.part, source.value());
        return part ? work.package.dictionary(*part) : nullptr;
    }
    work.countDetails(std::distance(node.begin(), node.end()));
    return std::make_shared<const Dictionary>(std::string(parent.scope.part), node);
}

/// Commands know masks only on pictures, so any other counts with its mean.
void applyOpacityMask(const Brush& mask, std::optional<Brush>& fill, Context& context) {
    const auto maskTiles = std::get_if<TileBrush>(&mask);
    const auto fillTiles = fill ? std::get_if<TileBrush>(&*fill) : nullptr;
    if (maskTiles && fillTiles && fillTiles->takeMask(*maskTiles, context.work.package)) return;
    context.opacity *= meanColorOf(mask, context).alpha;
}

std::optional<Box> drawPath(const Element& path, const std::optional<Brush>& fill, const Context& context) {
    const Geometry geometry = Geometry::read(path.property("Data"));
    if (geometry.line().isEmpty()) return std::nullopt;
    context.work.countDetails(std::max(geometry.area.points().size(), geometry.line().points().size()));
    if (fill) fillArea(geometry.area, geometry.rule, *fill, context);
    if (const auto stroke = readBrush(path.property("Stroke"), context.work.package))
        strokeLine(geometry.line(), Pen::read(path.node), *stroke, context);
    return context.toPage.around(geometry.line().bounds());
}

std::optional<Box> drawGlyphs(const Element& glyphs, const std::optional<Brush>& fill, const Context& context) {
    const GlyphLine line = GlyphLine::read(glyphs, context.work.package);
    if (line.runs.empty()) return std::nullopt;
    fillGlyphs(line, fill.value_or(Color{.alpha = 0}), context);
    return context.toPage.around(line.bounds());
}

}  // namespace

std::optional<Box> drawElement(const Element& element, const Context& outer) {
    outer.work.countElement();
    Context context(outer, element.node);
    if (context.isTooDeep() || !(element.is("Path") || element.is("Glyphs") || element.is("Canvas")))
        return std::nullopt;

    context.transformBy(readTransform(element.property("RenderTransform")));
    if (const Property clip = element.property("Clip")) {
        const Geometry geometry = Geometry::read(clip);
        context.clipTo(geometry.area, geometry.rule);
    }
    context.opacity *= opacityOf(element.node);
    auto fill = readBrush(element.property("Fill"), context.work.package);
    if (const auto mask = readBrush(element.property("OpacityMask"), context.work.package))
        applyOpacityMask(*mask, fill, context);

    const std::optional<Box> bounds = element.is("Path")     ? drawPath(element, fill, context)
                                      : element.is("Glyphs") ? drawGlyphs(element, fill, context)
                                                             : drawChildren(element, context);
    const Point origin = context.toPage({0, 0});
    addNavigation(element, bounds.value_or(Box{origin.x, origin.y}), context);
    return bounds;
}

std::optional<Box> drawChildren(const Element& parent, const Context& context) {
    const auto resources = resourcesOf(parent, context.work);
    const Scope scope = resources ? Scope{parent.scope.part, resources.get(), &parent.scope} : parent.scope;
    std::optional<Box> bounds;
    for (const pugi::xml_node child : parent.node.children()) {
        if (const auto box = drawElement({child, scope}, context)) extend(bounds, *box);
    }
    return bounds;
}

}  // namespace folioport::xps
