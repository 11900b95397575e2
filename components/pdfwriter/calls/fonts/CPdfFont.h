#pragma once

#include <string>
#include <string_view>
#include <unordered_map>

#include "components/pdfwriter/file/CPdfXref.h"
#include "components/pdfwriter/fonts/CPdfFontDef.h"

namespace folioport::pdfwriter {

class CPdfEncoder;
class CPdfToUnicode;

/// What a text of codes adds up to.
struct TextExtent {
    int characters = 0;
    int words = 0;
    int spaces = 0;    // the codes that word spacing acts on: the single byte 32, whatever it stands for
    double width = 0;  // in thousandths of the font's size
};

/// What of the text state takes part in measuring.
struct TextSpacing {
    double size = 0;
    double characterSpace = 0;
    double wordSpace = 0;
};

/// The beginning of a text that fits a width.
struct TextFit {
    std::size_t length = 0;  // in bytes
    double width = 0;
};

/// A font that pages name in their resources: a definition, an encoder and perhaps a ToUnicode object. It is written at
/// each save, with all that was shown in it until then.
class CPdfFont {
public:
    /// What a font is made of; all of it belongs to the document.
    struct Parts {
        Reference reference;
        const CPdfEncoder* encoder = nullptr;  // only a Type0 font may have none
        const CPdfToUnicode* toUnicode = nullptr;
        Compression compression = Compression::none;  // of its program
    };
    /// The descriptors that a save has written and further fonts over their definition share.
    using SharedDescriptors = std::unordered_map<const CPdfFontDef*, Reference>;

    static constexpr std::size_t longestText = 65'535;

    CPdfFont(const CPdfFontDef& definition, Parts parts) : definition_(definition), parts_(parts) {}
    CPdfFont(const CPdfFont&) = delete;
    virtual ~CPdfFont() = default;

    Reference reference() const { return parts_.reference; }
    /// The names by which the document knows its parts; empty for one that it doesn't have.
    const std::string& BaseFontName() const { return definition_.name(); }
    std::string EncoderName() const;
    std::string ToUnicodeName() const;
    /// A Type0 font: its codes may have several bytes, and are shown in hexadecimal.
    virtual bool isComposite() const { return false; }

    /// These are thousandths of the font's size.
    PdfBox GetFontBBox() const { return definition_.descriptor().box; }
    int GetFontAscent() const { return definition_.descriptor().ascent; }
    int GetFontDescent() const { return definition_.descriptor().descent; }
    int GetFontXHeight() const { return definition_.descriptor().xHeight; }
    int GetFontCapHeight() const { return definition_.descriptor().capHeight; }
    virtual int GetFontUnicodeWidth(char32_t character) const { return definition_.UnicodeWidth(character); }

    /// The codes of a UTF-8 text. A character without one becomes "?", or else code 0; a Type0 font leaves it out.
    /// U+FFFE stands for U+0000.
    std::string encode(std::string_view text) const;
    /// Whether a line may break behind this byte: its character is a blank, a tab, a line end or U+0000.
    virtual bool isBlank(std::uint8_t) const { return false; }

    /// These two take codes, and throw stringOutOfRange for more than longestText bytes.
    TextExtent TextWidth(std::string_view codes) const;
    /// Ends behind a line feed, and with `wordWrap` only behind a blank. Nothing fits in a Type0 font.
    TextFit MeasureText(std::string_view codes, double width, const TextSpacing& spacing, bool wordWrap) const;

    virtual void write(FileWriter& file, SharedDescriptors& descriptors) const = 0;

protected:
    const CPdfFontDef& definition() const { return definition_; }
    const Parts& parts() const { return parts_; }

private:
    virtual std::string codeOfCharacter(char32_t character) const = 0;
    virtual TextExtent extentOf(std::string_view codes) const = 0;
    virtual TextFit fit(std::string_view, double, const TextSpacing&, bool) const { return {}; }

    const CPdfFontDef& definition_;
    Parts parts_;
};

}  // namespace folioport::pdfwriter
