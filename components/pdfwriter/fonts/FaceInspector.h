#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>

#include "interfaces/drawing/FontFile.h"

namespace folioport::pdfwriter {

/// Asks FreeType about a font program. A face that was drawn with is open already.
class FaceInspector {
public:
    /// Nothing when FreeType refuses the program.
    static std::optional<FaceInspector> open(std::shared_ptr<const FontFile> file);
    /// The bytes must outlive it.
    static std::optional<FaceInspector> open(std::string_view program);

    /// Texts that the font lacks are empty.
    std::string familyName() const;
    std::string styleName() const;
    std::string postScriptName() const;
    std::string glyphName(std::uint16_t glyph) const;
    bool hasGlyphNames() const;
    /// Its glyphs are put together by their hints, as in some old Chinese fonts.
    bool needsHints() const;
    /// As the large fonts for East Asian text.
    bool isCidKeyed() const;
    /// In the font's units; 0 for a glyph that doesn't load.
    int glyphTop(std::uint16_t glyph) const;
    /// By this number a PDF finds the glyph in a CFF program: what its charset says, or without CIDs its own number.
    std::uint16_t cidOf(std::uint16_t glyph) const;

private:
    explicit FaceInspector(std::shared_ptr<const FontFile> file) : file_(std::move(file)) {}

    std::shared_ptr<const FontFile> file_;
};

}  // namespace folioport::pdfwriter
