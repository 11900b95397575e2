#include "graphics/fonts/shaping/directions.h"

#include <algorithm>
#include <numeric>

namespace folioport::graphics {
namespace {

// Level 2 is text from left to right within text of the other direction.
enum EmbeddingLevel : std::uint8_t { outerLevel, rightToLeftLevel, innerLevel };

void joinNumbers(std::span<Piece> clusters, const ShapingText& text) {
    constexpr std::u32string_view separators = U".,:/-\u066B\u066C", units = U"%\u066A°$£€";
    const auto isNumber = [&](std::size_t i) { return i < clusters.size() && clusters[i].flow == Piece::Flow::number; };
    for (std::size_t i = 1; i < clusters.size(); ++i) {
        if (!isNumber(i - 1)) continue;
        const char32_t character = text.meaning[clusters[i].start];
        const bool separates = isNumber(i + 1) && separators.find(character) != separators.npos;
        if (separates || units.find(character) != units.npos) clusters[i].flow = Piece::Flow::number;
    }
}

}  // namespace

void assignLevels(std::span<Piece> clusters, const ShapingText& text, Direction direction) {
    const bool baseIsBackward = direction == Direction::rightToLeft;
    const auto levelOf = [&](bool backward) {
        return backward ? rightToLeftLevel : baseIsBackward ? innerLevel : outerLevel;
    };
    joinNumbers(clusters, text);

    bool backward = baseIsBackward;  // of the last letter; towards its neighbours a number counts as that
    auto neutrals = clusters.begin();
    for (auto cluster = clusters.begin(); cluster != clusters.end(); ++cluster) {
        if (cluster->flow == Piece::Flow::neutral) continue;
        const bool before = backward;
        if (cluster->flow != Piece::Flow::number) backward = cluster->flow == Piece::Flow::rightToLeft;
        for (; neutrals != cluster; ++neutrals)
            neutrals->level = levelOf(before == backward ? backward : baseIsBackward);
        cluster->level = cluster->flow == Piece::Flow::number && backward ? innerLevel : levelOf(backward);
        ++neutrals;
    }
    for (; neutrals != clusters.end(); ++neutrals) neutrals->level = levelOf(baseIsBackward);
}

std::vector<std::size_t> visualOrder(std::span<const Piece> pieces) {
    std::vector<std::size_t> order(pieces.size());
    std::iota(order.begin(), order.end(), 0);
    for (const EmbeddingLevel level : {innerLevel, rightToLeftLevel}) {
        const auto isWithin = [&](std::size_t i) { return pieces[i].level >= level; };
        for (auto end = order.begin(); end != order.end();) {
            const auto start = std::find_if(end, order.end(), isWithin);
            end = std::find_if_not(start, order.end(), isWithin);
            std::reverse(start, end);
        }
    }
    return order;
}

}  // namespace folioport::graphics
