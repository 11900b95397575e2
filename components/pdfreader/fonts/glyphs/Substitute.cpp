/*
 * Settles once, in the constructor, which face draws a font that has no program of its own, and
 * then looks glyphs up in it by name, by text or by number. The choice goes from the configured
 * files and standard faces for the font's name to the installed family, and last to a standard
 * face of similar style. Lookups end in ownGlyph(), which adds the file and style of the chosen
 * face, except where glyphOf() has to borrow a glyph from another installed face. Glyph 0 is the
 * common answer for a miss.
 */
#include "components/pdfreader/fonts/glyphs/Substitute.h"

#include "components/pdfreader/fonts/GrCIDFont.h"
#include "components/pdfreader/fonts/entries/standardFontNames.h"
#include "components/pdfreader/settings/EngineSettings.h"
#include "components/pdfreader/settings/standardFaces.h"
#include "graphics/fonts/faces/Shaper.h"
#include "graphics/fonts/files/sfnt.h"
#include "graphics/fonts/openFontFile.h"
#include "graphics/fonts/shaping/chooseFaces.h"
#include "graphics/fonts/tables/glyphNames.h"
#include "platform/object/Failure.h"
#include "platform/text/utf8.h"

namespace folioport::pdfreader {
namespace {

// A missing entry and a file that can't be opened give the same empty result, so a bad configured
// path only moves the search on to the next candidate.
std::optional<graphics::Font> openDisplayFont(const DisplayFontParam* display, const FontFamily& family) {
    if (!display) return std::nullopt;
    try {
        return graphics::embeddedFont(graphics::openFontFile(display->path), family.bold, family.italic);
    } catch (const Failure&) {
        return std::nullopt;
    }
}

std::optional<graphics::Font> simpleFontNamed(std::string_view name, const EngineSettings& settings,
                                              const FontFamily& family) {
    auto configured = openDisplayFont(settings.findDisplayFont(name), family);
    return configured ? configured : findStandardFace(name);
}

std::optional<graphics::Font> substituteByName(const GrFont& font, const FontFamily& family) {
    const EngineSettings& settings = font.settings();
    if (!font.isComposite()) {
        // The name as written goes first, so that a configured entry for it wins over one for the
        // base name.
        auto configured = openDisplayFont(settings.findDisplayFont(font.writtenName()), family);
        return configured ? configured : simpleFontNamed(font.baseName(), settings, family);
    }
    const std::string& collection = static_cast<const GrCIDFont&>(font).collection();
    auto configured = openDisplayFont(settings.findCidDisplayFont(font.baseName(), collection), family);
    return configured ? configured : findStandardFace(font.baseName());
}

// The order matters: a name match beats the installed family, and a face that is merely alike is
// tried only when findFont() doesn't know the family.
graphics::Font chooseSubstitute(const GrFont& font, const FontFamily& family) {
    if (auto named = substituteByName(font, family)) return std::move(*named);
    graphics::Font installed = graphics::findFont(family.name, family.bold, family.italic);
    if (installed.known) return installed;
    const std::string_view alike = standardFontLike(font.isFixedWidth(), font.isSerif(), family.bold, family.italic);
    // The standard name passes through the settings too, so a file configured for it also serves
    // fonts of unknown families. If that yields nothing, the unknown installed font is still the
    // answer.
    return simpleFontNamed(alike, font.settings(), family).value_or(std::move(installed));
}

std::optional<graphics::Ideographs> ideographsOf(const GrFont& font) {
    if (!font.isComposite()) return std::nullopt;
    constexpr std::pair<std::string_view, graphics::Ideographs> collections[] = {
        {"Adobe-CNS1", graphics::Ideographs::traditional},
        {"Adobe-Japan1", graphics::Ideographs::japanese},
        {"Adobe-Korea1", graphics::Ideographs::korean},
        {"Adobe-KR", graphics::Ideographs::korean},
    };
    const std::string& own = static_cast<const GrCIDFont&>(font).collection();
    const auto found = std::ranges::find(collections, own, [](const auto& row) { return row.first; });
    // Collections outside the table, such as Adobe-GB1, stay empty here; glyphOf() then takes the
    // simplified forms.
    return found == std::end(collections) ? std::nullopt : std::optional(found->second);
}

// The one character that shows a text: its ligature where it has one, else its first.
char32_t characterShowing(std::u32string_view text) {
    // The order must follow the code points from U+FB00 on: "ffi" has index 3 and so gives U+FB03.
    // The text must not be empty, since one without a ligature is reduced to text[0].
    constexpr std::u32string_view ligatures[] = {U"ff", U"fi", U"fl", U"ffi", U"ffl"};
    constexpr char32_t firstLigature = 0xFB00;
    const auto ligature = std::ranges::find(ligatures, text);
    return ligature == std::end(ligatures) ? text[0] : firstLigature + (ligature - ligatures);
}

// A face of symbols knows no Unicode, but its glyphs have names.
std::uint32_t glyphInFace(const graphics::Face& face, char32_t character) {
    if (face.isSymbolic()) {
        if (const std::uint32_t glyph = face.glyphNamed(graphics::UnicodeToGlyphName(character))) return glyph;
        if (const std::uint32_t glyph = face.glyphNamed(graphics::unicodeToDingbatName(character))) return glyph;
    }
    return face.glyphOf(character);
}

// Arial and Times New Roman lack two of the glyphs of a Macintosh.
std::uint32_t macintoshNumberInArial(std::uint32_t id) {
    constexpr std::uint32_t noBreakSpace = 172, apple = 210;
    // Numbers from 172 on move up by one, and those that then reach 210 by one more: 171 stays,
    // 172 becomes 173, 208 becomes 209, and 209 becomes 211. The second test has to see the number
    // already moved.
    if (id >= noBreakSpace) ++id;
    return id >= apple ? id + 1 : id;
}

}  // namespace

Substitute::Substitute(const GrFont& font, const FontFamily& family)
    : font_(chooseSubstitute(font, family)), isVertical_(font.writingMode() != 0) {
    // Only fills a gap: a preference that came with the chosen face is kept.
    if (!font_.ideographs) font_.ideographs = ideographsOf(font);
}

FoundGlyph Substitute::ownGlyph(std::uint32_t id) const {
    return {.file = font_.file, .id = id, .embolden = font_.embolden, .slant = font_.slant, .hasInk = id != 0};
}

// Most TrueType fonts that PDFs name begin with the glyphs of a Macintosh. PostScript faces have an order of their own,
// and so has what stands in for a missing font, which may lack names.
FoundGlyph Substitute::glyphNumbered(std::uint32_t id) const {
    const bool isPostScript = font_.file->bytes.starts_with(graphics::sfnt::cffVersion);
    const bool isStandIn =
        !graphics::findInstalledFace(font_.family, font_.bold, font_.italic) && glyphNamed("A").hasInk;
    const std::span<const std::string_view> names = graphics::macintoshGlyphNames();
    const std::uint32_t number = isStandIn && font_.sameWidths ? macintoshNumberInArial(id) : id;
    if ((isPostScript || isStandIn) && number < names.size()) return glyphNamed(names[number]);
    // Past the end of the Macintosh names a PostScript face has no meaning for the number and
    // gives glyph 0, while other faces take it as it is.
    return ownGlyph(isPostScript ? 0 : id);
}

FoundGlyph Substitute::glyphNamed(std::string_view name) const {
    return ownGlyph(name.empty() ? 0 : graphics::Face::of(*font_.file).glyphNamed(name));
}

FoundGlyph Substitute::glyphOf(std::u32string_view text) const {
    if (text.empty() || text[0] == replacementCharacter) return ownGlyph(0);
    const char32_t character = characterShowing(text);
    const auto glyphIn = [&](const graphics::Face& face) {
        // In vertical writing the shaper picks the form of the glyph; a face without a shaper
        // falls back to the plain lookup.
        return isVertical_ && face.shaper() ? face.shaper()->verticalGlyphOf(character) : glyphInFace(face, character);
    };
    if (const std::uint32_t id = glyphIn(graphics::Face::of(*font_.file))) return ownGlyph(id);
    // The chosen face has failed by now, so any installed face with the character will do, with
    // the ideographs deciding between regional forms.
    const auto ideographs = font_.ideographs.value_or(graphics::Ideographs::simplified);
    const auto other = graphics::installedFaceWith({&character, 1}, font_, ideographs);
    const std::uint32_t id = other ? glyphIn(other->face()) : 0;
    if (id == 0) return ownGlyph(0);
    // Emboldening and slant must come from the same face as the file, because the other face may
    // need them where font_ doesn't, or the reverse.
    return {.file = *other->file, .id = id, .embolden = other->embolden, .slant = other->slant, .hasInk = true};
}

char32_t Substitute::signOf(std::uint8_t code) const {
    return font_.symbols && font_.symbols != SymbolFont::symbol ? symbolToUnicode(*font_.symbols, code) : 0;
}

}  // namespace folioport::pdfreader
