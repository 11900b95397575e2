/*
 * Turns the list properties of a free-form RTF shape into figures with paths, and figures back
 * into lists. FreeForm::set parses one property at a time into its fields; figures() then runs a
 * SegmentWalk over the segments, which takes the vertices in order. FreeForm::of fills both lists
 * from figures, and the two text functions spell such lists out. A segment says only how many
 * vertices it takes, not which, so the two lists have to stay in step.
 */
#include "components/rtf/words/shapeLists.h"

#include <charconv>

#include "platform/text/numbers.h"
#include "platform/text/textHash.h"

namespace folioport::rtf {
namespace {

// A segment has its kind in the highest three of sixteen bits, and a count in the others.
enum SegmentCode : std::int32_t {
    linesSegment = 0,
    curvesSegment = 0x2000,
    moveSegment = 0x4000,
    closeSegment = 0x6000,
    endSegment = 0x8000,
    escapeSegment = 0xA000,  // the next five bits say which; its lower byte counts vertices
    noFillSegment = 0xAA00,
    noStrokeSegment = 0xAB00
};
constexpr std::int32_t segmentKindBits = 0xE000, segmentCountBits = 0x1FFF;

// A character at which no number begins is skipped, so semicolons and brackets need no handling of
// their own. A number too big for 32 bits goes in as 0: from_chars then leaves its target alone
// but moves past the digits, so later numbers keep their places.
std::vector<std::int32_t> numbersInList(std::string_view text) {
    std::vector<std::int32_t> numbers;
    while (!text.empty()) {
        std::int32_t number = 0;
        const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
        if (error == std::errc::invalid_argument) {
            text.remove_prefix(1);
        } else {
            numbers.push_back(number);
            text.remove_prefix(end - text.data());
        }
    }
    return numbers;
}

// Follows the segments of a free form, and takes its vertices one by one.
class SegmentWalk {
public:
    explicit SegmentWalk(const FreeForm& form) : form_(form) {}

    void draw(std::int32_t segment) {
        graphics::Path& path = figures_.back().Path;
        // A count of 0 means one. 0x2002 is a curve segment with count 2, which takes six
        // vertices.
        const std::size_t count = std::max(segment & segmentCountBits, 1);
        switch (segment & segmentKindBits) {
            case linesSegment: return drawLines(count);
            case curvesSegment: return drawCurves(count);
            case moveSegment: return path.moveTo(take());
            case closeSegment: return path.close();
            // The reference path points into figures_, which may move its elements here, so it
            // must not be used afterwards.
            case endSegment: figures_.emplace_back(); return;
            case escapeSegment:
                if (segment == noFillSegment) figures_.back().Filled = false;
                if (segment == noStrokeSegment) figures_.back().Stroked = false;
                // A vertex is two numbers. The codes for no fill and no stroke have a lower byte
                // of 0 and skip nothing. This may lead past the end, which hasLeft() allows for.
                next_ += 2 * (segment & 0xFF);
        }
    }
    void drawLines(std::size_t count) {
        for (; count > 0 && hasLeft(1); --count) figures_.back().Path.lineTo(take());
    }
    void drawCurves(std::size_t count) {
        for (; count > 0 && hasLeft(3); --count) {
            // Both points are taken before the call, since the order in which a call's arguments
            // are evaluated is not fixed.
            const graphics::Point first = take(), second = take();
            figures_.back().Path.curveTo(first, second, take());
        }
    }

    std::vector<document::ShapeFigure> finish() {
        // Drops, among others, the empty figure that the last end segment has begun.
        std::erase_if(figures_, [](const document::ShapeFigure& figure) { return figure.Path.points().size() < 2; });
        return std::move(figures_);
    }

private:
    bool hasLeft(std::size_t count) const { return next_ + 2 * count <= form_.vertices.size(); }
    // Gives the next vertex as shares of the form's box: x = 50 between left 0 and right 200
    // becomes 0.25. The divisor is at least 1, so a box without width doesn't divide by zero.
    graphics::Point take() {
        if (!hasLeft(1)) return {};
        const auto share = [&](double first, double last) {
            return (form_.vertices[next_++] - first) / std::max(last - first, 1.0);
        };
        // Braces evaluate from left to right, so x is read before y.
        return {share(form_.left, form_.right), share(form_.top, form_.bottom)};
    }

    const FreeForm& form_;
    std::size_t next_ = 0;
    std::vector<document::ShapeFigure> figures_{1};
};

}  // namespace

std::vector<std::int32_t> parseShapeList(std::string_view text) {
    std::vector<std::int32_t> numbers = numbersInList(text);
    // Leaves out the entry size and the count: "2;3;16384;1;32768" gives 16384, 1, 32768. The
    // count isn't compared with the entries.
    numbers.erase(numbers.begin(), numbers.begin() + std::min<std::size_t>(numbers.size(), 2));
    return numbers;
}

std::vector<std::int32_t> parseShapePairs(std::string_view text) {
    // Begins at the first bracket, which passes over the size and the count. Without a bracket,
    // find() gives npos, and the limit to the text's size makes the list empty.
    std::vector<std::int32_t> numbers = numbersInList(text.substr(std::min(text.find('('), text.size())));
    if (numbers.size() % 2 != 0) numbers.pop_back();
    return numbers;
}

std::string shapeListText(std::span<const std::int32_t> numbers) {
    std::string text = "2;" + std::to_string(numbers.size());
    for (const std::int32_t number : numbers) (text += ';') += std::to_string(number);
    return text;
}

std::string shapePairsText(std::span<const std::int32_t> numbers) {
    std::string text = "8;" + std::to_string(numbers.size() / 2);
    for (std::size_t i = 0; i + 1 < numbers.size(); i += 2)
        text += ";(" + std::to_string(numbers[i]) + "," + std::to_string(numbers[i + 1]) + ")";
    return text;
}

FreeForm FreeForm::of(std::span<const document::ShapeFigure> figures) {
    // Indexed by the value of a step, so the order must be that of Path::Step. Steps aren't
    // merged: three lines give three segments of count 1.
    constexpr std::int32_t segmentOfStep[] = {moveSegment, linesSegment + 1, curvesSegment + 1, closeSegment + 1};
    FreeForm form;
    for (const document::ShapeFigure& figure : figures) {
        for (const graphics::Point point : figure.Path.points())
            form.vertices.insert(form.vertices.end(),
                                 {document::inFigureSpace(point.x), document::inFigureSpace(point.y)});
        for (const graphics::Path::Step step : figure.Path.steps())
            form.segments.push_back(segmentOfStep[static_cast<int>(step)]);
        // These must come before the end segment, because draw() applies them to the figure begun
        // last.
        if (!figure.Filled) form.segments.push_back(noFillSegment);
        if (!figure.Stroked) form.segments.push_back(noStrokeSegment);
        form.segments.push_back(endSegment);
    }
    return form;
}

std::vector<document::ShapeFigure> FreeForm::figures() const {
    constexpr std::int32_t closedKind = 1, curvedKind = 2;
    SegmentWalk walk(*this);
    // The mask brings negative numbers back to sixteen bits: -32768 becomes 0x8000, an end
    // segment.
    for (const std::int32_t segment : segments) walk.draw(segment & 0xFFFF);
    if (segments.empty()) {
        walk.draw(moveSegment);
        // The number of vertices is only an upper limit, as both calls stop when too few are left.
        // With kind 3 and eight vertices, one is the start, six make two curves, the last makes a
        // line, and the path is closed.
        if (kind & curvedKind) walk.drawCurves(vertices.size());
        walk.drawLines(vertices.size());
        if (kind & closedKind) walk.draw(closeSegment);
    }
    return walk.finish();
}

// A property that comes again replaces its former value; an unknown one changes nothing.
bool FreeForm::set(std::string_view name, std::string_view value) {
    switch (textHash(name)) {
        case textHash("pVertices"):
        case textHash("pVerticies"): vertices = parseShapePairs(value); return true;
        case textHash("pSegmentInfo"): segments = parseShapeList(value); return true;
        case textHash("shapePath"): kind = leadingNumber(value); return true;
        case textHash("geoLeft"): left = leadingNumber(value); return true;
        case textHash("geoTop"): top = leadingNumber(value); return true;
        case textHash("geoRight"): right = leadingNumber(value); return true;
        case textHash("geoBottom"): bottom = leadingNumber(value); return true;
        default: return false;
    }
}

}  // namespace folioport::rtf
