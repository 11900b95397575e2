#pragma once

#include <optional>
#include <pugixml.hpp>
#include <string_view>
#include <vector>

#include "document/docxreader/elements.h"

namespace folioport {
class XmlWalk;
}

namespace folioport::document {

/// The content of a story, element by element, as contentOf() gives it: of a tree, or of the main text, which is read
/// from its file and never there as a whole.
class Blocks {
public:
    explicit Blocks(pugi::xml_node story) : tree_(contentOf(story).begin()) {}
    /// `body` has just opened the element whose content this is.
    explicit Blocks(XmlWalk& body) : walk_(&body) {}

    /// Goes on to the next element, first to the first one.
    bool next();
    XmlName name() const { return name_; }
    /// The element, perhaps without its content.
    pugi::xml_node tag() const;
    /// The whole element. That of the main text is gone when the next one is taken.
    pugi::xml_node take() const;
    /// Whether an element of this name may stand in it: a look that costs less than the tree.
    bool mayHave(std::string_view name) const;
    /// Its own content, which must come to its end before these blocks go on.
    Blocks content() const;

private:
    bool nextInFile();
    bool settle();
    bool enterControl();

    std::optional<Content::Iterator> tree_;  // in the main text only for alternative content
    bool isInTree_ = false;
    XmlName name_ = 0;
    XmlWalk* walk_ = nullptr;
    std::vector<bool> isControl_;  // for the open elements round the block: a control has more than its content
};

}  // namespace folioport::document
