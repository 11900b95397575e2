/*
 * Finds what a property of an element stands for: an attribute of that name comes first, then a
 * child element with the name after its dot. An attribute that starts with a brace is a reference,
 * which is looked up from the innermost dictionary outwards.
 */
#include "components/xps/markup/Element.h"

#include "platform/text/utf8.h"

namespace folioport::xps {
namespace {

/// For "{StaticResource key}".
Element findResource(std::string_view reference, const Scope& innermost) {
    constexpr std::string_view word = "StaticResource";
    // Without a closing brace, rfind gives npos and the count reaches to the end of the text.
    reference = trim(reference.substr(1, reference.rfind('}') - 1));
    if (!reference.starts_with(word)) return {};
    const std::string_view key = trim(reference.substr(word.size()));
    for (const Scope* scope = &innermost; scope && scope->dictionary; scope = scope->outer) {
        if (const pugi::xml_node resource = scope->dictionary->find(key)) {
            scope->load->countMarkup(resource);
            // The scope starts at the dictionary that held the resource, so references inside the
            // resource can't see dictionaries nested further in.
            return {resource, {scope->dictionary->part(), scope->load, scope->dictionary, scope->outer}};
        }
    }
    return {};
}

pugi::xml_node valueIn(pugi::xml_node property) {
    return property.find_child([](pugi::xml_node child) {
        return child.type() == pugi::node_element && child.name() != std::string_view("AlternateContent");
    });
}

}  // namespace

Property Element::property(const char* name) const {
    if (const pugi::xml_attribute attribute = node.attribute(name)) {
        const std::string_view text = trim(attribute.value());
        return text.starts_with('{') ? Property{{}, findResource(text, scope)} : Property{text};
    }
    for (pugi::xml_node child = node.first_child(); child; child = child.next_sibling()) {
        const std::string_view childName = child.name();
        const std::size_t dot = childName.find('.');
        // Only what follows the first dot is compared, so the element's name before it doesn't
        // matter.
        if (dot != childName.npos && childName.substr(dot + 1) == name) return {{}, {valueIn(child), scope}};
    }
    return {};
}

}  // namespace folioport::xps
