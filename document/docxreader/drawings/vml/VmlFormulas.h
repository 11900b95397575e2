#pragma once

#include <pugixml.hpp>
#include <string_view>
#include <vector>

#include "graphics/drawing/geometry.h"

namespace folioport::document {

/// The values that a path of VML refers to: the handles "#0" …, the results "@0" … of its formulas, and its measures.
class VmlFormulas {
public:
    /// `space` is what the coordinates count in.
    VmlFormulas(pugi::xml_node formulas, std::vector<double> handles, const graphics::Box& space);

    /// Of a number, a reference or a name; 0 for anything else.
    double find(std::string_view word) const;

private:
    double compute(std::string_view equation) const;

    std::vector<double> handles_;
    std::vector<double> results_;
    graphics::Box space_;
};

}  // namespace folioport::document
