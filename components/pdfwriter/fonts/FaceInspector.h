#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

struct FT_LibraryRec_;
struct FT_FaceRec_;

namespace folioport::pdfwriter {

/// Asks FreeType about a font program. It has a library of its own, so writers share no lock.
class FaceInspector {
public:
    /// The bytes must outlive it. Nothing when FreeType refuses them.
    static std::optional<FaceInspector> open(std::string_view program, int faceIndex = 0);

    /// Texts that the font lacks are empty.
    std::string familyName() const;
    std::string styleName() const;
    std::string postScriptName() const;
    std::string glyphName(std::uint16_t glyph) const;
    bool hasGlyphNames() const;
    /// Its glyphs are put together by their hints, as in some old Chinese fonts.
    bool needsHints() const;
    /// In the font's units; 0 for a glyph that doesn't load.
    int glyphTop(std::uint16_t glyph) const;
    /// By this number a PDF finds the glyph in a CFF program: what its charset says, or without CIDs its own number.
    std::uint16_t cidOf(std::uint16_t glyph) const;

private:
    FaceInspector() = default;

    std::shared_ptr<FT_LibraryRec_> library_;  // owns the face
    FT_FaceRec_* face_ = nullptr;
};

}  // namespace folioport::pdfwriter
