#include "document/docxreader/drawings/drawingml/customGeometry.h"

#include <unordered_map>

#include "document/docxreader/drawings/drawingml/values.h"
#include "document/docxreader/drawings/shapes.h"

namespace folioport::document {
namespace {

// The named values of a custom geometry.
class Guides {
public:
    Guides(double width, double height) {
        const double shorter = std::min(width, height);
        values_ = {{"w", width},
                   {"h", height},
                   {"r", width},
                   {"b", height},
                   {"hc", width / 2},
                   {"vc", height / 2},
                   {"ss", shorter},
                   {"ls", std::max(width, height)},
                   {"c", 360 * angleUnitsPerDegree}};
    }

    void add(pugi::xml_node list) {
        for (const pugi::xml_node guide : list.children("a:gd")) {
            const double value = compute(valueOf(guide, "fmla"));
            values_[valueOf(guide, "name")] = std::isfinite(value) ? value : 0;
        }
    }

    double operator()(pugi::xml_node node, const char* attribute) const { return find(valueOf(node, attribute)); }
    graphics::Point pointOf(pugi::xml_node node) const { return {(*this)(node, "x"), (*this)(node, "y")}; }

private:
    // A name, a number, or a part such as "wd2" (half the width) and "3cd4" (three quarters of a circle).
    double find(std::string_view name) const {
        if (const auto known = values_.find(name); known != values_.end()) return known->second;
        if (const auto number = parseNumber<double>(name)) return *number;
        const std::size_t letters = name.find_first_not_of("0123456789"), divided = name.rfind('d');
        if (divided == std::string_view::npos) return 0;
        const auto whole = values_.find(name.substr(letters, divided - letters));
        const int parts = leadingNumber(name.substr(divided + 1));
        return whole != values_.end() && parts > 0 ? whole->second * std::max(leadingNumber(name), 1) / parts : 0;
    }

    double compute(std::string_view formula) const {
        constexpr double radiansPerUnit = graphics::radiansPerDegree / angleUnitsPerDegree;
        std::vector<std::string_view> words = piecesOf(formula, " ");
        words.resize(4);
        const double x = find(words[1]), y = find(words[2]), z = find(words[3]);
        switch (textHash(words[0])) {
            case "*/"_xml: return x * y / z;
            case "+-"_xml: return x + y - z;
            case "+/"_xml: return (x + y) / z;
            case "?:"_xml: return x > 0 ? y : z;
            case "abs"_xml: return std::abs(x);
            case "at2"_xml: return std::atan2(y, x) / radiansPerUnit;
            case "cat2"_xml: return x * std::cos(std::atan2(z, y));
            case "sat2"_xml: return x * std::sin(std::atan2(z, y));
            case "cos"_xml: return x * std::cos(y * radiansPerUnit);
            case "sin"_xml: return x * std::sin(y * radiansPerUnit);
            case "tan"_xml: return x * std::tan(y * radiansPerUnit);
            case "max"_xml: return std::max(x, y);
            case "min"_xml: return std::min(x, y);
            case "mod"_xml: return std::hypot(x, y, z);
            case "pin"_xml: return y < x ? x : std::min(y, z);
            case "sqrt"_xml: return std::sqrt(x);
            default: return x;
        }
    }

    std::unordered_map<std::string_view, double> values_;
};

void addCustomStep(pugi::xml_node step, const Guides& guides, graphics::Path& path) {
    const pugi::xml_node first = step.child("a:pt"), second = first.next_sibling("a:pt"),
                         third = second.next_sibling("a:pt");
    switch (xmlName(step)) {
        case "a:moveTo"_xml: path.moveTo(guides.pointOf(first)); break;
        case "a:lnTo"_xml: path.lineTo(guides.pointOf(first)); break;
        case "a:quadBezTo"_xml: continueParabola(path, guides.pointOf(first), guides.pointOf(second)); break;
        case "a:cubicBezTo"_xml:
            path.curveTo(guides.pointOf(first), guides.pointOf(second), guides.pointOf(third));
            break;
        case "a:arcTo"_xml:
            continueArc(path, {guides(step, "wR"), guides(step, "hR")}, guides(step, "stAng") / angleUnitsPerDegree,
                        guides(step, "swAng") / angleUnitsPerDegree);
            break;
        case "a:close"_xml: path.close(); break;
        default: break;
    }
}

graphics::Matrix toSharesOf(double width, double height) {
    return graphics::Matrix::scaling(1 / std::max(width, 1.0), 1 / std::max(height, 1.0));
}

}  // namespace

ShapeGeometry readCustomGeometry(pugi::xml_node node, double width, double height) {
    Guides guides(width, height);
    guides.add(node.child("a:avLst"));
    guides.add(node.child("a:gdLst"));

    ShapeGeometry geometry;
    for (const pugi::xml_node figure : node.child("a:pathLst").children("a:path")) {
        graphics::Path path;
        for (const pugi::xml_node step : figure.children()) addCustomStep(step, guides, path);
        const double ownWidth = guides(figure, "w"), ownHeight = guides(figure, "h");
        geometry.Figures.push_back({{}, valueOf(figure, "fill") != "none", isOn(valueOf(figure, "stroke"))});
        geometry.Figures.back().Path.append(
            path, toSharesOf(ownWidth > 0 ? ownWidth : width, ownHeight > 0 ? ownHeight : height));
    }
    const pugi::xml_node text = node.child("a:rect");
    const auto area =
        graphics::Box::between({guides(text, "l"), guides(text, "t")}, {guides(text, "r"), guides(text, "b")});
    if (!area.isEmpty()) geometry.TextArea = toSharesOf(width, height).around(area);
    return geometry;
}

}  // namespace folioport::document
