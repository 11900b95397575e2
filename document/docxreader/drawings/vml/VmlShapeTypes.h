#pragma once

#include <pugixml.hpp>
#include <string>
#include <unordered_map>

namespace folioport::document {

/// Copies of the "v:shapetype" elements that have come so far: a type is defined once, before its first shape.
class VmlShapeTypes {
public:
    void add(pugi::xml_node type);
    /// By a reference such as "#_x0000_t75"; empty for an unknown one.
    pugi::xml_node find(std::string_view reference);

private:
    struct Type {
        pugi::xml_node copy;
        std::size_t length = 0;  // of its markup
    };

    pugi::xml_document copies_;
    std::unordered_map<std::string, Type> byReference_;
    std::size_t markupUsed_ = 0;  // by all shapes
};

}  // namespace folioport::document
