/*
 * Turns font programs into shared font files, with a table from character codes to glyphs. The
 * ways to open one differ in how they fill the table: from glyph names, from the program's CID
 * map, from the caller, or not at all. They meet in open(), which answers null for a program that
 * canOpen() refuses.
 */
#include "graphics/raster/glyphs/SGlyphLibEngine.h"

#include "graphics/fonts/faces/Face.h"
#include "graphics/fonts/files/CFontFileTrueType.h"

namespace folioport::graphics {

SGlyphLibEngine::Opened SGlyphLibEngine::openType1(Id id, Program program, GlyphNames encoding) const {
    // Tested here as well as in open(), since looking up the names dereferences the program.
    if (!canOpen(program)) return nullptr;
    SCodeToGlyph glyphs;
    for (const std::string_view name : encoding)
        glyphs.push_back(name.empty() ? 0 : Face::of(*program).glyphNamed(name));
    return open(std::move(id), {std::move(program), std::move(glyphs)});
}

SGlyphLibEngine::Opened SGlyphLibEngine::openType1C(Id id, Program program, GlyphNames encoding) const {
    return openType1(std::move(id), std::move(program), encoding);
}

SGlyphLibEngine::Opened SGlyphLibEngine::openOpenTypeType1C(Id id, Program program, GlyphNames encoding) const {
    return openType1(std::move(id), std::move(program), encoding);
}

SGlyphLibEngine::Opened SGlyphLibEngine::openCID(Id id, Program program) const {
    // Without a table, glyphOf() passes a CID on as the glyph's number.
    return open(std::move(id), {std::move(program)});
}

SGlyphLibEngine::Opened SGlyphLibEngine::openOpenTypeCFF(Id id, Program program) const {
    // A null program gets an empty table here and is turned away in open().
    const auto font = program ? CFontFileTrueType::fromFontFile(*program) : nullptr;
    return open(std::move(id), {std::move(program), font ? font->cffCidToGidMap() : SCodeToGlyph()});
}

SGlyphLibEngine::Opened SGlyphLibEngine::openTrueType(Id id, Program program, SCodeToGlyph codeToGlyph) const {
    // The flag makes glyphOf() answer nothing for glyph 0.
    return open(std::move(id), {.file = std::move(program), .codeToGlyph = std::move(codeToGlyph), .trueType = true});
}

bool SGlyphLibEngine::canOpen(const Program& program) const {
    return enabled_ && program && Face::of(*program).isUsable();
}

SGlyphLibEngine::Opened SGlyphLibEngine::open(Id id, SGlyphLibFontFile::Program program) const {
    if (!canOpen(program.file)) return nullptr;
    return std::make_shared<SGlyphLibFontFile>(std::move(id), std::move(program), antialias_);
}

}  // namespace folioport::graphics
