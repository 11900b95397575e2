#pragma once

#include <pugixml.hpp>
#include <string>

namespace folioport::fb2 {

/// What a book says about itself; a text that it lacks is empty.
struct TitleInfo {
    explicit TitleInfo(pugi::xml_node book);

    /// The template's core properties, and its styles, with what is known here.
    std::string coreProperties(std::string_view empty) const;
    std::string styles(std::string_view usual) const;

    std::string title;
    std::string authors;  // divided by "; "
    std::string language;
};

}  // namespace folioport::fb2
