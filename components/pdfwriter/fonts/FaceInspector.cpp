/*
 * Answers questions about one font program through FreeType. Each goes through ask(), which finds
 * the shared face of the file and hands its FT_Face to a small function. The inspector itself
 * holds only the file, and open() makes one only for a usable face.
 */
#include "components/pdfwriter/fonts/FaceInspector.h"

#include "graphics/fonts/faces/Face.h"
#include "graphics/fonts/faces/freeType.h"
#include FT_CID_H

namespace folioport::pdfwriter {
namespace {

// FreeType has a null pointer for a missing name, from which no std::string may be made.
std::string textOrEmpty(const char* text) { return text ? text : ""; }

// Names are copied within the question, so no result points into the face afterwards.
auto ask(const FontFile& file, auto question) { return graphics::Face::of(file).ask(question); }

}  // namespace

std::optional<FaceInspector> FaceInspector::open(std::shared_ptr<const FontFile> file) {
    if (!graphics::Face::of(*file).isUsable()) return std::nullopt;
    return FaceInspector(std::move(file));
}

std::optional<FaceInspector> FaceInspector::open(std::string_view program) {
    return open(std::make_shared<const FontFile>(FontFile{program}));
}

std::string FaceInspector::familyName() const {
    return ask(*file_, [](FT_Face face) { return textOrEmpty(face->family_name); });
}

std::string FaceInspector::styleName() const {
    return ask(*file_, [](FT_Face face) { return textOrEmpty(face->style_name); });
}

std::string FaceInspector::postScriptName() const {
    return ask(*file_, [](FT_Face face) { return textOrEmpty(FT_Get_Postscript_Name(face)); });
}

std::string FaceInspector::glyphName(std::uint16_t glyph) const {
    // Stays empty if the font has no glyph names, as the error code isn't looked at. Longer names
    // are cut to 127 characters and the closing zero.
    char name[128] = "";  // as long as a PDF name may be
    ask(*file_, [&](FT_Face face) { return FT_Get_Glyph_Name(face, glyph, name, sizeof name); });
    return name;
}

bool FaceInspector::hasGlyphNames() const {
    return ask(*file_, [](FT_Face face) { return FT_HAS_GLYPH_NAMES(face); });
}

bool FaceInspector::needsHints() const {
    return ask(*file_, [](FT_Face face) { return FT_IS_TRICKY(face); });
}

bool FaceInspector::isCidKeyed() const {
    // Stays false where FreeType can't answer for this kind of font.
    FT_Bool isKeyed = false;
    ask(*file_, [&](FT_Face face) { return FT_Get_CID_Is_Internally_CID_Keyed(face, &isKeyed); });
    return isKeyed;
}

int FaceInspector::glyphTop(std::uint16_t glyph) const {
    return ask(*file_, [&](FT_Face face) {
        // A result other than 0 is an error. Without scaling, the top is measured in font units
        // from the baseline, whatever size the face is set to.
        return FT_Load_Glyph(face, glyph, FT_LOAD_NO_SCALE) ? 0 : face->glyph->metrics.horiBearingY;
    });
}

std::uint16_t FaceInspector::cidOf(std::uint16_t glyph) const {
    FT_UInt cid = 0;
    // The error code decides, not the number: CID 0 is a valid answer.
    const bool hasNone = ask(*file_, [&](FT_Face face) { return FT_Get_CID_From_Glyph_Index(face, glyph, &cid) != 0; });
    return hasNone ? glyph : cid;
}

}  // namespace folioport::pdfwriter
