#pragma once

#include <memory>
#include <pugixml.hpp>
#include <string>
#include <string_view>

#include "components/html/css/ComputedStyle.h"
#include "components/html/css/selectors/Selector.h"

namespace folioport::html {

class PageTree;
class Resources;

/// Gives the elements of a page, or of all pages of a book, their styles. A sheet is parsed once, and every style stays
/// where it is for as long as the cascade lives.
class Cascade {
public:
    Cascade();
    ~Cascade();

    /// Replaces the sheets of the page before by those of `page`: its `link` and `style` elements and their imports.
    /// `address` is the page's own, as `resources` know it.
    void beginPage(const PageTree& page, const std::string& address, const Resources& resources);

    /// The parent style of a root element.
    const ComputedStyle& initialStyle() const;
    const ComputedStyle& styleOf(pugi::xml_node element, const ComputedStyle& parent);
    /// Of the text that sheets add before or behind that of an element; null where they add none that is seen. `style`
    /// is the element's own.
    const ComputedStyle* styleOfText(Part part, pugi::xml_node element, const ComputedStyle& style);
    /// The floats that an element reaches past, which sheets say by an empty text behind its own.
    Clear clearedBehind(pugi::xml_node element, const ComputedStyle& style);
    /// Of an element without attributes, as "p" or "h2", if it stood directly in the page's body.
    const ComputedStyle& styleInBody(std::string_view elementName);

    /// What "@page" says of the pages with that name; of all pages for an empty one.
    const ComputedStyle& styleOfPaper(const std::string& pageName);

private:
    struct State;
    std::unique_ptr<State> state_;
};

}  // namespace folioport::html
