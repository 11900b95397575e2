#pragma once

#include <functional>
#include <memory>
#include <pugixml.hpp>
#include <string>
#include <string_view>

namespace folioport::html {

/// What is known of a page besides its bytes.
struct PageHints {
    std::string_view charset;                  // of its MIME part
    bool isXhtml = false;                      // as the items of a book are, whatever they say
    std::function<void()> checkpoint = [] {};  // is called during a long parse, and may throw to stop it
};

/// The elements and texts of a page, HTML or XHTML, in UTF-8. There are no other nodes than node_element and
/// node_pcdata, and the names of elements and attributes are their local parts in lower case: "xlink:href" is "href".
class PageTree {
public:
    /// Elements that are nested deeper follow each other, as in a browser. So a walk may recurse.
    static constexpr int maximumDepth = 400;
    /// Further ones are dropped, so that looking for one is always quick.
    static constexpr int mostAttributes = 256;

    /// Reads whatever a browser would show. Throws Failure (errorFileFormat) for elements nested beyond 10,000.
    explicit PageTree(std::string bytes, const PageHints& hints = {});

    /// "html", unless XHTML begins with another element.
    pugi::xml_node root() const { return document_->document_element(); }
    std::size_t elementCount() const { return elementCount_; }
    /// Whether browsers forgive it the mistakes of old pages, as it has no document type or one of their time.
    bool hasQuirks() const { return hasQuirks_; }

private:
    std::shared_ptr<pugi::xml_document> document_;
    std::size_t elementCount_;
    bool hasQuirks_;
};

}  // namespace folioport::html
