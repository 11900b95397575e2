/*
 * Opens font bytes with FreeType so that tests can compare its view of a font with the project's
 * own. The object owns the bytes, the library and the face together, and throws if FreeType
 * rejects the font or a glyph.
 */
#pragma once

#include <stdexcept>
#include <string>
#include <vector>

#include <ft2build.h>
#include FT_FREETYPE_H

namespace folioport::graphics {

/// A font as FreeType sees it.
class JudgedFace {
public:
    // FreeType reads from the given memory without copying it, so the bytes are kept in a member
    // for as long as the face lives.
    explicit JudgedFace(std::string bytes, int index = 0) : bytes_(std::move(bytes)) {
        FT_Init_FreeType(&library_);
        if (FT_New_Memory_Face(library_, reinterpret_cast<const FT_Byte*>(bytes_.data()), bytes_.size(), index,
                               &face_)) {
            // The destructor does not run when a constructor throws, so the library is released
            // here.
            FT_Done_FreeType(library_);
            throw std::runtime_error("FreeType refuses the font");
        }
    }
    // A copy would release the same library twice.
    JudgedFace(const JudgedFace&) = delete;
    // Releasing the library also releases its faces, while bytes_ still exists.
    ~JudgedFace() { FT_Done_FreeType(library_); }

    FT_Face get() const { return face_; }

    /// The glyph's advance, and the x and y of each of its points.
    std::vector<long> shape(int glyph) const {
        // Unscaled loading gives whole font units, so shapes compare exactly. Each load replaces
        // the glyph slot of the face, which callers of get() share.
        if (FT_Load_Glyph(face_, glyph, FT_LOAD_NO_SCALE)) throw std::runtime_error("FreeType refuses the glyph");
        std::vector<long> numbers{face_->glyph->advance.x};
        const FT_Outline& outline = face_->glyph->outline;
        for (int point = 0; point < outline.n_points; ++point) {
            numbers.insert(numbers.end(), {outline.points[point].x, outline.points[point].y});
        }
        return numbers;
    }

    std::string glyphName(int glyph) const {
        // Stays empty if the font has no glyph names.
        char name[128] = "";
        FT_Get_Glyph_Name(face_, glyph, name, sizeof name);
        return name;
    }

private:
    std::string bytes_;
    FT_Library library_ = nullptr;
    FT_Face face_ = nullptr;
};

}  // namespace folioport::graphics
