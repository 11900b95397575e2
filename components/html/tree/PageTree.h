#pragma once

#include <memory>
#include <pugixml.hpp>
#include <string>
#include <string_view>

namespace folioport::html {

/// What is known of a page besides its bytes.
struct PageHints {
    std::string_view charset;  // of its MIME part
    bool isXhtml = false;      // as the items of a book are, whatever they say
};

/// The elements and texts of a page, HTML or XHTML, in UTF-8. There are no other nodes than node_element and
/// node_pcdata, and the names of elements and attributes are their local parts in lower case: "xlink:href" is "href".
class PageTree {
public:
    static constexpr int maximumDepth = 10'000;

    /// Reads whatever a browser would show. Throws Failure (errorFileFormat) for elements that are nested too deep.
    explicit PageTree(std::string_view bytes, const PageHints& hints = {});

    /// "html", unless XHTML begins with another element. It may be 10,000 deep: walk it with nextNode().
    pugi::xml_node root() const { return document_->document_element(); }

private:
    std::shared_ptr<pugi::xml_document> document_;
};

}  // namespace folioport::html
