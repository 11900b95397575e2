#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "platform/object/IUnknown.h"

namespace folioport {

namespace graphics {
class CFontFileTrueType;
struct Piece;
struct ShaperGlyph;
struct ShaperInput;
struct ShapingOptions;
struct ShapingText;
}  // namespace graphics

/// What HarfBuzz does for `graphics/fonts` and for new PDFs (class CKwTextShaper). It is a component, so that this
/// library and those that it brings aren't loaded for text whose glyphs are known, such as that of most PDFs.
class IKwTextShaper : public virtual IUnknown {
public:
    /// A face for one thread at a time.
    class Face {
    public:
        virtual ~Face() = default;
        /// The glyphs from left to right.
        virtual std::vector<graphics::ShaperGlyph> shape(const graphics::ShaperInput& input,
                                                         const graphics::ShapingOptions& options) = 0;
        /// 0 when there is none.
        virtual std::uint32_t verticalGlyphOf(char32_t character) = 0;
    };

    /// The program must outlive the face.
    virtual std::unique_ptr<Face> OpenFace(std::string_view program, std::int32_t faceIndex) const = 0;
    /// Each character with the marks and joiners that follow it. Blanks, digits and punctuation take the script before
    /// them.
    virtual std::vector<graphics::Piece> FindClusters(const graphics::ShapingText& text) const = 0;
    /// A letter without its accents.
    virtual char32_t BaseLetterOf(char32_t character) const = 0;

    struct FontSubset {
        std::string program;                // a whole file
        std::vector<std::uint16_t> glyphs;  // the new numbers of those that were asked for
    };

    /// A font with these glyphs alone. Nothing when its tables aren't sound.
    virtual std::optional<FontSubset> SubsetFont(const graphics::CFontFileTrueType& file,
                                                 std::span<const std::uint16_t> glyphs, bool keepsHints,
                                                 bool showsGlyph0) const = 0;
};

}  // namespace folioport
