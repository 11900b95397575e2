#pragma once

#include <algorithm>
#include <pugixml.hpp>
#include <vector>

namespace folioport::html {

/// With less text, in bytes, a block can't be what wraps a page or a chapter.
inline constexpr std::size_t leastTextOfPage = 3000;

/// Whether a block says nothing about what is in it.
bool isPlainBlock(pugi::xml_node element);

/// Knows where most of a page's text stands. What a window has beside and round it, such as menus and a coloured
/// ground, is not on paper.
class MainText {
public:
    MainText() = default;
    explicit MainText(pugi::xml_node body);

    bool fillsPage() const { return length_ >= leastTextOfPage; }
    /// Whether that block is one of the plain ones that hold most of the text.
    bool isIn(pugi::xml_node block) const { return std::ranges::find(blocks_, block) != blocks_.end(); }
    /// Some of its texts, at equal distances.
    const std::vector<pugi::xml_node>& samples() const { return samples_; }

private:
    std::size_t length_ = 0;
    std::vector<pugi::xml_node> blocks_;  // one in the other
    std::vector<pugi::xml_node> samples_;
};

}  // namespace folioport::html
