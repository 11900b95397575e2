/*
 * Decides whether a font can be exported, and under which suffix and with which bytes. The
 * declared font type picks a row of a table, and the program that was really loaded must agree
 * with that row. Whether the font is simple or composite then picks one of the row's two suffixes.
 * A check that fails ends in an empty optional, so a caller never sees a half-filled result.
 */
#include "components/pdfreader/fontexport/ExportedProgram.h"

#include <algorithm>

#include "components/pdfreader/fonts/FontProgram.h"
#include "components/pdfreader/fonts/GlyphSource.h"
#include "graphics/fonts/files/GlyphData.h"

namespace folioport::pdfreader {
namespace {

struct ExportedKind {
    GrFontType type;
    FontProgram::Kind program;
    std::string_view simpleSuffix;  // empty where such a font can't have the program
    std::string_view compositeSuffix;
};

// Searched by font type. Type 3 has no row, which is how such fonts drop out. An empty suffix
// rules out one use of a type: a composite font of type TrueTypeOT finds its row but gets no file.
constexpr ExportedKind exportedKinds[] = {{GrFontType::Type1, FontProgram::Kind::type1, ".pfb_t1", ".cid_0"},
                                          {GrFontType::Type1C, FontProgram::Kind::cff, ".pfb_t1c", ".cid_0c"},
                                          {GrFontType::Type1COT, FontProgram::Kind::openTypeCff, ".pfb_t1cot", ""},
                                          {GrFontType::TrueType, FontProgram::Kind::trueType, ".ttf", ".cid_2"},
                                          {GrFontType::TrueTypeOT, FontProgram::Kind::trueType, ".ttf", ""},
                                          {GrFontType::CIDType0, FontProgram::Kind::type1, "", ".cid_0"},
                                          {GrFontType::CIDType0C, FontProgram::Kind::cff, "", ".cid_0c"},
                                          {GrFontType::CIDType0COT, FontProgram::Kind::openTypeCff, "", ".cid_0cot"},
                                          {GrFontType::CIDType2, FontProgram::Kind::trueType, "", ".cid_2"},
                                          {GrFontType::CIDType2OT, FontProgram::Kind::trueType, "", ".cid_2ot"}};

/// Tables that are only missing stay so: viewers would take the glyph names of a made-up one for true.
bool needsRepair(const FontProgram& program) {
    // The pointer is tested before GlyphData reads through it, so a TrueType program without
    // tables counts as needing no repair.
    const graphics::CFontFileTrueType* tables = program.tables();
    return program.kind() == FontProgram::Kind::trueType && tables && graphics::GlyphData(*tables).wasDisordered();
}

}  // namespace

std::optional<ExportedProgram> ExportedProgram::of(const GrFont& font) {
    const auto kind = std::ranges::find(exportedKinds, font.fontType(), &ExportedKind::type);
    if (kind == std::end(exportedKinds)) return std::nullopt;
    const FontProgram* program = font.glyphs().program();
    // A font without a program passes only if its descriptor names none. Where a stream is there
    // but gave no program, the next check returns nothing, so a broken embedding isn't exported as
    // a font that was never embedded.
    if (!program && !font.descriptor().program.isStream()) {
        return ExportedProgram{font.isComposite() ? ".cid_non" : ".non"};
    }
    // A located program is not the font's embedded one and stops here. So does a mismatch, such as
    // a font declared as TrueType whose program is CFF.
    if (!program || program != font.embeddedProgram() || program->kind() != kind->program) return std::nullopt;
    if (program->isDamaged()) return std::nullopt;

    const bool isSimple = !font.isComposite(), isTrueType = kind->program == FontProgram::Kind::trueType;
    const std::string_view suffix = isSimple ? kind->simpleSuffix : kind->compositeSuffix;
    if (suffix.empty()) return std::nullopt;
    // Simple fonts with disordered tables take the bytes of the file object, all others those of
    // the program. One file can therefore be exported with two different contents, which
    // FontFileCache::writeProgram() allows for in its key.
    return ExportedProgram{.suffix = suffix,
                           .file = program->file(),
                           .bytes = isSimple && needsRepair(*program) ? program->file()->bytes : program->bytes(),
                           .hasMetricsFile = isSimple && !isTrueType};
}

}  // namespace folioport::pdfreader
