/*
 * Turns the number of a page transition and its length in seconds into a PDF "Trans" dictionary.
 * The number picks a row of one table, and direction, dimension and motion are written where that
 * row has them.
 */
#include "components/pdfwriter/page/transition.h"

#include <optional>

#include "components/pdfwriter/file/choice.h"
#include "components/pdfwriter/file/tokens.h"

namespace folioport::pdfwriter {

namespace {

struct Transition {
    const char* style;
    std::optional<int> direction;
    const char* dimension = nullptr;
    const char* motion = nullptr;
};

// The index of a row is the kind that callers pass, so another order would change what their
// numbers mean: 4 gives Split with H and O, 16 gives R.
constexpr Transition transitions[] = {
    {"Wipe", 0},
    {"Wipe", 90},
    {"Wipe", 180},
    {"Wipe", 270},
    {"Split", {}, "H", "O"},
    {"Split", {}, "H", "I"},
    {"Split", {}, "V", "O"},
    {"Split", {}, "V", "I"},
    {"Box", {}, nullptr, "O"},
    {"Box", {}, nullptr, "I"},
    {"Blinds", {}, "H"},
    {"Blinds", {}, "V"},
    {"Dissolve"},
    {"Glitter", 0},
    {"Glitter", 270},
    {"Glitter", 315},
    {"R"},
};

}  // namespace

CPdfDict transitionOf(std::int32_t kind, double seconds) {
    // The comparison is false for NaN, so that is refused as well.
    require(seconds >= 0 && isWritable(seconds), CPdfError::invalidTransitionTime);
    const Transition& transition = chosenRow(transitions, kind, CPdfError::invalidSlideShow);
    CPdfDict dictionary{{"Type", Name{"Trans"}}, {"D", seconds}, {"S", Name{transition.style}}};
    // Asks whether there is a direction, not whether it is zero: kind 0 still gets its Di of 0.
    if (transition.direction) dictionary.Add("Di", *transition.direction);
    if (transition.dimension) dictionary.Add("Dm", Name{transition.dimension});
    if (transition.motion) dictionary.Add("M", Name{transition.motion});
    return dictionary;
}

}  // namespace folioport::pdfwriter
