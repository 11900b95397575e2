#include "components/docxrenderer/text/glyphs/FamilyNames.h"

#include <algorithm>

#include "components/docxrenderer/text/glyphs/kindOfFace.h"
#include "graphics/fonts/faces/Face.h"
#include "graphics/fonts/installed/standIns.h"

namespace folioport::docxrenderer {
namespace {

using graphics::FontKind;

// What word processors bring along, beside the families that findFont knows.
constexpr std::string_view officeFamilies[] = {"Aptos Narrow",
                                               "Arial Black",
                                               "Arial Unicode MS",
                                               "Batang",
                                               "Cambria Math",
                                               "Candara",
                                               "Comic Sans MS",
                                               "Consolas",
                                               "Constantia",
                                               "Corbel",
                                               "David",
                                               "DengXian",
                                               "Dotum",
                                               "FangSong",
                                               "Franklin Gothic Book",
                                               "Garamond",
                                               "Georgia",
                                               "Gulim",
                                               "Impact",
                                               "KaiTi",
                                               "Lucida Console",
                                               "Lucida Sans Unicode",
                                               "Mangal",
                                               "Meiryo",
                                               "Microsoft JhengHei",
                                               "Microsoft Sans Serif",
                                               "Microsoft YaHei",
                                               "MingLiU",
                                               "MS PGothic",
                                               "MS PMincho",
                                               "Nirmala UI",
                                               "PMingLiU",
                                               "Segoe UI",
                                               "Segoe UI Emoji",
                                               "Segoe UI Light",
                                               "Segoe UI Semibold",
                                               "Segoe UI Symbol",
                                               "SimHei",
                                               "Simplified Arabic",
                                               "Sylfaen",
                                               "Tahoma",
                                               "Traditional Arabic",
                                               "Trebuchet MS",
                                               "Yu Gothic",
                                               "Yu Mincho"};

// The fonts of TeX have letters in place of words, and a size at their end.
constexpr std::pair<std::string_view, FontKind> texPrefixes[] = {
    {"cmss", FontKind::sans}, {"sfss", FontKind::sans}, {"sfsx", FontKind::sans}, {"cmtt", FontKind::mono},
    {"sftt", FontKind::mono}, {"cm", FontKind::serif},  {"sf", FontKind::serif}};

std::optional<std::string> knownFamily(std::string_view name) {
    if (graphics::Font font = graphics::findFont(name, false, false); font.known) return std::move(font.family);
    const auto found = std::ranges::find(officeFamilies, graphics::familyKey(name), graphics::familyKey);
    return found == std::end(officeFamilies) ? std::nullopt : std::optional<std::string>(*found);
}

FontKind kindOfFont(std::string_view name, const graphics::Face* face) {
    const std::string key = graphics::familyKey(name);
    for (const auto& [prefix, kind] : texPrefixes) {
        if (key.starts_with(prefix) && key.back() >= '0' && key.back() <= '9') return kind;
    }
    if (const std::optional<FontKind> named = graphics::kindInName(key)) return *named;
    return face ? kindOfFace(*face) : FontKind::sans;
}

std::string familyOfKind(FontKind kind) {
    return kind == FontKind::serif ? "Times New Roman" : kind == FontKind::mono ? "Courier New" : "Arial";
}

FamilyNames::Family chooseFamily(std::string_view name, const graphics::Face* face) {
    if (graphics::familyKey(name) == "opensymbol") return {familyOfKind(FontKind::sans), SymbolFont::openSymbol};
    std::optional<std::string> known = knownFamily(name);
    if (!known) known = knownFamily(name.substr(0, name.find_first_of("-,")));
    if (!known)
        return {.name = familyOfKind(kindOfFont(name, face)), .style = face ? face->style() : graphics::FaceStyle()};
    // Signs become the characters that they mean, which a font of signs would take for other signs.
    const std::optional<SymbolFont> symbols = symbolFontNamed(*known);
    if (symbols) return {familyOfKind(symbols == SymbolFont::symbol ? FontKind::serif : FontKind::sans), symbols};
    return {std::move(*known)};
}

}  // namespace

const FamilyNames::Family& FamilyNames::of(const std::string& fontName, const FontFile* file) {
    const graphics::Face* face = file ? &graphics::Face::of(*file) : nullptr;
    const auto [entry, isNew] = families_.try_emplace({face ? face->serialNumber() : 0, fontName});
    if (isNew) entry->second = chooseFamily(fontName, face);
    return entry->second;
}

}  // namespace folioport::docxrenderer
