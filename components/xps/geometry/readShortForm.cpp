/*
 * Reads path text command by command into one path and a fill rule. read() fetches the letters,
 * carryOut() takes the numbers each one needs, and the helpers draw once the last of them is
 * there. Reading ends at the first unknown command or missing number, and what was drawn before it
 * is kept: "M 0,0 L 10,0 L 5" gives a single line.
 */
#include "components/xps/geometry/readShortForm.h"

#include <cctype>
#include <utility>

#include "components/xps/markup/Tokens.h"

namespace folioport::xps {
namespace {

/// Carries out one command after another.
class ShortFormReader {
public:
    explicit ShortFormReader(std::string_view text) : tokens_(text) {}

    // Without a new letter the last command is tried again, so "M 0,0 10,0 10,10" is a move and
    // two lines. At the end of the text that repetition finds no numbers and ends the loop.
    Geometry read() {
        for (auto letter = tokens_.letter(); letter && carryOut(*letter);) {
            const auto next = tokens_.letter();
            letter = next ? next : repetitionOf(*letter);
        }
        return {std::move(path_), rule_};
    }

private:
    /// What further numbers after a command mean.
    static std::optional<char> repetitionOf(char letter) {
        if (letter == 'Z' || letter == 'z') return std::nullopt;
        return letter == 'M' ? 'L' : letter == 'm' ? 'l' : letter;
    }

    /// False for an unknown command, and when its numbers are missing.
    bool carryOut(char letter) {
        const Point current = path_.currentPoint().value_or(Point());
        // The last control point, mirrored at the current point: a curve with control (8,0) that
        // ends at (10,0) gives (12,0). The exchange forgets it, so that it serves just the next
        // command; without one, the current point itself is used.
        const Point mirroredControl = current * 2 - std::exchange(lastControl_, std::nullopt).value_or(current);
        // Set once for each command, so all points of a relative curve count from where the
        // command began, not from one another.
        origin_ = std::islower(letter) ? current : Point();
        switch (std::toupper(letter)) {
            case 'F':
                return with(tokens_.number(),
                            [&](double rule) { rule_ = rule == 0 ? FillRule::evenOdd : FillRule::nonZero; });
            case 'M': return with(place(), [&](Point end) { path_.moveTo(end); });
            case 'L': return with(place(), [&](Point end) { path_.lineTo(end); });
            case 'H': return with(tokens_.number(), [&](double x) { path_.lineTo({origin_.x + x, current.y}); });
            case 'V': return with(tokens_.number(), [&](double y) { path_.lineTo({current.x, origin_.y + y}); });
            case 'C': return curve(place());
            case 'S': return curve(mirroredControl);
            case 'Q': return quadratic();
            case 'A': return arc();
            case 'Z': path_.close(); return true;
            default: return false;
        }
    }

    // Remembers the second control for an "S" that may follow. The order of reading is the order
    // in the text: the caller has taken the first control already, and the end comes last.
    bool curve(std::optional<Point> firstControl) {
        lastControl_ = place();
        return with(place(), [&](Point end) { path_.curveTo(*firstControl, *lastControl_, end); });
    }

    bool quadratic() {
        const auto control = place();
        return with(place(), [&](Point end) { addQuadratic(path_, *control, end); });
    }

    bool arc() {
        // The radii are lengths and are read without the origin; the end is a place and gets it.
        const auto radii = tokens_.point();
        const auto rotation = tokens_.number(), isLarge = tokens_.number(), isClockwise = tokens_.number();
        return with(place(), [&](Point end) {
            addArc(path_, {*radii, *rotation, *isLarge != 0, *isClockwise != 0, end});
        });
    }

    /// When a command's last value is there, so are those before it.
    template <class Value, class Use>
    static bool with(std::optional<Value> lastValue, Use&& use) {
        if (lastValue) use(*lastValue);
        return lastValue.has_value();
    }

    std::optional<Point> place() {
        const auto point = tokens_.point();
        return point ? std::optional(origin_ + *point) : std::nullopt;
    }

    Tokens tokens_;
    Path path_;
    FillRule rule_ = FillRule::evenOdd;
    Point origin_;                      // of the command's points
    std::optional<Point> lastControl_;  // when the last command was a cubic curve
};

}  // namespace

Geometry readShortForm(std::string_view text) { return ShortFormReader(text).read(); }

}  // namespace folioport::xps
