#include "components/docxrenderer/art/findIllustrations.h"

#include <set>

#include "components/docxrenderer/art/groupNearby.h"
#include "components/docxrenderer/page/pageIndexes.h"
#include "components/docxrenderer/thresholds.h"

namespace folioport::docxrenderer {
namespace {

class IllustrationFinder {
public:
    explicit IllustrationFinder(const DrawnPage& page)
        : page_(page), marks_(indexOfMarks(page)), glyphs_(indexOfGlyphs(page)), isPlaced_(page.marks.size()) {}

    std::vector<Illustration> find() {
        const std::vector<Illustration> pictures = findPictures();
        std::vector<Group> groups = groupArt(pictures);
        std::ranges::stable_sort(groups, std::greater(), [](const Group& group) { return group.box.area(); });

        std::vector<Illustration> illustrations;
        for (const Group& group : groups) illustrations.push_back(pieceOf(group, pictures));
        illustrations.insert(illustrations.end(), pictures.begin(), pictures.end());
        return illustrations;
    }

private:
    bool mayStayPicture(const Mark& mark) const {
        if (!mark.isPicture || mark.use != Mark::art) return false;
        const PlacedPicture& placed = page_.pictures[mark.picture];
        return placed.isAsStored() || mark.hidesBox;
    }

    std::vector<Illustration> findPictures() const {
        const auto count = std::ranges::count_if(page_.marks, [&](const Mark& mark) { return mayStayPicture(mark); });
        if (count == 0 || count > threshold::mostPictures) return {};
        const BoxIndex art = indexOfMarks(page_, [](const Mark& mark) { return mark.use == Mark::art; });
        std::vector<bool> stays(page_.marks.size());
        std::vector<Illustration> pictures;
        for (auto number = static_cast<std::uint32_t>(page_.marks.size()); number-- > 0;) {
            const Mark& mark = page_.marks[number];
            stays[number] =
                mayStayPicture(mark) && !art.any(innerOf(mark.box, threshold::artOverPicture), BoxIndex::after(number),
                                                 [&](const BoxIndex::Entry& over) { return !stays[over.number]; });
            if (stays[number]) pictures.push_back({mark.box, roleOf(mark.box), false, {number}});
        }
        std::ranges::reverse(pictures);
        return pictures;
    }

    std::vector<Group> groupArt(const std::vector<Illustration>& pictures) const {
        std::vector<bool> isPicture(page_.marks.size());
        for (const Illustration& picture : pictures) isPicture[picture.marks.front()] = true;
        std::vector<BoxIndex::Entry> grounds, others;
        for (std::uint32_t number = 0; number < page_.marks.size(); ++number) {
            const Mark& mark = page_.marks[number];
            if (mark.use == Mark::art && !isPicture[number])
                (isGround(mark) ? grounds : others).push_back({mark.box, number});
        }

        std::vector<Group> groups = withInsidesOfFigures(groupNearby(others, threshold::pieceGap));
        if (!grounds.empty()) groups.insert(groups.begin(), groupAll(grounds));
        if (groups.size() <= threshold::mostPieces) return groups;
        others.insert(others.end(), grounds.begin(), grounds.end());
        return {groupAll(others)};
    }

    /// The points of a chart belong to its axes, however far from them; a picture in a framed text doesn't.
    std::vector<Group> withInsidesOfFigures(std::vector<Group> groups) const {
        if (groups.size() < 2) return groups;
        std::vector<BoxIndex::Entry> entries;
        for (const Group& group : groups) {
            const bool isFigure = !fillsPage(group.box) && roleOf(group) == Illustration::figure;
            for (const std::uint32_t number : group.numbers)
                entries.push_back({isFigure ? group.box : page_.marks[number].box, number});
        }
        return groupNearby(entries, threshold::pieceGap);
    }

    /// It shows the pieces behind it too, which have been placed before it.
    Illustration pieceOf(const Group& group, const std::vector<Illustration>& pictures) {
        for (const std::uint32_t number : group.numbers) isPlaced_[number] = true;
        const graphics::Box box = thickened(group.box);
        Illustration piece{.box = box,
                           .role = liesBehind(group, pictures) ? Illustration::backdrop : roleOf(group),
                           .isPiece = true,
                           .marks = marks_.touching(box)};
        std::erase_if(piece.marks, [&](std::uint32_t number) {
            const Mark& mark = page_.marks[number];
            const bool isShadingUnder = mark.use == Mark::taken && mark.box.contains(group.box);
            return !isPlaced_[number] && mark.use != Mark::paper && !isShadingUnder;
        });
        return piece;
    }

    /// Word processors stretch a very thin picture, so a lone rule gets a margin.
    graphics::Box thickened(const graphics::Box& box) const {
        const graphics::Point centre = box.centre();
        const graphics::Box least = graphics::Box{centre.x, centre.y}.grown(threshold::thinnestFigure / 2);
        return box.joined(least).intersection(page_.box());
    }

    /// The ground of a page with text; the frame or the shadow of a picture.
    bool liesBehind(const Group& group, const std::vector<Illustration>& pictures) const {
        const auto isGroundMark = [&](std::uint32_t number) { return isGround(page_.marks[number]); };
        if (std::ranges::all_of(group.numbers, isGroundMark) && glyphs_.any(group.box)) return true;
        return std::ranges::any_of(pictures, [&](const Illustration& picture) {
            const double shared = picture.box.intersection(group.box).area();
            return shared > threshold::framedShare * std::max(picture.box.area(), group.box.area());
        });
    }

    /// A diagram of many shapes or bars is a figure although it is full of labels.
    Illustration::Role roleOf(const Group& group) const {
        if (group.box.area() >= threshold::largestDiagramShare * page_.box().area()) return roleOf(group.box);
        std::ptrdiff_t shapes = 0, bars = 0;
        std::set<std::pair<long, long>> sizesOfBars;
        for (const std::uint32_t number : group.numbers) {
            const Mark& mark = page_.marks[number];
            shapes += mark.kind == Mark::shape;
            if (mark.kind != Mark::rectangle || mark.isPicture || glyphs_.any(mark.box)) continue;
            ++bars;
            sizesOfBars.emplace(mark.box.width, mark.box.height);
        }
        const bool hasBars =
            bars >= threshold::leastDiagramShapes && std::ssize(sizesOfBars) >= threshold::leastDiagramBars;
        const bool isDiagram = shapes >= threshold::leastDiagramShapes || hasBars;
        return roleOf(group.box, isDiagram ? threshold::diagramTextShare : threshold::backdropTextShare);
    }

    Illustration::Role roleOf(const graphics::Box& box, double textShare = threshold::backdropTextShare) const {
        if (std::min(box.width, box.height) < threshold::thinnestFigure) return Illustration::backdrop;
        double areaLeft = textShare * box.area();
        const bool hasMuchText = glyphs_.any(box, BoxIndex::all, [&](const BoxIndex::Entry& glyph) {
            return (areaLeft -= glyph.box.intersection(box).area()) < 0;
        });
        return hasMuchText ? Illustration::backdrop : Illustration::figure;
    }

    bool fillsPage(const graphics::Box& box) const { return box.area() > threshold::groundShare * page_.box().area(); }
    bool isGround(const Mark& mark) const { return !mark.isPicture && fillsPage(mark.box); }

    const DrawnPage& page_;
    BoxIndex marks_;
    BoxIndex glyphs_;
    std::vector<bool> isPlaced_;  // of each mark: a piece holds it
};

}  // namespace

std::vector<Illustration> findIllustrations(const DrawnPage& page) {
    if (std::ranges::count(page.marks, Mark::art, &Mark::use) == 0) return {};
    return IllustrationFinder(page).find();
}

}  // namespace folioport::docxrenderer
