#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "components/pdfreader/fonts/entries/FontDescriptor.h"
#include "graphics/drawing/geometry.h"

namespace folioport::pdfreader {

class EngineSettings;
class FontCache;
class FontProgram;
class GlyphSource;
class ToUnicode;

/// One code of a shown string. Lengths are in text space at size 1; those of Type 3 went through the font matrix.
struct DecodedChar {
    std::uint32_t code = 0;
    std::uint32_t length = 1;  // in bytes
    std::uint32_t cid = 0;     // in a simple font, the code
    graphics::Point advance;
    graphics::Point origin;  // in vertical writing: the point of the glyph that lies at the current point
    double width = 0;        // the horizontal one, also in vertical writing
    bool isCut = false;      // the string ended within the code
};

/// A font dictionary: how strings fall into codes, how far these advance and what they mean. It belongs to a FontCache.
class GrFont {
public:
    /// Whatever is missing has a default. Throws Failure for a standard CMap when their folder is missing.
    static std::unique_ptr<GrFont> createFromDict(const PdfObject& dictionary, FontCache& cache);
    virtual ~GrFont();

    virtual bool isComposite() const { return false; }
    /// 0 is horizontal, 1 vertical.
    virtual int writingMode() const { return 0; }
    /// The bytes must not be empty; at least one is used.
    virtual DecodedChar decodeNextChar(std::string_view bytes) const = 0;
    /// What the dictionaries say that a code means; empty when they are silent or give a control character.
    virtual std::u32string textOf(const DecodedChar& character) const = 0;
    /// Parses it at the first call.
    const ToUnicode& toUnicodeEntry() const;
    GlyphSource& glyphs() const;

    /// No other font of this process ever has the same.
    std::uint64_t id() const { return id_; }
    const PdfObject& dictionary() const { return dictionary_; }
    const EngineSettings& settings() const;
    GrFontType fontType() const { return descriptor_.type; }
    /// An alias of a standard font is replaced by that font's name.
    const std::string& baseName() const { return name_; }
    std::string_view writtenName() const { return dictionary_.dictGet("BaseFont").asName(); }

    const FontDescriptor& descriptor() const { return descriptor_; }
    bool isFixedWidth() const { return descriptor_.flags & FontDescriptor::fixedWidth; }
    bool isSerif() const { return descriptor_.flags & FontDescriptor::serif; }
    bool isSymbolic() const { return descriptor_.flags & FontDescriptor::symbolic; }
    bool isItalic() const { return descriptor_.flags & FontDescriptor::italic; }
    bool isBold() const { return descriptor_.flags & FontDescriptor::forceBold; }
    void makeBold() { descriptor_.flags |= FontDescriptor::forceBold; }
    const graphics::Matrix& fontMatrix() const { return fontMatrix_; }
    /// Left, bottom, right, top in text space; for Type 3 in glyph space.
    const std::array<double, 4>& fontBBox() const { return descriptor_.box; }

    /// Decodes it at the first call. Null when there is none, or the stream holds no font.
    const FontProgram* embeddedProgram() const;
    /// The file of the font's name in the configured font folders; null when there is none.
    const FontProgram* locatedProgram() const;

protected:
    GrFont(const PdfObject& dictionary, FontDescriptor descriptor, FontCache& cache);

    std::string name_;
    FontDescriptor descriptor_;
    graphics::Matrix fontMatrix_;

private:
    std::uint64_t id_;
    PdfObject dictionary_;
    FontCache& cache_;
    mutable std::shared_ptr<const ToUnicode> toUnicode_;
    mutable std::unique_ptr<GlyphSource> glyphs_;
};

}  // namespace folioport::pdfreader
