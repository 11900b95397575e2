/*
 * Shapes one text and works out where it goes on the device. The constructor does it all, and its
 * order matters: shaping needs the em size, alignment needs the end that shaping finds, and the
 * lines need that end too. Glyphs stay in the line's own coordinates, with the base line at y = 0,
 * and `toDevice_` takes them to pixels.
 */
#include "graphics/metafiles/device/TextLine.h"

#include <numeric>

#include "graphics/drawing/runOutline.h"
#include "platform/text/utf8.h"

namespace folioport::graphics::metafiles {
namespace {

// The values overlap: centre includes the bit for right, and base line the one for bottom. So
// `align` masks out a whole field and compares it instead of testing single bits.
enum TextAlignment : std::uint32_t {
    atPosition = 0x1,  // which the text then moves
    toRight = 0x2,
    toCentre = 0x6,
    toBottom = 0x8,
    toBaseLine = 0x18,
    readRightToLeft = 0x100
};

constexpr double usualCellHeight = 16;  // pixels

double widthScale(const Matrix& matrix) { return std::hypot(matrix.a, matrix.b); }
// The factor for areas divided by the one along the x axis: a scaling by 2 and 3 gives 6 / 2 = 3.
double heightScale(const Matrix& matrix) { return std::abs(matrix.determinant()) / widthScale(matrix); }

/// How glyphs at an angle lie on the device. Unless they follow the mapping, it only gives them their height, and
/// turns them where it turns its axes.
Matrix glyphOrientation(const Matrix& mapping, double degrees, bool followsMapping) {
    const double angle = -degrees * radiansPerDegree;
    // Leaves out the shift, which `align` adds at the end.
    if (followsMapping) return Matrix::rotation(angle).then({mapping.a, mapping.b, mapping.c, mapping.d});
    // A mapping that only mirrors the x axis would give half a turn here and set the text upside
    // down.
    const double turn = mapping.b == 0 ? 0 : std::atan2(mapping.b, mapping.a);
    const double scale = heightScale(mapping);
    // A mapping that mirrors one axis reverses the sense of the angle, but the glyphs are not
    // mirrored. The equal scales keep their proportions.
    return Matrix::rotation(turn + (mapping.determinant() < 0 ? -angle : angle)).then(Matrix::scaling(scale, scale));
}

/// For each byte of a run's text, and for its end, the sum of the advances before it. Takes them off `advances`.
std::vector<Point> takeAdvanceSums(std::string_view text, std::span<const Point>& advances) {
    std::vector<Point> sums(text.size() + 1);
    for (std::string_view rest = text; !rest.empty() && !advances.empty(); advances = advances.subspan(1)) {
        takeCharacter(rest);
        // For "ab" with advances 5 and 7 the sums end as 0, 5, 12. Bytes within a longer character
        // keep the sum at its start, and characters left without an advance add nothing.
        sums[text.size() - rest.size()] = advances.front();
    }
    std::partial_sum(sums.begin(), sums.end(), sums.begin());
    return sums;
}

/// Keeps the wider glyph of a stand-in off its neighbour. Much less room than it needs is meant to overprint.
void narrowTo(double room, Glyph& glyph) {
    constexpr double narrowest = 0.75;
    // For a glyph 10 wide, a room of 8 narrows it to 8 and a room of 6 to 7.5, the limit. A room
    // of 5 or less leaves it as it is.
    if (!(room < glyph.advance && room > glyph.advance / 2)) return;
    const double factor = std::max(room / glyph.advance, narrowest);
    glyph.stretch *= factor;
    glyph.advance *= factor;
}

}  // namespace

TextLine::TextLine(const Text& text, const DeviceState& state)
    : font_(findFont(state.font.name, state.font.bold, state.font.italic)) {
    const Matrix mapping = state.mapping.toDevice();
    toDevice_ = glyphOrientation(mapping, state.font.angle, text.followsMapping);

    const double height = state.font.height != 0 ? state.font.height : usualCellHeight / heightScale(mapping);
    // With ascent 0.9 and descent 0.2, a cell height of 22 gives an em of 20, and so does a height
    // of -20.
    em_ = height < 0 ? -height : height / (font_.metrics.window.ascent + font_.metrics.window.descent);

    const Matrix baseLine = Matrix::rotation(-state.font.angle * radiansPerDegree).then(mapping);
    // Advances are logical lengths along the base line, but the glyphs may be scaled differently.
    // If the mapping stretches only x by 2 and the glyphs don't follow it, an advance of 5 becomes
    // 10 here.
    shape(text, state, widthScale(baseLine) / widthScale(toDevice_));
    align(text, state);
    if (state.font.underline) addLine(font_.metrics.underlinePosition * em_);
    if (state.font.strikeout) addLine(-font_.metrics.xHeight / 2 * em_);
}

void TextLine::shape(const Text& text, const DeviceState& state, double advanceFactor) {
    const bool rightToLeft = text.options & Text::rightToLeft || state.textAlignment & readRightToLeft;
    const Direction direction = rightToLeft ? Direction::rightToLeft : Direction::leftToRight;
    runs_ = shapeText(font_, size(), text.characters, direction);
    if (text.advances.empty()) {
        end_.x = widthOf(runs_);
    } else {
        placeClusters(text.advances, advanceFactor);
    }
}

void TextLine::placeClusters(std::span<const Point> advances, double factor) {
    std::vector<std::vector<Point>> sums;
    // Advances go with the characters, so they are handed out in the order of `runs_`, before the
    // runs are sorted by place.
    for (const ShapedRun& run : runs_) sums.push_back(takeAdvanceSums(run.text, advances));
    std::vector<std::size_t> fromLeft(runs_.size());
    std::iota(fromLeft.begin(), fromLeft.end(), 0);
    std::ranges::stable_sort(fromLeft, {}, [this](std::size_t run) { return runs_[run].left; });

    for (const std::size_t run : fromLeft) {
        Point shift;
        for (Glyph& glyph : runs_[run].glyphs) {
            // A glyph with text begins a cluster. Those after it without text take the same shift
            // and so keep their place relative to it.
            if (glyph.textLength > 0) {
                shift = {end_.x - glyph.x, end_.y};
                // A ligature of two characters with advances 3 and 4 gets 7.
                const Point advance = sums[run][glyph.textStart + glyph.textLength] - sums[run][glyph.textStart];
                end_ = end_ + Point{advance.x * factor, advance.y};
                if (!font_.sameWidths) narrowTo(advance.x * factor, glyph);
            }
            glyph.x += shift.x;
            glyph.y += shift.y;
        }
    }
}

void TextLine::align(const Text& text, const DeviceState& state) {
    const std::uint32_t across = state.textAlignment & toCentre, down = state.textAlignment & toBaseLine;
    const double share = across == toCentre ? 0.5 : across == toRight ? 1 : 0;  // of the text before its origin
    const double y = down == toBaseLine ? 0 : down == toBottom ? cell().bottom() : cell().y;

    const Matrix mapping = state.mapping.toDevice();
    const bool movesPosition = state.textAlignment & atPosition;
    const Point origin = mapping(movesPosition ? state.position : text.origin);
    // `toDevice_` has no shift yet, so it only turns and scales here. The position goes to the end
    // of a left-aligned text, to the start of a right-aligned one, and stays for a centred one.
    const Point next = origin + toDevice_(end_ * (1 - 2 * share));
    nextPosition_ = movesPosition ? mapping.inverse().value_or(Matrix{})(next) : state.position;
    // The aligned point goes to 0 first, so that the text turns around it, and then to the origin
    // in pixels.
    toDevice_ = Matrix::translation(-end_.x * share, -y).then(toDevice_).then(Matrix::translation(origin.x, origin.y));
}

Box TextLine::cell() const {
    const VerticalMetrics& metrics = font_.metrics.window;
    return {0, -metrics.ascent * em_, end_.x, (metrics.ascent + metrics.descent) * em_};
}

void TextLine::addLine(double y) {
    const double thickness = font_.metrics.underlineThickness * em_;
    lines_.append(Path::rectangle({0, y - thickness / 2, end_.x, thickness}));
}

Path TextLine::outline() const {
    Path path = lines_;
    for (const ShapedRun& run : runs_) path.append(runOutline(run.view(), size()));
    return path;
}

}  // namespace folioport::graphics::metafiles
