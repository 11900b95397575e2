/*
 * Builds font definitions from built-in tables or from an AFM file with an optional program. Both
 * ways end in the same constructor, which indexes the glyphs by character and by code. The lookups
 * then answer pointers into the glyph list that the definition owns.
 */
#include "components/pdfwriter/calls/fonts/Type1FontDef.h"

#include "components/pdfwriter/file/CPdfError.h"
#include "components/pdfwriter/fonts/FaceInspector.h"
#include "graphics/fonts/tables/StandardFont.h"
#include "graphics/fonts/tables/glyphNames.h"

namespace folioport::pdfwriter {
namespace {

Type1Metrics metricsOfStandardFont(const graphics::StandardFont& font) {
    const auto [left, bottom, right, top] = font.box;
    Type1Metrics metrics{.name = std::string(font.name),
                         .descriptor = {.box = {double(left), double(bottom), double(right), double(top)},
                                        .ascent = font.ascent,
                                        .descent = font.descent,
                                        .capHeight = font.capHeight,
                                        .xHeight = font.xHeight},
                         .isFontSpecific = font.isFontSpecific};
    const bool hasDingbats = font.name == "ZapfDingbats";
    for (const auto [character, code, width] : font.metrics) {
        // Dingbats need their special names, while the space keeps an empty one and so falls back
        // to the usual name.
        const bool isDingbat = hasDingbats && character != ' ';
        metrics.glyphs.push_back(
            {character, code, width, std::string(isDingbat ? graphics::unicodeToDingbatName(character) : "")});
        // A code without a glyph is measured as wide as a space.
        if (character == ' ') metrics.descriptor.missingWidth = width;
    }
    return metrics;
}

FontProgram checkedType1Program(std::string file, Type1ProgramKind kind) {
    using enum FontProgram::Format;
    FontProgram program = kind == Type1ProgramKind::text
                              ? type1Program(file)
                              : FontProgram{kind == Type1ProgramKind::compact ? type1C : openType, std::move(file)};
    // A text program is parsed first and the other kinds are taken as they are, but each must open
    // as a face before it is accepted.
    require(FaceInspector::open(program.bytes).has_value(), CPdfError::unsupportedType1Font);
    return program;
}

}  // namespace

std::unique_ptr<Type1FontDef> Type1FontDef::CreateStandard(std::string_view name) {
    const graphics::StandardFont* font = graphics::findStandardFont(name);
    return font ? std::make_unique<Type1FontDef>(metricsOfStandardFont(*font), std::nullopt, true) : nullptr;
}

std::unique_ptr<Type1FontDef> Type1FontDef::LoadType1(std::string_view afm, std::optional<std::string> program,
                                                      Type1ProgramKind kind) {
    // The AFM file is read first, so its errors come before those of the program.
    Type1Metrics metrics = readAfm(afm);
    auto checked = program ? std::optional(checkedType1Program(std::move(*program), kind)) : std::nullopt;
    return std::make_unique<Type1FontDef>(std::move(metrics), std::move(checked), false);
}

Type1FontDef::Type1FontDef(Type1Metrics metrics, std::optional<FontProgram> program, bool isStandard)
    : CPdfFontDef(metrics.name), metrics_(std::move(metrics)), program_(std::move(program)), isStandard_(isStandard) {
    descriptor_ = metrics_.descriptor;
    if (metrics_.isFontSpecific) descriptor_.makeSymbolic();
    // Both indexes point into metrics_.glyphs, which must not change from here on. Of two glyphs
    // with the same character the first stays, since emplace() doesn't overwrite; of two with the
    // same code the last one wins. A glyph without a character can be reached by its code alone,
    // and one with code -1 by its character alone.
    for (const Glyph& glyph : metrics_.glyphs) {
        if (glyph.character != 0) byCharacter_.emplace(glyph.character, &glyph);
        if (glyph.code >= 0 && glyph.code < std::ssize(byCode_)) byCode_[glyph.code] = &glyph;
    }
}

const Type1FontDef::Glyph* Type1FontDef::glyphOfCharacter(char32_t character) const {
    // The trip through the name turns U+00A0 into "space" and then U+0020, which is tried before
    // U+00A0 itself. A result of 0 finds nothing, because the constructor keeps 0 out of the map.
    for (const char32_t known : {graphics::GlyphNameToUnicode(graphics::UnicodeToGlyphName(character)), character}) {
        if (const auto entry = byCharacter_.find(known); entry != byCharacter_.end()) return entry->second;
    }
    return nullptr;
}

}  // namespace folioport::pdfwriter
