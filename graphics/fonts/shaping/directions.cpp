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

// Both of a pair go against the whole only if all letters within do, and the last one before them too.
void pairBrackets(std::span<Piece> clusters, const ShapingText& text, Piece::Flow base) {
    constexpr std::u32string_view opening = U"([{", closing = U")]}";
    struct OpenBracket {
        Piece* cluster;
        std::size_t kind;
        Piece::Flow before;
    };
    std::vector<OpenBracket> open;
    Piece::Flow last = base;
    std::size_t endOfLastBaseLetter = 0;
    for (Piece& cluster : clusters) {
        const char32_t character = text.meaning[cluster.start];
        if (cluster.flow == Piece::Flow::leftToRight || cluster.flow == Piece::Flow::rightToLeft) {
            last = cluster.flow;
            if (last == base) endOfLastBaseLetter = cluster.end;
        } else if (const std::size_t kind = opening.find(character); kind != opening.npos) {
            open.push_back({&cluster, kind, last});
        } else if (!open.empty() && character == closing[open.back().kind]) {
            const OpenBracket& pair = open.back();
            cluster.flow = pair.cluster->flow = endOfLastBaseLetter > pair.cluster->start ? base : pair.before;
            open.pop_back();
        }
    }
}

}  // namespace

void assignLevels(std::span<Piece> clusters, const ShapingText& text, Direction direction) {
    const bool baseIsBackward = direction == Direction::rightToLeft;
    const auto levelOf = [&](bool backward) {
        return backward ? rightToLeftLevel : baseIsBackward ? innerLevel : outerLevel;
    };
    joinNumbers(clusters, text);
    pairBrackets(clusters, text, baseIsBackward ? Piece::Flow::rightToLeft : Piece::Flow::leftToRight);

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
