#pragma once

#include <deque>
#include <unordered_map>
#include <vector>

namespace folioport::layout {

/// Makes equal styles one object.
template <class Style>
class StylePool {
public:
    explicit StylePool(std::deque<Style>& styles) : styles_(styles) {}

    /// `traits` are some numbers of the style, in which styles often differ.
    const Style* one(Style style, std::initializer_list<std::int64_t> traits) {
        constexpr std::size_t mostAlike = 256;  // bounds the search
        std::size_t hash = 0;
        for (const std::int64_t trait : traits) hash = hash * 1'000'003 + static_cast<std::size_t>(trait);
        std::vector<const Style*>& alike = alike_[hash];
        for (const Style* known : alike)
            if (*known == style) return known;
        const Style* added = &styles_.emplace_back(std::move(style));
        if (alike.size() < mostAlike) alike.push_back(added);
        return added;
    }

private:
    std::deque<Style>& styles_;
    std::unordered_map<std::size_t, std::vector<const Style*>> alike_;
};

}  // namespace folioport::layout
