#pragma once

#include <array>
#include <optional>
#include <unordered_map>

#include "components/pdfwriter/calls/fonts/readAfm.h"
#include "components/pdfwriter/fonts/CPdfFontDef.h"
#include "components/pdfwriter/fonts/FontProgram.h"

namespace folioport::pdfwriter {

/// How the program that comes with an AFM file is written.
enum class Type1ProgramKind { text, compact, openType };

/// A face that is known by its metrics: one of the 14 standard fonts, or an AFM file with or without its program.
class Type1FontDef : public CPdfFontDef {
public:
    using Glyph = Type1Metrics::Glyph;

    /// Null for any other name than the 14.
    static std::unique_ptr<Type1FontDef> CreateStandard(std::string_view name);
    /// Throws what readAfm() does, and unsupportedType1Font for a program that is damaged or of another kind.
    static std::unique_ptr<Type1FontDef> LoadType1(std::string_view afm, std::optional<std::string> program,
                                                   Type1ProgramKind kind);

    Type1FontDef(Type1Metrics metrics, std::optional<FontProgram> program, bool isStandard);
    Type1FontDef(const Type1FontDef&) = delete;

    bool isStandard() const { return isStandard_; }
    bool isFontSpecific() const { return metrics_.isFontSpecific; }
    const std::string& characterSet() const { return metrics_.characterSet; }
    const std::optional<FontProgram>& program() const { return program_; }

    /// These two answer null where the font has no glyph. A viewer finds a character by its name, so the glyph of the
    /// usual name comes first: "space" for U+00A0.
    const Glyph* glyphOfCharacter(char32_t character) const;
    const Glyph* glyphOfOwnCode(std::uint8_t code) const { return byCode_[code]; }
    int widthOf(const Glyph* glyph) const { return glyph ? glyph->width : descriptor_.missingWidth; }
    int UnicodeWidth(char32_t character) const override { return widthOf(glyphOfCharacter(character)); }

private:
    Type1Metrics metrics_;
    std::optional<FontProgram> program_;
    bool isStandard_;
    std::unordered_map<char32_t, const Glyph*> byCharacter_;
    std::array<const Glyph*, 256> byCode_{};
};

}  // namespace folioport::pdfwriter
