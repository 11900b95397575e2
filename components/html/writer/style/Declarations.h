#pragma once

#include <string>
#include <string_view>

namespace folioport::html::writer {

/// The inside of a CSS rule or a `style` attribute. It never holds a character that XML would have to escape.
class Declarations {
public:
    /// An empty value adds nothing.
    Declarations& add(std::string_view property, std::string_view value);
    /// Adds the value unless it is the one that holds anyway.
    Declarations& add(std::string_view property, std::string_view value, std::string_view given) {
        return value == given ? *this : add(property, value);
    }

    bool empty() const { return text_.empty(); }
    /// With a blank before it; nothing when there is no declaration.
    std::string attribute() const { return text_.empty() ? text_ : " style=\"" + text_ + '"'; }
    std::string rule(std::string_view selector) const { return std::string(selector) + '{' + text_ + "}\n"; }

private:
    std::string text_;
};

/// A length across the page, all in twips. One that takes much of the room is a share of it, as a phone has less.
/// Inside a block, browsers take the share of what its sides leave.
std::string lengthAcross(double length, double room, double inside = 0);
/// Four lengths in twips as the shortest value of `margin` or `padding`.
std::string shortSides(double top, double right, double bottom, double left, double room = 0);
/// The name with "_" for each character that a class can't hold.
std::string className(std::string_view name);
/// "p.NAME" for such a class; the element alone for an empty one.
std::string selectorOf(std::string_view element, std::string_view className);

}  // namespace folioport::html::writer
