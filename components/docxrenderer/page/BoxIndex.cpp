#include "components/docxrenderer/page/BoxIndex.h"

#include <bit>
#include <span>

namespace folioport::docxrenderer {

BoxIndex::BoxIndex(std::vector<Entry> entries) : entries_(std::move(entries)) {
    if (!entries_.empty()) build(1, 0, entries_.size());
}

void BoxIndex::build(std::size_t node, std::size_t begin, std::size_t end) {
    constexpr double rounding = 1e-6;
    const std::span entries = std::span(entries_).subspan(begin, end - begin);
    graphics::Box bounds = entries[0].box;
    Numbers numbers{entries[0].number, entries[0].number};
    for (const Entry& entry : entries) {
        bounds = bounds.joined(entry.box);
        numbers = {std::min<std::int64_t>(numbers.first, entry.number),
                   std::max<std::int64_t>(numbers.last, entry.number)};
    }
    nodes_.resize(std::max(nodes_.size(), node + 1));
    nodes_[node] = {bounds.grown(rounding), numbers};
    if (entries.size() <= entriesOfLeaf) return;

    // Long rules give no hint which way to cut, so the cuts take turns.
    const bool cutsAcross = std::bit_width(node) % 2 == 1;
    const std::size_t middle = (begin + end) / 2;
    std::ranges::nth_element(entries, entries.begin() + (middle - begin), {}, [&](const Entry& entry) {
        return cutsAcross ? entry.box.centre().y : entry.box.centre().x;
    });
    build(2 * node, begin, middle);
    build(2 * node + 1, middle, end);
}

std::vector<std::uint32_t> BoxIndex::touching(const graphics::Box& box) const {
    std::vector<std::uint32_t> numbers;
    any(box, all, [&](const Entry& entry) {
        numbers.push_back(entry.number);
        return false;
    });
    std::ranges::sort(numbers);
    return numbers;
}

}  // namespace folioport::docxrenderer
