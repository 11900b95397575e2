/*
 * Opens a font by its standard name, for codes of WinAnsiEncoding. The name must stand in a fixed
 * table, and its index there forms the id by which the engine is asked for a font that it already
 * has. Only when there is none is the file opened, from the configured path if the settings have
 * one and otherwise from the standard face.
 */
#include "components/pdfreader/devices/raster/openNamedFont.h"

#include <algorithm>

#include "components/pdfreader/settings/EngineSettings.h"
#include "components/pdfreader/settings/standardFaces.h"
#include "graphics/fonts/faces/Face.h"
#include "graphics/fonts/openFontFile.h"
#include "graphics/fonts/tables/encodings.h"
#include "platform/object/Failure.h"

namespace folioport::pdfreader {
namespace {

constexpr std::string_view substituteFonts[] = {
    "Helvetica",  "Helvetica-Oblique", "Helvetica-Bold", "Helvetica-BoldOblique", "Times-Roman",  "Times-Italic",
    "Times-Bold", "Times-BoldItalic",  "Courier",        "Courier-Oblique",       "Courier-Bold", "Courier-BoldOblique",
    "Symbol"};

// The try block around the whole function turns a Failure while opening into null, which
// openNamedFont hands on as its own result.
std::shared_ptr<const FontFile> fileOfNamedFont(std::string_view name, const EngineSettings& settings) try {
    const DisplayFontParam* configured = settings.findDisplayFont(name);
    return configured ? graphics::openFontFile(configured->path) : findStandardFace(name)->file;
} catch (const Failure&) {
    return nullptr;
}

}  // namespace

std::shared_ptr<const graphics::SFontFile> openNamedFont(std::string_view name, const graphics::SFontEngine& engine,
                                                         const EngineSettings& settings) {
    const auto* row = std::ranges::find(substituteFonts, name);
    if (row == std::end(substituteFonts)) return nullptr;
    auto id = std::make_unique<graphics::SImageOutFontFileID>(row - substituteFonts, -1);
    if (auto known = engine.findFontFile(*id)) return known;
    const std::shared_ptr<const FontFile> file = fileOfNamedFont(name, settings);
    if (!file) return nullptr;
    // One glyph is added for each code, in the order of the encoding, so the index is the code:
    // glyphs[65] is the glyph of the letter A.
    graphics::SCodeToGlyph glyphs;
    for (const char16_t character : graphics::winAnsiEncoding)
        glyphs.push_back(graphics::Face::of(*file).glyphOf(character));
    return engine.openTrueType(std::move(id), file, std::move(glyphs));
}

}  // namespace folioport::pdfreader
