#pragma once

#include <cstddef>
#include <optional>
#include <vector>

namespace folioport::html {

/// Remembers of the last questions whether an element, or one round it, matches some steps of a selector: siblings ask
/// the same one after the other.
class AncestorMatches {
public:
    /// `steps` stands for them, as they always lie at the same place.
    std::optional<bool> find(const void* element, const void* steps) const;
    void keep(const void* element, const void* steps, bool isMatch);

private:
    // By their addresses, which are only compared: what stood there may be gone.
    struct Answer {
        const void* element = nullptr;
        const void* steps = nullptr;
        bool isMatch = false;
    };

    static constexpr int placeBits = 10;
    static constexpr std::size_t placeCount = 1 << placeBits;
    static std::size_t placeOf(const void* element, const void* steps);

    std::vector<Answer> answers_;  // a later question may take the place of an earlier one
};

}  // namespace folioport::html
