/*
 * Reads typed values out of attributes, with Tokens doing the parsing of numbers. Damaged text
 * leads to a default instead of a failure, and whatever follows the wanted numbers is ignored.
 */
#include "components/xps/markup/values.h"

#include "components/xps/markup/Tokens.h"
#include "platform/text/utf8.h"

namespace folioport::xps {

double numberOf(pugi::xml_node node, const char* name, double otherwise) {
    const pugi::xml_attribute attribute = node.attribute(name);
    return attribute ? Tokens(attribute.value()).number().value_or(otherwise) : otherwise;
}

bool flagOf(pugi::xml_node node, const char* name, bool otherwise) {
    const std::string_view value = trim(valueOf(node, name));
    // `otherwise` stands in only for a missing or blank value; any other text than "1" or "true"
    // is false.
    return value.empty() ? otherwise : value == "1" || equalIgnoringCase(value, "true");
}

Point pointOf(pugi::xml_node node, const char* name) { return Tokens(valueOf(node, name)).point().value_or(Point()); }

Box boxOf(pugi::xml_node node, const char* name) {
    Tokens tokens(valueOf(node, name));
    // A point that can't be read takes nothing, so the next one fails at the same place. A size
    // thus implies a corner, and "1,2,3" gives an empty box.
    const auto corner = tokens.point(), size = tokens.point();
    return size ? Box{corner->x, corner->y, size->x, size->y} : Box();
}

double opacityOf(pugi::xml_node node) { return std::clamp(numberOf(node, "Opacity", 1), 0.0, 1.0); }

std::vector<double> numbersIn(std::string_view text) {
    std::vector<double> numbers;
    for (Tokens tokens(text); const auto number = tokens.number();) numbers.push_back(*number);
    return numbers;
}

Matrix readTransform(const Property& transform) {
    if (!transform) return {};
    Tokens tokens(transform.element.node ? valueOf(transform.element.node, "Matrix") : transform.text);
    // As in boxOf(), the last point is there only if the first two are, so six numbers are needed.
    const auto across = tokens.point(), down = tokens.point(), origin = tokens.point();
    return origin ? Matrix{across->x, across->y, down->x, down->y, origin->x, origin->y} : Matrix();
}

}  // namespace folioport::xps
