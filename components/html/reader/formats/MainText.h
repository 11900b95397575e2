#pragma once

#include <pugixml.hpp>
#include <vector>

#include "components/html/reader/formats/Box.h"

namespace folioport::html {

/// Whether a block says nothing about what is in it.
bool isPlainBlock(pugi::xml_node element);
/// Whether an element has too little text to be what wraps a page or a chapter.
bool isNote(pugi::xml_node element);

/// Knows where most of a page's text stands. What a window has beside and round it, such as menus and a coloured
/// ground, is not on paper.
class MainText {
public:
    MainText() = default;
    explicit MainText(pugi::xml_node body);

    bool fillsPage() const;
    /// Whether that block is one of the plain ones that hold most of the text.
    bool isIn(pugi::xml_node block) const;
    /// Whether the sides of a block are those of a window or the room for a menu beside a long text. Paper has its own.
    bool isAsWideAsPaper(pugi::xml_node block, const Box& box, const Box& outer) const;
    /// Some of its texts, at equal distances.
    const std::vector<pugi::xml_node>& samples() const { return samples_; }

private:
    std::size_t length_ = 0;
    std::vector<pugi::xml_node> blocks_;  // one in the other
    std::vector<pugi::xml_node> samples_;
};

}  // namespace folioport::html
