#include "components/layout/tree/reading/FontFamilies.h"

#include "components/layout/tree/reading/values.h"
#include "graphics/fonts/readEmbeddedFont.h"

namespace folioport::layout {
namespace {

FontFamily::Kind familyKindOf(std::string_view name) {
    return choiceOf<FontFamily::Kind>(name, {"", "serif", "sans-serif", "monospace"});
}

// The first name of a list, the second as its alternative, and the first generic name as its kind.
FontFamily listedFamily(std::string_view names) {
    FontFamily family;
    while (!names.empty()) {
        const std::string_view name = addressOf(takeEntry(names));
        if (family.kind == FontFamily::Kind::unknown) family.kind = familyKindOf(name);
        if (family.name.empty()) {
            family.name = name;
        } else if (family.alternative.empty() && family.kind == FontFamily::Kind::unknown) {
            family.alternative = name;
        }
    }
    return family;
}

void addDeclaration(FontFamily& family, pugi::xml_node font) {
    std::string_view alternatives = valueOf(font, "alternative");
    if (!alternatives.empty()) family.alternative = takeEntry(alternatives);
    if (family.kind == FontFamily::Kind::unknown) family.kind = familyKindOf(valueOf(font, "kind"));
    for (const pugi::xml_node child : font.children())
        if (elementOf(child) == "embedded"_element)
            family.embedded[isTrue(child, "bold")][isTrue(child, "italic")] =
                graphics::readEmbeddedFont(valueOf(child, "src"), valueOf(child, "key"));
}

}  // namespace

FontFamilies::FontFamilies(Document& document, pugi::xml_node declarations) : families_(document.families) {
    for (const pugi::xml_node child : declarations.children())
        if (elementOf(child) == "font"_element) declared_.try_emplace(valueOf(child, "name"), child);
}

const FontFamily* FontFamilies::family(const std::string& names) {
    const FontFamily*& known = known_[names];
    if (known) return known;
    FontFamily& family = families_.emplace_back(listedFamily(names));
    if (const auto font = declared_.find(names); font != declared_.end()) addDeclaration(family, font->second);
    return known = &family;
}

}  // namespace folioport::layout
