#include "components/docxrenderer/text/lines/putInLogicalOrder.h"

#include <algorithm>
#include <optional>
#include <span>

#include <unicode/uchar.h>

#include "components/docxrenderer/text/characterKinds.h"
#include "platform/text/utf8.h"

namespace folioport::docxrenderer {
namespace {

// Each opening one is followed by its closing one.
constexpr std::string_view mirroredPairs[] = {"(", ")", "[", "]", "{", "}", "<", ">", "«", "»", "‹", "›"};

std::optional<std::size_t> mirroredNumber(const Cluster& cluster) {
    const auto found = std::ranges::find(mirroredPairs, cluster.text);
    if (!cluster.format.rightToLeft || found == std::end(mirroredPairs)) return std::nullopt;
    return found - mirroredPairs;
}

// Some files name a bracket by its shape, others by its meaning. One that opens has its blank before it, one that
// closes a blank or the sign that ends a sentence behind it.
bool areNamedByShape(const std::vector<Cluster>& clusters) {
    const auto isBlankAt = [&](std::size_t i) { return i >= clusters.size() || clusters[i].text == " "; };
    const auto endsBefore = [&](std::size_t i) { return isBlankAt(i) || isSentenceSign(clusters[i].text); };
    int votes = 0;
    std::optional<bool> firstCloses;
    for (std::size_t i = 0; i < clusters.size(); ++i) {
        const auto number = mirroredNumber(clusters[i]);
        if (!number) continue;
        const bool closes = *number % 2 == 1;
        if (!firstCloses) firstCloses = closes;
        votes += (isBlankAt(i - 1) - endsBefore(i + 1)) * (closes ? 1 : -1);
    }
    return votes != 0 ? votes > 0 : firstCloses.value_or(false);
}

/// Reads a line whose clusters stand from the left, against the way in which Unicode's rules lay it out. They lay out
/// several texts alike, as "Windows 10" and "10 Windows" behind a Hebrew word; then a Latin piece is as long as reads
/// well.
class VisualLine {
public:
    explicit VisualLine(std::span<const Cluster> clusters) : clusters_(clusters) {
        directions_.reserve(clusters.size());
        ordered_.reserve(clusters.size());
        for (const Cluster& cluster : clusters) {
            std::string_view text = cluster.text;
            directions_.push_back(u_charDirection(takeCharacter(text)));
        }
    }

    std::vector<Cluster> read(bool fromRight) {
        fromRight ? readFromRight({0, clusters_.size()}) : readFromLeft();
        return std::move(ordered_);
    }

private:
    struct Piece {
        std::size_t begin, end;
    };

    bool isSign(std::size_t i, std::string_view signs) const {
        return i < clusters_.size() && clusters_[i].text.size() == 1 && signs.find(clusters_[i].text[0]) != signs.npos;
    }
    bool isBracket(std::size_t i) const { return isSign(i, "()[]{}"); }
    bool isLatin(std::size_t i) const { return directions_[i] == U_LEFT_TO_RIGHT; }
    bool isArabic(std::size_t i) const { return directions_[i] == U_RIGHT_TO_LEFT_ARABIC; }
    bool isLeftwards(std::size_t i) const { return directions_[i] == U_RIGHT_TO_LEFT || isArabic(i); }
    bool isDigit(std::size_t i) const {
        return directions_[i] == U_EUROPEAN_NUMBER || directions_[i] == U_ARABIC_NUMBER;
    }

    void add(std::size_t i, bool rightToLeft) { ordered_.emplace_back(clusters_[i]).format.rightToLeft = rightToLeft; }

    void readFromLeft() {
        for (std::size_t i = 0; i < clusters_.size();) {
            if (!isLeftwards(i)) {
                add(i++, false);
                continue;
            }
            const Piece piece = leftwardsPieceAt(i);
            ordered_.resize(ordered_.size() - (i - piece.begin));
            readFromRight(piece);
            i = piece.end;
        }
    }

    /// From the first to the last letter that is read so, with the partner of a bracket between them.
    Piece leftwardsPieceAt(std::size_t begin) const {
        std::size_t end = begin, brackets = 0, bracketsInside = 0;
        for (std::size_t i = begin; i < clusters_.size() && !isLatin(i); ++i) {
            brackets += isBracket(i);
            if (!isLeftwards(i)) continue;
            end = i + 1;
            bracketsInside = brackets;
        }
        if (bracketsInside % 2 == 0) return {begin, end};
        if (begin > 0 && isBracket(begin - 1)) return {begin - 1, end};
        return {begin, end + isBracket(end)};
    }

    void readFromRight(Piece line) {
        std::vector<Piece> latin = latinPiecesOf(line);
        bool followsArabic = false;
        for (std::size_t end = line.end; end > line.begin;) {
            std::size_t begin = end;
            if (!latin.empty() && latin.back().end == end) {
                begin = latin.back().begin;
                latin.pop_back();
                followsArabic = false;
            } else {
                begin = beginOfNumber({line.begin, end}, followsArabic);
            }
            for (std::size_t i = begin; i < end; ++i) add(i, false);
            if (begin == end) {
                add(--begin, true);
                if (isLeftwards(begin)) followsArabic = isArabic(begin);
            }
            end = begin;
        }
    }

    std::vector<Piece> latinPiecesOf(Piece line) const {
        std::vector<Piece> pieces;
        for (std::size_t i = line.begin; i < line.end; ++i) {
            if (!isLatin(i)) continue;
            const std::size_t begin = beginOfNumber({pieces.empty() ? line.begin : pieces.back().end, i}, false);
            pieces.push_back({begin, endOfLatin(i, line.end)});
            i = pieces.back().end - 1;
        }
        return pieces;
    }

    /// It takes whole pairs of brackets, and numbers unless a sign before them has its blank on the wrong side.
    std::size_t endOfLatin(std::size_t begin, std::size_t limit) const {
        constexpr std::size_t longestGap = 100;
        std::size_t end = begin + 1;
        int depth = 0;
        bool readsWell = true;
        for (std::size_t i = end; i < limit && i - end < longestGap && !isLeftwards(i); ++i) {
            const bool closes = isSign(i, ")]}");
            depth += isSign(i, "([{") - closes;
            if (depth < 0) break;
            readsWell = isLatin(i) || (readsWell && !(isSign(i, ",.;:!?") && isSign(i - 1, " ")));
            // The signs of units belong to the number that they touch.
            const bool isUnit = i == end && directions_[i] == U_EUROPEAN_NUMBER_TERMINATOR &&
                                (isDigit(i - 1) || directions_[i - 1] == U_EUROPEAN_NUMBER_TERMINATOR);
            if (depth == 0 && readsWell && (isLatin(i) || isDigit(i) || closes || isUnit)) end = i + 1;
        }
        return end;
    }

    /// Of the number that the piece ends with, else the end. Behind an Arabic letter a number has neither a minus nor
    /// a currency, and its percent sign stands on its left; on its right, somebody has set both from the left.
    std::size_t beginOfNumber(Piece piece, bool followsArabic) const {
        const auto beforeUnits = [&](std::size_t end) {
            constexpr std::size_t mostUnits = 3;
            std::size_t begin = end;
            while (!followsArabic && begin > piece.begin && end - begin < mostUnits &&
                   directions_[begin - 1] == U_EUROPEAN_NUMBER_TERMINATOR)
                --begin;
            return begin;
        };
        const auto joinsDigits = [&](std::size_t i) {
            return directions_[i] == U_COMMON_NUMBER_SEPARATOR ||
                   (directions_[i] == U_EUROPEAN_NUMBER_SEPARATOR && !followsArabic);
        };
        const std::string_view last = piece.begin < piece.end ? clusters_[piece.end - 1].text : "";
        std::size_t begin = last == "%" || last == "٪" ? piece.end - 1 : beforeUnits(piece.end);
        if (begin == piece.begin || !isDigit(begin - 1)) return piece.end;
        while (begin > piece.begin && isDigit(begin - 1)) {
            --begin;
            if (begin > piece.begin + 1 && joinsDigits(begin - 1) && isDigit(begin - 2)) --begin;
        }
        return beforeUnits(begin);
    }

    std::span<const Cluster> clusters_;
    std::vector<UCharDirection> directions_;
    std::vector<Cluster> ordered_;
};

}  // namespace

void putInLogicalOrder(std::vector<Cluster>& clusters, bool lineIsRightToLeft) {
    std::vector<Cluster> ordered = VisualLine(clusters).read(lineIsRightToLeft);
    if (areNamedByShape(ordered)) {
        for (Cluster& cluster : ordered) {
            if (const auto number = mirroredNumber(cluster)) cluster.text = mirroredPairs[*number ^ 1];
        }
    }
    clusters = std::move(ordered);
}

}  // namespace folioport::docxrenderer
