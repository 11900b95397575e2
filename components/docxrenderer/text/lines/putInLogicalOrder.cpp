#include "components/docxrenderer/text/lines/putInLogicalOrder.h"

#include <algorithm>
#include <string>

#include <unicode/ubidi.h>

#include "components/docxrenderer/text/characterKinds.h"
#include "platform/text/utf8.h"

namespace folioport::docxrenderer {
namespace {

// Each opening one is followed by its closing one.
constexpr std::string_view mirroredPairs[] = {"(", ")", "[", "]", "{", "}", "<", ">", "«", "»", "‹", "›"};

// One UTF-16 unit that has the cluster's direction.
char16_t unitFor(std::string_view text) {
    const char32_t character = takeCharacter(text);
    if (character <= 0xFFFF) return character;
    return kindOf(character) == CharacterKind::rightToLeft ? u'א' : u'a';
}

std::optional<std::size_t> mirroredNumber(const Cluster& cluster) {
    const auto found = std::ranges::find(mirroredPairs, cluster.text);
    if (!cluster.format.rightToLeft || found == std::end(mirroredPairs)) return std::nullopt;
    return found - mirroredPairs;
}

// Some files name a bracket by its shape, others by its meaning. One that opens has its blank before it.
bool areNamedByShape(const std::vector<Cluster>& clusters) {
    const auto isBlankAt = [&](std::size_t i) { return i >= clusters.size() || clusters[i].text == " "; };
    int votes = 0;
    std::optional<bool> firstCloses;
    for (std::size_t i = 0; i < clusters.size(); ++i) {
        const auto number = mirroredNumber(clusters[i]);
        if (!number) continue;
        const bool closes = *number % 2 == 1;
        if (!firstCloses) firstCloses = closes;
        votes += (isBlankAt(i - 1) - isBlankAt(i + 1)) * (closes ? 1 : -1);
    }
    return votes != 0 ? votes > 0 : firstCloses.value_or(false);
}

}  // namespace

void putInLogicalOrder(std::vector<Cluster>& clusters, bool lineIsRightToLeft) {
    std::u16string units;
    for (const Cluster& cluster : clusters) units += unitFor(cluster.text);

    UErrorCode status = U_ZERO_ERROR;
    const icu::LocalUBiDiPointer bidi(ubidi_open());
    ubidi_setReorderingMode(bidi.getAlias(), UBIDI_REORDER_INVERSE_LIKE_DIRECT);
    ubidi_setPara(bidi.getAlias(), units.data(), units.size(), lineIsRightToLeft, nullptr, &status);
    std::vector<std::int32_t> order(clusters.size());
    ubidi_getVisualMap(bidi.getAlias(), order.data(), &status);
    const UBiDiLevel* levels = ubidi_getLevels(bidi.getAlias(), &status);
    if (U_FAILURE(status)) return;

    std::vector<Cluster> ordered;
    ordered.reserve(clusters.size());
    for (const std::int32_t i : order) ordered.emplace_back(clusters[i]).format.rightToLeft = levels[i] % 2 == 1;
    if (areNamedByShape(ordered)) {
        for (Cluster& cluster : ordered) {
            if (const auto number = mirroredNumber(cluster)) cluster.text = mirroredPairs[*number ^ 1];
        }
    }
    clusters = std::move(ordered);
}

}  // namespace folioport::docxrenderer
