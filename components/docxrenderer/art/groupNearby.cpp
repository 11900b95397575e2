#include "components/docxrenderer/art/groupNearby.h"

namespace folioport::docxrenderer {
namespace {

/// Squares over an area, with a free rim around it. Boxes cover squares, and squares that hang together are a region.
class CoarseGrid {
public:
    CoarseGrid(std::span<const BoxIndex::Entry> entries, double margin)
        : area_(groupAll(entries).box.grown(margin + 2 * squareSize)),
          width_(stepsOf(area_.width) + 1),
          squares_(width_ * (stepsOf(area_.height) + 1)) {
        for (const BoxIndex::Entry& entry : entries) markCorners(entry.box.grown(margin));
        sumCorners();
    }

    /// The regions count from 0, in the order in which they are asked for.
    std::size_t regionAt(graphics::Point place) {
        const std::size_t square = static_cast<std::size_t>((place.y - area_.y) / squareSize) * width_ +
                                   static_cast<std::size_t>((place.x - area_.x) / squareSize);
        if (squares_[square] >= 0) flood(square, ~regionCount_++);
        return ~squares_[square];
    }

private:
    static constexpr double squareSize = 2;

    static std::size_t stepsOf(double length) { return static_cast<std::size_t>(length / squareSize + 0.5); }

    void markCorners(const graphics::Box& box) {
        const std::size_t left = stepsOf(box.x - area_.x), right = stepsOf(box.right() - area_.x);
        const std::size_t top = stepsOf(box.y - area_.y) * width_, bottom = stepsOf(box.bottom() - area_.y) * width_;
        ++squares_[top + left];
        --squares_[top + right];
        --squares_[bottom + left];
        ++squares_[bottom + right];
    }

    /// Leaves in each square how many boxes cover it.
    void sumCorners() {
        for (std::size_t row = width_; row < squares_.size(); row += width_) {
            std::int32_t sum = 0;
            for (std::size_t square = row; square < row + width_; ++square) {
                sum += squares_[square];
                squares_[square] = sum + squares_[square - width_];
            }
        }
    }

    void flood(std::size_t start, std::int32_t label) {
        squares_[start] = label;
        for (std::vector<std::size_t> open{start}; !open.empty();) {
            const std::size_t square = open.back();
            open.pop_back();
            for (const std::size_t next : {square - width_, square + width_, square - 1, square + 1}) {
                if (squares_[next] <= 0) continue;
                squares_[next] = label;
                open.push_back(next);
            }
        }
    }

    graphics::Box area_;
    std::size_t width_;
    std::vector<std::int32_t> squares_;  // negative: the complement of its region
    std::int32_t regionCount_ = 0;
};

}  // namespace

std::vector<Group> groupNearby(std::span<const BoxIndex::Entry> entries, double gap) {
    if (entries.empty()) return {};
    if (entries.size() == 1) return {groupAll(entries)};
    CoarseGrid grid(entries, gap / 2);
    std::vector<Group> groups;
    for (const auto& [box, number] : entries) {
        const std::size_t region = grid.regionAt(box.centre());
        if (region == groups.size()) groups.push_back({box});
        groups[region].box = groups[region].box.joined(box);
        groups[region].numbers.push_back(number);
    }
    return groups;
}

Group groupAll(std::span<const BoxIndex::Entry> entries) {
    Group group{entries.front().box};
    for (const auto& [box, number] : entries) {
        group.box = group.box.joined(box);
        group.numbers.push_back(number);
    }
    return group;
}

}  // namespace folioport::docxrenderer
