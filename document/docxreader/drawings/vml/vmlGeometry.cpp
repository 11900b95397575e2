/*
 * Turns the outline of a VML shape into figures whose coordinates are shares of its box, from 0 at
 * the left or top to 1 at the right or bottom. For shapes with a path, the box, the number of the
 * type and the adjustments must be in the RtfShape already; handles and formulas are worked out
 * first, then the path is read with them and its points are mapped. Polylines and curves go the
 * other way: their points give the box, which then scales them.
 */
#include "document/docxreader/drawings/vml/vmlGeometry.h"

#include "document/docxreader/drawings/shapes.h"
#include "document/docxreader/drawings/vml/OOXVmlShapeReader.h"
#include "document/docxreader/drawings/vml/OOXVmlStyleParser.h"
#include "document/docxreader/drawings/vml/vmlPath.h"
#include "document/docxreader/elements.h"
#include "document/model/drawings/presetNames.h"
#include "platform/text/numbers.h"

namespace folioport::document {
namespace {

// What a shape doesn't say, its type does.
struct TypedShape {
    pugi::xml_node node, type;

    // An attribute that is there but empty still hides the one of the type.
    std::string_view operator[](const char* attribute) const {
        return valueOf(node.attribute(attribute) ? node : type, attribute);
    }
    // Looked up per attribute, so a "v:path" of the shape that gives just "limo" still takes "v"
    // from the type.
    std::string_view ofPath(const char* attribute) const {
        return valueOf((node.child("v:path").attribute(attribute) ? node : type).child("v:path"), attribute);
    }
};

graphics::Point vmlPairOf(std::string_view text, double usual) {
    const std::size_t comma = std::min(text.find_first_of(", "), text.size());
    // The usual value stands in when the whole text is empty, not when one half is missing.
    const auto number = [&](std::string_view piece) { return text.empty() ? usual : leadingNumber(piece); };
    return {number(text), number(text.substr(std::min(comma + 1, text.size())))};
}

// The type's "adj" is parsed into a shape of its own, so that its values fill gaps without
// overwriting what the shape itself says. A handle that neither sets is 0; their order is that of
// "#0", "#1" and so on.
std::vector<double> vmlHandlesOf(const RtfShape& shape, pugi::xml_node type) {
    RtfShape usual;
    OOXVmlShapeReader::ParseAdjustments(usual, valueOf(type, "adj"));
    std::vector<double> handles;
    for (Number RtfShape::*handle : RtfShape::AdjustValues)
        handles.push_back(static_cast<double>((shape.*handle).value_or((usual.*handle).value_or(0))));
    return handles;
}

// From the coordinates of a path to shares of the box. With a point "limo" the figure isn't stretched to a box of
// another form but pulled apart there, so that its corners keep theirs.
class VmlMapping {
public:
    VmlMapping(const graphics::Box& space, std::string_view limo, const RtfShape& shape)
        : space_(space), limo_(vmlPairOf(limo, 0)) {
        const auto width = static_cast<double>(shape.Right.value_or(0) - shape.Left.value_or(0));
        const auto height = static_cast<double>(shape.Bottom.value_or(0) - shape.Top.value_or(0));
        if (limo.empty() || width <= 0 || height <= 0) return;
        // Widens the space to the proportions of the box, in one direction at most. A space of 100
        // by 100 in a box of 200 by 100 gets a gap of 100 * 200 / 100 - 100 = 100 across and none
        // down.
        gap_ = {std::max(space.height * width / height - space.width, 0.0),
                std::max(space.width * height / width - space.height, 0.0)};
    }

    graphics::Point operator()(graphics::Point point) const {
        const auto pulled = [](double place, double limo, double gap) {
            // Points past "limo" move by the whole gap, points on it by half. With the gap of 100
            // and a limo of 50, the places 20, 50 and 80 become 20, 100 and 180, or 0.1, 0.5 and
            // 0.9 of the width of 200.
            return place + (place > limo ? gap : place == limo ? gap / 2 : 0);
        };
        return {(pulled(point.x, limo_.x, gap_.x) - space_.x) / (space_.width + gap_.x),
                (pulled(point.y, limo_.y, gap_.y) - space_.y) / (space_.height + gap_.y)};
    }

private:
    graphics::Box space_;
    graphics::Point limo_, gap_;
};

// A path of the shape's own rules the preset out, whatever its number is.
bool isLeftToPreset(const TypedShape& source, const RtfShape& shape) {
    if (source.node.attribute("path") || source.node.child("v:path").attribute("v")) return false;
    // The formulas of a picture's frame only mind the pixels of a screen.
    if (shape.ShapeType == RtfShape::PictureFrame || shape.ShapeType == RtfShape::RoundRectangle) return true;
    return !source.type.child("v:formulas") && !nameOf(presetNames, shape.ShapeType).empty();
}

}  // namespace

void readVmlGeometry(pugi::xml_node node, pugi::xml_node type, RtfShape& shape) {
    constexpr double usualSize = 1000;
    const TypedShape source{node, type};
    if (isLeftToPreset(source, shape)) return;
    const graphics::Point origin = vmlPairOf(source["coordorigin"], 0),
                          size = vmlPairOf(source["coordsize"], usualSize);
    // At least 1 each way, since the mapping divides by these.
    const graphics::Box space{origin.x, origin.y, std::max(size.x, 1.0), std::max(size.y, 1.0)};
    // The formulas come from one place as a whole: "@n" counts within one list, so those of shape
    // and type can't be mixed.
    const VmlFormulas formulas((node.child("v:formulas") ? node : type).child("v:formulas"), vmlHandlesOf(shape, type),
                               space);
    const VmlMapping toShares(space, source.ofPath("limo"), shape);

    shape.Geometry.Figures = readVmlPath(source.ofPath("v").empty() ? source["path"] : source.ofPath("v"), formulas);
    for (ShapeFigure& figure : shape.Geometry.Figures)
        for (graphics::Point& point : figure.Path.movablePoints()) point = toShares(point);

    // Semicolons part the words too, so where several rectangles are given, the first four words
    // are the first one. The lambda indexes without a test and may run just after the size check
    // below.
    const std::vector<std::string_view> text = piecesOf(source.ofPath("textboxrect"), ",; ");
    const auto corner = [&](std::size_t first) {
        return toShares({formulas.find(text[first]), formulas.find(text[first + 1])});
    };
    if (text.size() >= 4) shape.Geometry.TextArea = graphics::Box::between(corner(0), corner(2));
}

void readVmlPoints(pugi::xml_node node, RtfShape& shape) {
    std::vector<graphics::Point> points;
    // The order of the names is the order of the points: a curve needs its start, both control
    // points and its end. A last number without a partner is dropped.
    for (const char* attribute : {"points", "from", "control1", "control2", "to"}) {
        const std::vector<std::string_view> lengths = piecesOf(valueOf(node, attribute), ", ");
        for (std::size_t i = 0; i + 1 < lengths.size(); i += 2)
            points.push_back({static_cast<double>(OOXVmlStyleParser::ParseLength(lengths[i])),
                              static_cast<double>(OOXVmlStyleParser::ParseLength(lengths[i + 1]))});
    }
    graphics::Path path;
    if (node.attribute("control1") && points.size() == 4) {
        path.moveTo(points[0]);
        path.curveTo(points[1], points[2], points[3]);
    } else {
        for (const graphics::Point point : points) path.lineTo(point);
    }
    if (path.isEmpty()) return;

    graphics::Box box = path.bounds();
    // A level or upright line has a box without height or width, and the matrix below couldn't be
    // inverted. From 0,0 to 1440,0 the box becomes 1440 by 1, and the points end up at 0,0 and
    // 1,0.
    box.width = std::max(box.width, 1.0);
    box.height = std::max(box.height, 1.0);
    // Both sets of edges are filled, as the points serve a shape that stands alone and one inside
    // a group.
    shape.RelativeLeft = shape.Left = std::llround(box.x);
    shape.RelativeTop = shape.Top = std::llround(box.y);
    shape.RelativeRight = shape.Right = std::llround(box.right());
    shape.RelativeBottom = shape.Bottom = std::llround(box.bottom());
    shape.Geometry.Figures.emplace_back().Path.append(path, *graphics::Matrix::onto(box).inverse());
}

}  // namespace folioport::document
