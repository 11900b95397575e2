#include "graphics/fonts/faces/Face.h"

#include "graphics/fonts/faces/Shaper.h"
#include "graphics/fonts/faces/freeType.h"
#include "graphics/fonts/faces/readMetrics.h"

#include FT_ADVANCES_H
#include FT_OUTLINE_H

namespace folioport::graphics {
namespace {

// Outlines are loaded at a size rather than in the face's units: PostScript coordinates keep their fractions so, and
// the few faces that assemble their glyphs by hints stay whole.
constexpr int outlinePixels = 1024;
constexpr double outlineUnitsPerEm = outlinePixels * 64;
constexpr FT_Fixed widestAdvance = 0xFFFF;

FT_Face openFace(FT_Library library, const FontFile& file) {
    FT_Face face = nullptr;
    const auto* bytes = reinterpret_cast<const FT_Byte*>(file.bytes.data());
    if (file.faceIndex < 0 || FT_New_Memory_Face(library, bytes, file.bytes.size(), file.faceIndex, &face) != 0) {
        return nullptr;
    }
    const bool hasOutlines = FT_IS_SCALABLE(face) && face->units_per_EM > 0;
    return hasOutlines && FT_Set_Pixel_Sizes(face, 0, outlinePixels) == 0 ? face : nullptr;
}

std::uint64_t nextSerialNumber() {
    static std::atomic<std::uint64_t> count;
    return ++count;
}

// Each keeps its first point: FT_Outline_Reverse would let it begin with the control point of its last curve.
void reverseFigures(FT_Outline& outline) {
    int first = 0;
    for (const int last : std::span(outline.contours, outline.n_contours)) {
        std::reverse(outline.points + first + 1, outline.points + last + 1);
        std::reverse(outline.tags + first + 1, outline.tags + last + 1);
        first = last + 1;
    }
}

// Some faces have empty glyphs for letters and signs that they lack. Where a script joins its letters, one may be
// empty, and there are too many ideographs to look at each.
bool alwaysHasInk(char32_t c) {
    constexpr std::pair<char32_t, char32_t> letters[] = {{0x100, 0x52F}, {0x1E00, 0x1FFF}},
                                            signs[] = {{0x20A0, 0x27FF}, {0x2900, 0x2BFF}, {0x1F000, 0x1FAFF}};
    const auto has = [c](const auto& range) { return c >= range.first && c <= range.second; };
    return std::ranges::any_of(letters, has) || std::ranges::any_of(signs, has);
}

bool isBlank(FT_Face face, FT_UInt glyph) {
    return loadGlyph(face, glyph, FT_LOAD_NO_SCALE) == 0 && face->glyph->format == FT_GLYPH_FORMAT_OUTLINE &&
           face->glyph->outline.n_points == 0;
}

Point inEm(const FT_Vector* point) { return {point->x / outlineUnitsPerEm, -point->y / outlineUnitsPerEm}; }

int beginFigure(const FT_Vector* start, void* target) {
    Path& path = *static_cast<Path*>(target);
    if (!path.isEmpty()) path.close();
    path.moveTo(inEm(start));
    return 0;
}

int addOutlineLine(const FT_Vector* end, void* path) {
    static_cast<Path*>(path)->lineTo(inEm(end));
    return 0;
}

int addOutlineConic(const FT_Vector* control, const FT_Vector* end, void* target) {
    Path& path = *static_cast<Path*>(target);
    const Point twice = inEm(control) * 2;
    path.curveTo((path.points().back() + twice) * (1.0 / 3), (twice + inEm(end)) * (1.0 / 3), inEm(end));
    return 0;
}

int addOutlineCubic(const FT_Vector* control1, const FT_Vector* control2, const FT_Vector* end, void* path) {
    static_cast<Path*>(path)->curveTo(inEm(control1), inEm(control2), inEm(end));
    return 0;
}

}  // namespace

Face::Face(const FontFile& file)
    : library_(startFreeType()), face_(openFace(library_.get(), file)), serialNumber_(nextSerialNumber()) {
    if (!face_) return;
    if (face_->family_name) family_ = face_->family_name;
    chooseCharacterMap();
    style_ = {(face_->style_flags & FT_STYLE_FLAG_BOLD) != 0, (face_->style_flags & FT_STYLE_FLAG_ITALIC) != 0};
    metrics_ = readMetrics(face_);
    unitsPerEm_ = face_->units_per_EM;
    if (FT_IS_SFNT(face_) && !isSymbolic_) shaper_ = std::make_unique<Shaper>(file.bytes, file.faceIndex);
}

Face::~Face() = default;

// FreeType has chosen one for Unicode where the face has it. Two OpenType faces of URW pass their bytes off as that.
void Face::chooseCharacterMap() {
    const bool feignsUnicode = FT_IS_SFNT(face_) && (family_ == "Standard Symbols PS" || family_ == "D050000L");
    isSymbolic_ = !face_->charmap || feignsUnicode;
    if (!face_->charmap && FT_Select_Charmap(face_, FT_ENCODING_MS_SYMBOL) != 0 && face_->num_charmaps > 0) {
        FT_Set_Charmap(face_, face_->charmaps[0]);
    }
}

std::uint32_t Face::readGlyphOf(char32_t character) const {
    if (!face_) return 0;
    const std::lock_guard lock(mutex_);
    if (!isSymbolic_) {
        const FT_UInt glyph = FT_Get_Char_Index(face_, character);
        return glyph && alwaysHasInk(character) && isBlank(face_, glyph) ? 0 : glyph;
    }
    const auto byte = symbolByte(character);
    if (!byte) return 0;
    const FT_UInt glyph = FT_Get_Char_Index(face_, symbolArea + *byte);
    return glyph ? glyph : FT_Get_Char_Index(face_, *byte);
}

std::uint32_t Face::glyphNamed(std::string_view name) const {
    const std::lock_guard lock(mutex_);
    return face_ ? FT_Get_Name_Index(face_, std::string(name).c_str()) : 0;
}

char32_t Face::characterOf(std::uint32_t glyph) const {
    const auto& characters = characters_.get([&] { return std::make_unique<std::vector<char32_t>>(readCharacters()); });
    return glyph < characters.size() ? characters[glyph] : 0;
}

std::vector<char32_t> Face::readCharacters() const {
    if (!face_ || isSymbolic_) return {};
    const std::lock_guard lock(mutex_);
    std::vector<char32_t> characters(face_->num_glyphs);
    FT_UInt glyph = 0;
    for (FT_ULong character = FT_Get_Next_Char(face_, ' ' - 1, &glyph); glyph != 0 && character < NumberMemo::keyCount;
         character = FT_Get_Next_Char(face_, character, &glyph)) {
        if (glyph < characters.size() && !characters[glyph]) characters[glyph] = character;
    }
    return characters;
}

std::uint32_t Face::readAdvance(std::uint32_t glyph) const {
    if (!face_) return 0;
    const std::lock_guard lock(mutex_);
    FT_Fixed advance = 0;
    // The quick way refuses the CIDs of a bare CFF program that lie beyond its number of glyphs.
    const auto askQuickly = [&] { return FT_Get_Advance(face_, glyph, FT_LOAD_NO_SCALE, &advance); };
    if (WorkOfThread::measure(askQuickly) != 0) {
        advance = loadGlyph(face_, glyph, FT_LOAD_NO_SCALE) == 0 ? face_->glyph->advance.x : 0;
    }
    return std::clamp<FT_Fixed>(advance, 0, widestAdvance);
}

std::optional<Path> Face::outline(std::uint32_t glyph) const {
    static constexpr FT_Outline_Funcs steps = {beginFigure, addOutlineLine, addOutlineConic, addOutlineCubic};
    const std::lock_guard lock(mutex_);
    if (!face_ || loadGlyph(face_, glyph, FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP) != 0) return std::nullopt;
    FT_Outline& outline = face_->glyph->outline;
    if (FT_Outline_Get_Orientation(&outline) == FT_ORIENTATION_POSTSCRIPT) reverseFigures(outline);
    Path path;
    if (FT_Outline_Decompose(&outline, &steps, &path) != 0) return std::nullopt;
    if (!path.isEmpty()) path.close();
    return path;
}

}  // namespace folioport::graphics
