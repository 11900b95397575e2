#include "components/docxrenderer/text/glyphs/readDrawnBullets.h"

#include <algorithm>
#include <bit>
#include <limits>
#include <map>
#include <set>
#include <span>

#include "components/docxrenderer/page/onWhite.h"
#include "components/docxrenderer/structure/direction.h"
#include "components/docxrenderer/text/glyphs/LookNumbers.h"
#include "components/docxrenderer/text/glyphs/glyphGeometry.h"
#include "components/docxrenderer/thresholds.h"

namespace folioport::docxrenderer {
namespace {

struct Bullet {
    std::uint32_t mark;
    std::uint32_t text;  // the first glyph that was drawn behind it
};

/// The bullet that a mark looks like.
std::string_view signOf(const Mark& mark) {
    if (mark.use != Mark::art || !mark.color) return {};
    if (mark.isDisc) return "•";
    if (mark.isRing) return "◦";
    const auto [less, more] = std::minmax(mark.box.width, mark.box.height);
    const bool isSquare = (mark.kind == Mark::rectangle || mark.isRule()) && more <= threshold::squareRatio * less;
    return isSquare ? "▪" : "";
}

/// Where the line's text begins: one from right to left may be drawn from the left.
double startOfLine(const DrawnPage& page, std::uint32_t first) {
    double start = std::numeric_limits<double>::infinity();
    for (std::uint32_t next = first; next < page.glyphs.size() && page.glyphs[next].y == page.glyphs[first].y; ++next) {
        const graphics::Box box = boxOf(page, page.glyphs[next]);
        start = std::min(start, asRead({box.x, box.right()}, page.rightToLeft).left);
    }
    return start;
}

/// As the points of a chart or map are.
bool areDrawnTogether(const Mark& earlier, const Mark& later) {
    return later.order - earlier.order <= 1 && signOf(earlier) == signOf(later) &&
           isWithin(threshold::samePlace, earlier.box.width, later.box.width);
}

bool isOneOfMany(const std::vector<Mark>& marks, std::uint32_t number) {
    return (number > 0 && areDrawnTogether(marks[number - 1], marks[number])) ||
           (number + 1 < marks.size() && areDrawnTogether(marks[number], marks[number + 1]));
}

/// It is as large and as high as the bullets of fonts, and its text was drawn right behind it.
bool isBullet(const DrawnPage& page, const Bullet& sign) {
    const Mark& mark = page.marks[sign.mark];
    const graphics::Box& box = mark.box;
    const PageGlyph& text = page.glyphs[sign.text];
    const Look& look = page.looks[text.look];
    const double size = std::max(box.width, box.height) / look.size, rise = (text.y - box.centre().y) / look.size;
    if (text.order - mark.order > threshold::mostStepsToText || isOneOfMany(page.marks, sign.mark) || look.angle != 0 ||
        look.sight != Look::seen || size < threshold::smallestBulletEm || size > threshold::largestBulletEm ||
        rise < threshold::lowestBulletEm || rise > threshold::highestBulletEm)
        return false;
    const double end = asRead({box.x, box.right()}, page.rightToLeft).right;
    const double gap = startOfLine(page, sign.text) - end;
    return gap >= threshold::narrowestBulletGapEm * look.size && gap <= threshold::widestBulletGapEm * look.size;
}

/// The bullets of a list have one colour and stand below each other. A single one has the colour of its text; several
/// that stand alone are the signs of a legend or the places of a map.
class ListFilter {
public:
    ListFilter(const DrawnPage& page, std::span<const Bullet> signs) : page_(page) {
        for (const Bullet& sign : signs) columns_[keyOf(sign)].insert(placeOf(sign));
        for (const Bullet& sign : signs) alone_[signOf(page_.marks[sign.mark])] += !isInColumn(sign);
    }

    bool accepts(const Bullet& sign) const {
        const Mark& mark = page_.marks[sign.mark];
        return isInColumn(sign) ||
               (alone_.at(signOf(mark)) == 1 && onWhite(page_.looks[page_.glyphs[sign.text].look].color) == mark.color);
    }

private:
    using Key = std::pair<std::string_view, std::uint32_t>;  // the sign and its colour

    Key keyOf(const Bullet& sign) const {
        const Mark& mark = page_.marks[sign.mark];
        return {signOf(mark), std::bit_cast<std::uint32_t>(*mark.color)};
    }
    double placeOf(const Bullet& sign) const { return page_.marks[sign.mark].box.centre().x; }

    bool isInColumn(const Bullet& sign) const {
        const std::multiset<double>& places = columns_.at(keyOf(sign));
        const auto second = std::next(places.lower_bound(placeOf(sign) - threshold::samePlace));
        return second != places.end() && *second <= placeOf(sign) + threshold::samePlace;
    }

    const DrawnPage& page_;
    std::map<Key, std::multiset<double>> columns_;
    std::map<std::string_view, int> alone_;
};

std::vector<Bullet> findBullets(const DrawnPage& page) {
    std::vector<Bullet> signs;
    std::uint32_t text = 0;
    for (std::uint32_t number = 0; number < page.marks.size(); ++number) {
        const Mark& mark = page.marks[number];
        if (signOf(mark).empty()) continue;
        while (text < page.glyphs.size() &&
               (page.glyphs[text].order < mark.order || page.textOf(page.glyphs[text]) == " "))
            ++text;
        if (text == page.glyphs.size()) break;
        if (isBullet(page, {number, text})) signs.push_back({number, text});
    }
    const ListFilter lists(page, signs);
    std::erase_if(signs, [&](const Bullet& sign) { return !lists.accepts(sign); });
    return signs;
}

}  // namespace

void readDrawnBullets(DrawnPage& page) {
    LookNumbers looks;
    const std::vector<Bullet> bullets = findBullets(page);
    for (const auto& [number, text] : bullets) {
        Mark& mark = page.marks[number];
        const std::string_view sign = signOf(mark);
        Look look = page.looks[page.glyphs[text].look];
        if (onWhite(look.color) != mark.color) look.color = *mark.color;
        page.glyphs.push_back({.x = static_cast<float>(mark.box.x),
                               .y = page.glyphs[text].y,
                               .advance = static_cast<float>(mark.box.width),
                               .textStart = static_cast<std::uint32_t>(page.text.size()),
                               .textLength = static_cast<std::uint16_t>(sign.size()),
                               .look = looks.numberOf(page.looks, look),
                               .order = mark.order});
        page.text += sign;
        mark.use = Mark::taken;
        const graphics::Box outlined = mark.box.grown(threshold::samePlace);
        for (std::uint32_t next = number + 1; next < page.marks.size() && outlined.contains(page.marks[next].box);
             ++next)
            page.marks[next].use = Mark::taken;
    }
    if (!bullets.empty()) std::ranges::stable_sort(page.glyphs, {}, &PageGlyph::order);
}

}  // namespace folioport::docxrenderer
