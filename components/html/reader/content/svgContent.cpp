#include "components/html/reader/content/svgContent.h"

#include <algorithm>

#include "components/html/tree/names.h"
#include "platform/text/numbers.h"
#include "platform/text/utf8.h"

namespace folioport::html {

namespace {

constexpr double svgPixel = document::twipsPerPixel;

void collectSvgContent(pugi::xml_node element, std::vector<pugi::xml_node>& content) {
    for (const pugi::xml_node child : element.children()) {
        if (isOneOf(child.name(), {"image", "text"})) {
            content.push_back(child);
        } else if (isOneOf(child.name(), {"g", "a", "svg", "switch"})) {
            collectSvgContent(child, content);
        }
    }
}

/// Twips; `unit` is the length of a plain number.
double svgWidthOf(pugi::xml_node element, double unit, double whole, double otherwise) {
    const std::string_view text = trim(element.attribute("width").value());
    const double number = leadingReal(text);
    if (number <= 0) return otherwise;
    return text.ends_with('%') ? number * whole / 100 : number * unit;
}

/// The third number of `viewBox`; 0 without one.
double viewWidthOf(pugi::xml_node svg) {
    constexpr std::string_view separators = " ,\t\n";
    const std::string_view box = trim(svg.attribute("viewbox").value());
    std::size_t at = 0;
    for (int skipped = 0; skipped < 2; ++skipped)
        at = box.find_first_not_of(separators, box.find_first_of(separators, at));
    return at == std::string_view::npos ? 0 : leadingReal(box.substr(at));
}

}  // namespace

std::vector<pugi::xml_node> svgContent(pugi::xml_node svg) {
    std::vector<pugi::xml_node> content;
    collectSvgContent(svg, content);
    return content;
}

DrawingScale::DrawingScale(pugi::xml_node svg, int blockWidth)
    : width_(std::min<double>(svgWidthOf(svg, svgPixel, blockWidth, blockWidth), blockWidth)) {
    const double viewWidth = viewWidthOf(svg);
    unit_ = viewWidth > 0 ? width_ / std::max(viewWidth, 1.0) : svgPixel;
}

Extent DrawingScale::sizeOf(pugi::xml_node image, Extent ownSize) const {
    const double width = std::min(svgWidthOf(image, unit_, width_, ownSize.width / svgPixel * unit_), width_);
    return {width, width * ownSize.height / ownSize.width};
}

}  // namespace folioport::html
