#include "components/pdfwriter/fonts/FaceInspector.h"

#include "graphics/fonts/faces/freeType.h"
#include FT_CID_H

namespace folioport::pdfwriter {
namespace {

std::string textOrEmpty(const char* text) { return text ? text : ""; }

}  // namespace

std::optional<FaceInspector> FaceInspector::open(std::string_view program, int faceIndex) {
    FaceInspector inspector;
    inspector.library_ = graphics::startFreeType();
    const auto* bytes = reinterpret_cast<const FT_Byte*>(program.data());
    if (FT_New_Memory_Face(inspector.library_.get(), bytes, program.size(), faceIndex, &inspector.face_))
        return std::nullopt;
    return inspector;
}

std::string FaceInspector::familyName() const { return textOrEmpty(face_->family_name); }

std::string FaceInspector::styleName() const { return textOrEmpty(face_->style_name); }

std::string FaceInspector::postScriptName() const { return textOrEmpty(FT_Get_Postscript_Name(face_)); }

std::string FaceInspector::glyphName(std::uint16_t glyph) const {
    char name[128] = "";  // as long as a PDF name may be
    FT_Get_Glyph_Name(face_, glyph, name, sizeof name);
    return name;
}

bool FaceInspector::hasGlyphNames() const { return FT_HAS_GLYPH_NAMES(face_); }

bool FaceInspector::needsHints() const { return FT_IS_TRICKY(face_); }

int FaceInspector::glyphTop(std::uint16_t glyph) const {
    return FT_Load_Glyph(face_, glyph, FT_LOAD_NO_SCALE) ? 0 : face_->glyph->metrics.horiBearingY;
}

std::uint16_t FaceInspector::cidOf(std::uint16_t glyph) const {
    FT_UInt cid = 0;
    return FT_Get_CID_From_Glyph_Index(face_, glyph, &cid) ? glyph : cid;
}

}  // namespace folioport::pdfwriter
