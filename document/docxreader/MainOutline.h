#pragma once

#include <deque>
#include <functional>
#include <pugixml.hpp>
#include <vector>

#include "document/docxreader/text/FieldMarks.h"
#include "document/docxreader/text/TableOutline.h"
#include "platform/xml/XmlWalk.h"

namespace folioport::document {

/// What has to be known of the main part before its text is read: a first pass finds it, and fails where the part is no
/// XML.
class MainOutline {
public:
    struct Body {
        /// The elements that set up the sections, in their order; an empty one for a last section that has none.
        std::vector<pugi::xml_node> sections;
        FieldMarks fields;
        LongTables longTables;
    };

    /// `checkpoint` is called now and then, and may throw to end the work.
    MainOutline(XmlWalk main, const std::function<void()>& checkpoint);

    pugi::xml_node background;
    std::deque<Body> bodies;  // some files have several

private:
    pugi::xml_node copy(pugi::xml_node node) { return copies_.append_copy(node); }
    void readBody(XmlWalk& main, const std::function<void()>& checkpoint);

    pugi::xml_document copies_;
};

}  // namespace folioport::document
