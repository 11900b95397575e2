/*
 * Tells the grounds of a page from its diagrams, and lets the diagrams grow over their labels.
 * Each illustration is first tested as a ground or layout and, if it is one, becomes a backdrop; a
 * remaining piece with enough bare curves or bars gets a box that includes its legend and labels,
 * unless that would cut into running text. It then takes the text inside out of the page's glyphs
 * and swallows the illustrations inside. Labels and indexes are built once at the start, so later
 * illustrations are still judged by text that an earlier one has taken.
 */
#include "components/docxrenderer/art/completeFigures.h"

#include <algorithm>
#include <array>
#include <bit>
#include <functional>
#include <map>
#include <optional>
#include <set>

#include "components/docxrenderer/page/pageIndexes.h"
#include "components/docxrenderer/text/findLines.h"
#include "components/docxrenderer/text/lineText.h"
#include "components/docxrenderer/thresholds.h"

namespace folioport::docxrenderer {
namespace {

/// The text between two tabs, as something that a figure may take in.
struct Label {
    graphics::Box box;
    double size = 0;
    // Only short labels can be taken in; a long one that touches the grown box keeps the figure
    // from growing.
    bool isShort = false;
    bool isInRow = false;  // of several
};

std::vector<Label> labelsOf(const std::vector<Line>& lines) {
    std::vector<Label> labels;
    for (const Line& line : lines) {
        // A line that isn't level is one short label whatever its length. It is in no row, so it
        // can be taken in beside a figure but not as a label below it.
        if (line.kind != Line::level) {
            labels.push_back({line.box, line.size, true});
            continue;
        }
        for (const Segment& segment : line.segments) {
            // A segment that ends in a colon counts as long, however narrow it is, so no figure
            // grows over it.
            const bool isShort = segment.width() < threshold::columnSegmentEm * line.size &&
                                 !segment.runs.back().text.ends_with(':');  // a form's
            labels.push_back({{segment.left, line.box.y, segment.width(), line.box.height},
                              line.size,
                              isShort,
                              line.segments.size() > 1});
        }
    }
    return labels;
}

bool mayBeDiagram(const DrawnPage& page, const Illustration& illustration) {
    const graphics::Box& box = illustration.box;
    // The shorter side must reach the least size, so a long thin strip is no diagram, and a piece
    // that fills too much of the page is none either.
    return illustration.isPiece && illustration.role == Illustration::figure &&
           std::min(box.width, box.height) >= threshold::smallestDiagram &&
           box.area() <= threshold::largestDiagramShare * page.box().area();
}

/// Of those that stand in the document by themselves.
bool holdsPicture(const Illustration& piece, const std::vector<Illustration>& all) {
    return piece.isPiece && piece.role == Illustration::figure &&
           std::ranges::any_of(
               all, [&](const Illustration& other) { return !other.isPiece && piece.box.contains(other.box); });
}

/// Of those that stand in the document by themselves.
BoxIndex indexOfPictures(const std::vector<Illustration>& all) {
    std::vector<BoxIndex::Entry> pictures;
    for (std::uint32_t number = 0; number < all.size(); ++number)
        if (!all[number].isPiece) pictures.push_back({all[number].box, number});
    return BoxIndex(std::move(pictures));
}

// Works on the content in place and refers to it and to the page, so both must outlive it. Meant
// for one call of complete(), as the labels and indexes aren't renewed when text is taken.
class FigureCompleter {
public:
    FigureCompleter(const DrawnPage& page, PageContent& content)
        : page_(page),
          content_(content),
          labels_(labelsOf(findLines(page, content.glyphs))),
          glyphs_(indexOfGlyphs(page)),
          pictures_(indexOfPictures(content.illustrations)) {}

    void complete() {
        std::vector<Illustration>& all = content_.illustrations;
        for (std::size_t i = 0; i < all.size(); ++i) {
            // This comes before the test for a diagram, which a backdrop fails by its role.
            if (isGround(all[i]) || isLayout(all[i])) all[i].role = Illustration::backdrop;
            if (!isDiagram(all[i])) continue;
            const graphics::Box whole = boxWithLabels(all[i]);
            // All or nothing: if the grown box would meet other text, the figure keeps its old box
            // and its labels stay in the page's text.
            if (!holdsOnlyLabels(whole)) continue;
            // The new box must be set first, since takeText gathers the glyphs by it.
            all[i].box = whole;
            takeText(all[i]);
            // Emptied marks only flag an illustration for removal; erasing it here would shift the
            // numbers that both loops run over.
            for (std::size_t other = 0; other < all.size(); ++other)
                if (other != i && whole.contains(all[other].box)) all[other].marks.clear();  // it is painted in
        }
        // Those that came without marks go here too.
        std::erase_if(all, [](const Illustration& illustration) { return illustration.marks.empty(); });
    }

private:
    /// Nothing but frames, rules, icons before texts, and what lies under texts and pictures.
    bool isGround(const Illustration& piece) const {
        if (!piece.isPiece || piece.role != Illustration::figure || hasLabelledBars(piece)) return false;
        const graphics::Box& box = piece.box;
        // A small piece is a sign rather than a ground. The box is shrunk first, so that text or a
        // picture that only meets its edge doesn't count as lying on it.
        if (std::max(box.width, box.height) <= threshold::largestSign || !liesUnder(innerOf(box, threshold::ruleGap)))
            return false;
        // Joined in a pass of its own, because a shadow is measured against the whole of what is
        // drawn and may come before it in the marks.
        std::optional<graphics::Box> drawn;  // without pictures
        for (const std::uint32_t number : piece.marks) {
            const Mark& mark = page_.marks[number];
            if (mark.use == Mark::art && !mark.isPicture) drawn = drawn ? drawn->joined(mark.box) : mark.box;
        }
        // A piece of pictures alone has nothing that could throw a shadow, and is no ground.
        if (!drawn) return false;
        std::vector<BoxIndex::Entry> grounds;
        std::vector<const Mark*> icons;
        for (const std::uint32_t number : piece.marks) {
            const Mark& mark = page_.marks[number];
            if (mark.use != Mark::art) continue;
            // One picture that is no shadow, or one rule that parts no texts, is enough to make
            // the piece something other than a ground.
            if (mark.isPicture || mark.isRule()) {
                if (mark.isPicture ? !isShadow(mark, *drawn) : !partsTexts(mark, box)) return false;
            } else if (mark.isBox && liesUnder(innerOf(mark.box, threshold::ruleGap))) {
                grounds.push_back({mark.box, number});
            } else if (std::max(mark.box.width, mark.box.height) <= threshold::largestSign) {
                icons.push_back(&mark);
            } else {
                return false;
            }
        }
        // A piece without icons passes, as the test holds for an empty list.
        return areIcons(icons, BoxIndex(std::move(grounds)));
    }

    /// As those of an address in a box: they have one colour, and the texts behind them begin below or beside each
    /// other. The signs of a legend have several colours, those of a map stand anywhere, and an arrow leads to another
    /// box.
    bool areIcons(const std::vector<const Mark*>& signs, const BoxIndex& grounds) const {
        std::vector<std::pair<long, long>> places;
        std::map<long, int> columns, rows;
        for (const Mark* sign : signs) {
            // Each sign needs a text behind it and the colour of the first sign.
            const std::optional<graphics::Point> text = textBehind(sign->box);
            if (!text || sign->color != signs.front()->color) return false;
            bool isInBox = false;
            // The query is a box without size at the start of the text. A ground that holds both
            // text and sign is noted and the search goes on; one that holds the text but not the
            // sign counts as another box, to which the sign would lead.
            const bool isInAnother = grounds.any({text->x, text->y}, BoxIndex::all, [&](const BoxIndex::Entry& ground) {
                const bool holdsBoth = ground.box.contains(sign->box);
                isInBox |= holdsBoth;
                return !holdsBoth;
            });
            if (!isInBox || isInAnother) return false;
            // Rounded to whole points, so that starts at 71.8 and 72.2 fall into the same column,
            // 72.
            const auto [x, y] = places.emplace_back(std::lround(text->x), std::lround(text->y));
            ++columns[x], ++rows[y];
        }
        // Each text must share its column or row with another, unless there is just one. Starts at
        // (72, 100), (72, 120) and (300, 100) pass: column 72 and row 100 both count two. With
        // (300, 140) as the third, its column and row count one each, and all the signs are
        // refused.
        return signs.size() == 1 || std::ranges::all_of(places, [&](const auto& place) {
                   return columns[place.first] > 1 || rows[place.second] > 1;
               });
    }

    /// Where the text right behind a sign begins.
    std::optional<graphics::Point> textBehind(const graphics::Box& sign) const {
        const double reach = threshold::largestSign / 2;
        std::optional<graphics::Point> start;
        // Looks along a line at half the height of the sign, from its right edge onwards, or up to
        // its left edge on a page that runs from right to left.
        glyphs_.any({page_.rightToLeft ? sign.x - reach : sign.right(), sign.centre().y, reach}, BoxIndex::all,
                    [&](const BoxIndex::Entry& entry) {
                        const PageGlyph& glyph = page_.glyphs[entry.number];
                        const double x = page_.rightToLeft ? entry.box.right() : entry.box.x;
                        const bool isNearer = !start || (page_.rightToLeft ? x > start->x : x < start->x);
                        if (isNearer && page_.textOf(glyph) != " ") start = {x, glyph.y};
                        // Never a match, so that all glyphs in reach are visited and the nearest
                        // is found; they come in no order that could be relied on here.
                        return false;
                    });
        return start;
    }

    bool liesUnder(const graphics::Box& box) const {
        // Any glyph that touches the box will do, but a picture must lie wholly inside: one that
        // merely overlaps doesn't rest on it.
        return glyphs_.any(box) || pictures_.any(box, BoxIndex::all, [&](const BoxIndex::Entry& picture) {
            return box.contains(picture.box);
        });
    }

    /// Text stands beside it, while a line that joins the boxes of a diagram has none.
    bool partsTexts(const Mark& rule, const graphics::Box& piece) const {
        if (!innerOf(piece, threshold::pieceGap).contains(rule.box.centre())) return true;  // a side of the frame
        // A level rule is tested over the full height of the piece, an upright one over its full
        // width. A level rule from x 100 to 300, in a piece from y 50 to 350, looks for text in
        // the whole strip between these four sides.
        return glyphs_.any(rule.kind == Mark::levelRule
                               ? graphics::Box{rule.box.x, piece.y, rule.box.width, piece.height}
                               : graphics::Box{piece.x, rule.box.y, piece.width, rule.box.height});
    }

    /// It reaches a little beyond the box that throws it, and shines through.
    bool isShadow(const Mark& picture, const graphics::Box& box) const {
        return page_.pictures[picture.picture].picture->mask && picture.box.contains(box) &&
               box.grown(threshold::widestShadow).contains(picture.box);
    }

    /// They begin on one line, and have several lengths. Patches of many colours are alike.
    bool hasLabelledBars(const Illustration& piece) const {
        // Keyed by direction, common base line and thickness, with the different lengths as
        // values. Rectangles that end at 400, are 20 wide and 50, 80 and 120 high give three
        // lengths under {0, 400, 20}; a row of equal buttons gives just one.
        std::map<std::array<long, 3>, std::set<long>> lengths;
        std::set<std::uint32_t> colors;
        for (const std::uint32_t number : piece.marks) {
            const Mark& mark = page_.marks[number];
            if (mark.kind != Mark::rectangle || mark.use != Mark::art) continue;
            const graphics::Box& box = mark.box;
            // Each rectangle is entered twice, as an upright bar on its bottom edge and as a level
            // one from its left edge, since its direction isn't known.
            lengths[{0, std::lround(box.bottom()), std::lround(box.width)}].insert(std::lround(box.height));
            lengths[{1, std::lround(box.x), std::lround(box.height)}].insert(std::lround(box.width));
            if (mark.color) colors.insert(std::bit_cast<std::uint32_t>(*mark.color));
        }
        // Enough colours suffice by themselves, even when all patches have the same size.
        return std::ssize(colors) >= threshold::leastDiagramShapes ||
               std::ranges::any_of(
                   lengths, [](const auto& bars) { return std::ssize(bars.second) >= threshold::leastDiagramBars; });
    }

    /// The ground, frames and buttons of a flyer, with pictures and sentences over them.
    bool isLayout(const Illustration& piece) const {
        // A chart with a picture in it isn't a layout, because it has the marks of a diagram.
        // Without a longer text on it, the piece remains a figure as well.
        return holdsPicture(piece, content_.illustrations) && !hasDiagramMarks(piece) &&
               std::ranges::any_of(labels_, [&](const Label& label) {
                   return !label.isShort && piece.box.contains(label.box.centre());
               });
    }

    bool isDiagram(const Illustration& illustration) const {
        return mayBeDiagram(page_, illustration) && hasDiagramMarks(illustration);
    }

    /// Curves, arrows, and bars of several sizes; unlike fields, buttons and cells they have no text on them.
    bool hasDiagramMarks(const Illustration& illustration) const {
        const graphics::Box& box = illustration.box;
        std::ptrdiff_t shapes = 0, bare = 0;
        std::set<std::pair<long, long>> sizesOfBars;
        for (const std::uint32_t number : illustration.marks) {
            // A mark that fills much of the box, or whose centre lies near its edge, is taken for
            // a frame and proves nothing about the content.
            const Mark& mark = page_.marks[number];
            const bool isFrame = mark.box.area() > threshold::framedShare * box.area() ||
                                 !innerOf(box, threshold::pieceGap).contains(mark.box.centre());
            if (mark.kind == Mark::glyph || mark.isPicture || isFrame || glyphs_.any(mark.box)) continue;
            ++bare;
            shapes += mark.kind == Mark::shape;
            // Sizes are cut to whole numbers, so bars of 20.3 by 50.1 and 20.9 by 50.8 count as
            // one size.
            if (mark.kind == Mark::rectangle) sizesOfBars.emplace(mark.box.width, mark.box.height);
        }
        // Signs of the legend are illustrations of their own. They help to reach the least number
        // of marks, but not the number of shapes or sizes of bars.
        const auto signs = std::ranges::count_if(content_.illustrations,
                                                 [&](const Illustration& sign) { return isSignOf(box, sign); });
        return bare + signs >= threshold::leastDiagramMarks &&
               (shapes >= threshold::leastDiagramBars || std::ssize(sizesOfBars) >= threshold::leastDiagramBars);
    }

    graphics::Box boxWithLabels(const Illustration& figure) const {
        const graphics::Box& plot = figure.box;
        graphics::Box whole = plot;
        // Signs are measured from the plot, not from the box as it grows, so the result doesn't
        // depend on their order.
        for (const Illustration& sign : content_.illustrations)
            if (isSignOf(plot, sign)) whole = whole.joined(sign.box);
        // Fixed before the labels are added. If they were measured from the growing box, each
        // label taken in would bring the next within reach, and the figure could creep across the
        // page.
        const graphics::Box withSigns = whole;
        for (const Label& label : labels_)
            if (label.isShort && (standsBeside(withSigns, label) || standsBelow(plot, label)))
                whole = whole.joined(label.box.grown(1));
        return whole.intersection(page_.box());
    }

    /// Of its legend.
    bool isSignOf(const graphics::Box& plot, const Illustration& sign) const {
        const double reach = threshold::legendShare * plot.width;
        // Wider than the plot on both sides but no higher, so signs above or below it aren't part
        // of the legend.
        const graphics::Box around{plot.x - reach, plot.y, plot.width + 2 * reach, plot.height};
        return sign.isPiece && std::max(sign.box.width, sign.box.height) <= threshold::largestSign &&
               around.contains(sign.box);
    }

    static bool standsBeside(const graphics::Box& figure, const Label& label) {
        // A label that lies on the figure passes as well, which matters where it overhangs the
        // edge. Its middle may be up to its own size above or below the figure, as with the
        // outermost numbers of an axis.
        const double reach = threshold::labelGapEm * label.size, middle = label.box.centre().y;
        return middle > figure.y - label.size && middle < figure.bottom() + label.size &&
               label.box.x < figure.right() + reach && label.box.right() > figure.x - reach;
    }

    /// A row of them; a single one is a caption.
    static bool standsBelow(const graphics::Box& plot, const Label& label) {
        const double reach = threshold::labelGapEm * label.size;
        // The label may begin slightly above the bottom edge: with a size of 10 and a plot that
        // ends at 400, anything below 390 will do, up to the reach beyond 400. Its whole width
        // must lie within the reach, so a line that runs on past the plot isn't taken.
        return label.isInRow && label.box.y > plot.bottom() - label.size && label.box.y < plot.bottom() + reach &&
               label.box.x > plot.x - reach && label.box.right() < plot.right() + reach;
    }

    bool holdsOnlyLabels(const graphics::Box& box) const {
        return std::ranges::all_of(labels_, [&](const Label& label) {
            // Even a short label refuses the box if it is cut by the edge with its centre outside,
            // since its glyphs would be split between figure and page.
            return label.box.intersection(box).isEmpty() || (label.isShort && box.contains(label.box.centre()));
        });
    }

    /// A text that is too long to be told in place of a picture stays one.
    void takeText(Illustration& figure) {
        // Blanks are taken too, so that none stay behind in the flowing text. Copying and erasing
        // share this test, so what leaves the page is just what was read.
        const auto isIn = [&](std::uint32_t number) {
            const PageGlyph& glyph = page_.glyphs[number];
            return page_.looks[glyph.look].sight == Look::seen && figure.box.contains(boxOf(page_, glyph).centre());
        };
        GlyphNumbers taken;
        std::ranges::copy_if(content_.glyphs, std::back_inserter(taken), isIn);
        std::size_t words = 0;
        std::string text;
        for (const Line& line : findLines(page_, taken)) {
            words += line.words.size();
            if (!text.empty()) text += ' ';
            text += textOf(line);
        }
        // Nothing has been changed up to here: the glyphs leave the page only together with the
        // text being given to the figure, so it is neither lost nor told twice. The grown box
        // stays in either case.
        if (words > threshold::mostLabelWords) return;
        figure.text = std::move(text);
        std::erase_if(content_.glyphs, isIn);
    }

    const DrawnPage& page_;
    PageContent& content_;
    // Of the page's flowing text at the start, including what figures have taken since.
    std::vector<Label> labels_;
    BoxIndex glyphs_;  // of the whole page
    BoxIndex pictures_;
};

}  // namespace

// Finding the lines and indexing the page is spared when no piece is a figure; the illustrations
// then stay as they are, even any without marks.
void completeFigures(const DrawnPage& page, PageContent& content) {
    const auto& all = content.illustrations;
    const auto isFigure = [](const auto& one) { return one.isPiece && one.role == Illustration::figure; };
    if (std::ranges::any_of(all, isFigure)) FigureCompleter(page, content).complete();
}

}  // namespace folioport::docxrenderer
