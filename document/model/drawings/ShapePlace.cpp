/*
 * Works out where shapes lie, from the outermost one inwards. ofWhole puts that one at (0, 0);
 * ofMember takes the place of a group and gives that of a member, which can serve again for the
 * members of a nested group. A place already includes the flips and turns of the groups around it,
 * so a member's must be derived from that of its direct group.
 */
#include "document/model/drawings/ShapePlace.h"

#include "document/model/properties/valueTexts.h"

namespace folioport::document {
namespace {

double distance(Number first, Number last) { return static_cast<double>(last.value_or(0) - first.value_or(0)); }

// Rotation goes before RelativeRotation. The box stays empty for the caller to fill.
ShapePlace turnOf(const RtfShape& shape) {
    const double rotation = static_cast<double>(shape.Rotation.value_or(shape.RelativeRotation.value_or(0)));
    return {{}, rotation / shapeFraction, shape.FlipHorizontal.isOn(), shape.FlipVertical.isOn()};
}

// 90 and 270 leave remainders of 90 and -90, so they count; exactly 45 and 135 don't.
bool liesOnItsSide(double degrees) { return std::abs(std::remainder(degrees, 180)) > 45; }

}  // namespace

ShapePlace ShapePlace::ofWhole(const RtfShape& shape) {
    ShapePlace place = turnOf(shape);
    double width = distance(shape.Left, shape.Right), height = distance(shape.Top, shape.Bottom);
    // The goal size of the picture steps in only if neither side has a length.
    if (shape.Picture && width <= 0 && height <= 0) {
        width = static_cast<double>(shape.Picture->GoalWidth.value_or(0));
        height = static_cast<double>(shape.Picture->GoalHeight.value_or(0));
    }
    place.box = {0, 0, std::max(width, 0.0) / twipsInPoint, std::max(height, 0.0) / twipsInPoint};
    return place;
}

ShapePlace ShapePlace::ofMember(const RtfShapeGroup& group, const RtfShape& member) const {
    constexpr double usualSpace = 1000;
    // Points for one unit of the group's space: 200 points for 1000 units give 0.2. The usual
    // space also keeps an empty one from dividing by zero.
    const auto factor = [](double length, double space) { return length / (space > 0 ? space : usualSpace); };
    const graphics::Point scale{factor(box.width, distance(group.GroupLeft, group.GroupRight)),
                                factor(box.height, distance(group.GroupTop, group.GroupBottom))};
    const graphics::Box own{
        distance(group.GroupLeft, member.RelativeLeft), distance(group.GroupTop, member.RelativeTop),
        distance(member.RelativeLeft, member.RelativeRight), distance(member.RelativeTop, member.RelativeBottom)};

    ShapePlace place = turnOf(member);
    // This asks for the member's turn within its group, so it must come before the group's turn is
    // added below.
    const bool isOnSide = liesOnItsSide(place.rotation);
    // The width of a member on its side runs along the group's height, and takes that scale.
    const double width = std::abs(own.width) * (isOnSide ? scale.y : scale.x);
    const double height = std::abs(own.height) * (isOnSide ? scale.x : scale.y);
    const graphics::Matrix turn = graphics::Matrix::scaling(flipsHorizontally ? -1 : 1, flipsVertically ? -1 : 1)
                                      .then(graphics::Matrix::rotation(rotation * graphics::radiansPerDegree));
    // Flips and turns of the group move the member's centre about the group's own; they don't
    // change its size.
    const graphics::Point centre =
        turn.about(box.centre())({box.x + own.centre().x * scale.x, box.y + own.centre().y * scale.y});
    place.box = {centre.x - width / 2, centre.y - height / 2, width, height};
    // A single flip reverses the sense of a turn: in a group at 10 degrees that is flipped once, a
    // member at 30 ends at -20. Two flips cancel out.
    place.rotation = rotation + (flipsHorizontally == flipsVertically ? place.rotation : -place.rotation);
    place.flipsHorizontally ^= flipsHorizontally;
    place.flipsVertically ^= flipsVertically;
    return place;
}

}  // namespace folioport::document
