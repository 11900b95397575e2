#include "components/html/css/selectors/AncestorMatches.h"

#include <cstdint>

namespace folioport::html {

std::optional<bool> AncestorMatches::find(const void* element, const void* steps) const {
    if (answers_.empty()) return std::nullopt;
    const Answer& answer = answers_[placeOf(element, steps)];
    if (answer.element != element || answer.steps != steps) return std::nullopt;
    return answer.isMatch;
}

void AncestorMatches::keep(const void* element, const void* steps, bool isMatch) {
    answers_.resize(placeCount);
    answers_[placeOf(element, steps)] = {element, steps, isMatch};
}

std::size_t AncestorMatches::placeOf(const void* element, const void* steps) {
    constexpr std::uint64_t prime = 0x9E37'79B9'7F4A'7C15;
    const std::uint64_t mixed =
        (reinterpret_cast<std::uintptr_t>(element) * prime) ^ reinterpret_cast<std::uintptr_t>(steps);
    return (mixed * prime) >> (64 - placeBits);
}

}  // namespace folioport::html
