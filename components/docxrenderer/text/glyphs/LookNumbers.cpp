#include "components/docxrenderer/text/glyphs/LookNumbers.h"

#include <bit>

namespace folioport::docxrenderer {

std::size_t LookNumbers::Hash::operator()(const Look& look) const {
    constexpr std::size_t prime = 1'000'003;
    std::size_t hash = std::hash<std::string>()(look.family);
    hash = hash * prime + std::hash<double>()(look.size);
    hash = hash * prime + std::hash<double>()(look.angle);
    return hash * prime + std::bit_cast<std::uint32_t>(look.color);
}

std::uint32_t LookNumbers::numberOf(std::vector<Look>& looks, const Look& look) {
    if (looks.empty()) *this = {};
    for (; known_ < looks.size(); ++known_) numbers_.try_emplace(looks[known_], known_);
    const auto [entry, isNew] = numbers_.try_emplace(look, looks.size());
    if (isNew) looks.push_back(look);
    return entry->second;
}

}  // namespace folioport::docxrenderer
