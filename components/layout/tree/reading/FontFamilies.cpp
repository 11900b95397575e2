#include "components/layout/tree/reading/FontFamilies.h"

#include "components/layout/tree/reading/values.h"
#include "graphics/fonts/faces/Face.h"
#include "platform/files/files.h"
#include "platform/object/Failure.h"
#include "platform/text/numbers.h"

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

// The first 32 bytes are XORed with the 16 bytes of the key, its last one first.
void removeObfuscation(std::string& program, std::string_view key) {
    constexpr std::size_t keySize = 16, obfuscatedSize = 32;
    std::string digits(key);
    std::erase_if(digits, [](unsigned char letter) { return !std::isxdigit(letter); });
    if (digits.size() != 2 * keySize || program.size() < obfuscatedSize) return;
    for (std::size_t i = 0; i < obfuscatedSize; ++i)
        program[i] ^= static_cast<char>(*leadingNumberIfAny(digits.substr(2 * (keySize - 1 - i % keySize), 2), 16));
}

/// Null for one that can't be read, so that it gets a stand-in.
std::shared_ptr<const FontFile> readEmbeddedFont(pugi::xml_node node) try {
    const auto program = std::make_shared<std::string>(readFile(valueOf(node, "src")));
    removeObfuscation(*program, valueOf(node, "key"));
    const auto file = std::make_shared<const FontFile>(FontFile{*program, program});
    return graphics::Face::of(*file).isUsable() ? file : nullptr;
} catch (const Failure&) {
    return nullptr;
}

void addDeclaration(FontFamily& family, pugi::xml_node font) {
    std::string_view alternatives = valueOf(font, "alternative");
    if (!alternatives.empty()) family.alternative = takeEntry(alternatives);
    if (family.kind == FontFamily::Kind::unknown) family.kind = familyKindOf(valueOf(font, "kind"));
    for (const pugi::xml_node child : font.children())
        if (elementOf(child) == "embedded"_element)
            family.embedded[isTrue(child, "bold")][isTrue(child, "italic")] = readEmbeddedFont(child);
}

}  // namespace

FontFamilies::FontFamilies(Document& document, pugi::xml_node declarations) : families_(document.families) {
    for (const pugi::xml_node child : declarations.children())
        if (elementOf(child) == "font"_element) declared_.try_emplace(valueOf(child, "name"), child);
}

const FontFamily* FontFamilies::family(std::string_view names) {
    const FontFamily*& known = known_[names];
    if (known) return known;
    FontFamily& family = families_.emplace_back(listedFamily(names));
    if (const auto font = declared_.find(names); font != declared_.end()) addDeclaration(family, font->second);
    return known = &family;
}

}  // namespace folioport::layout
