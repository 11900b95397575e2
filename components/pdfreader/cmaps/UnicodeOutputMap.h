#pragma once

#include <array>
#include <cstdint>
#include <initializer_list>
#include <map>
#include <memory>
#include <string>
#include <string_view>

#include "components/pdfreader/cmaps/RangeMap.h"

namespace folioport::pdfreader {

/// Turns characters into the bytes of an encoding for extracted text.
class UnicodeOutputMap {
public:
    /// "Latin1", "ASCII7", "Symbol", "ZapfDingbats", "UTF-8" or "UCS-2"; null for any other name.
    static std::shared_ptr<const UnicodeOutputMap> builtIn(std::string_view encodingName);
    /// Each line is "character code" or "first last code", in hexadecimal digits. A code has 16 bytes at most, that of
    /// a range four; other lines are skipped.
    static UnicodeOutputMap parse(std::string_view text);

    /// Empty for a character that the encoding lacks.
    std::string encode(char32_t character) const;
    /// The encoding is itself a form of Unicode.
    bool unicodeOut() const { return form_ != Form::table; }

private:
    enum class Form { table, utf8, ucs2 };

    /// Of a range's first character.
    struct Code {
        std::uint32_t number;
        int length;
    };
    /// Characters that are all written in the same way.
    struct Substitution {
        std::u32string_view characters;
        std::string_view bytes;
    };

    explicit UnicodeOutputMap(Form form = Form::table) : form_(form) {}
    static UnicodeOutputMap plainText();
    static UnicodeOutputMap latin1();
    static UnicodeOutputMap ascii7();
    static UnicodeOutputMap inverseOf(const std::array<char16_t, 256>& encoding);

    void addLine(std::string_view line);
    void addBytes(char32_t first, char32_t last, std::uint8_t firstByte) {
        ranges_.assign(first, last, {firstByte, 1});
    }
    void addSubstitutions(std::initializer_list<Substitution> substitutions);

    Form form_;
    RangeMap<Code> ranges_;
    std::map<char32_t, std::string> exceptions_;  // for characters that no range has
};

}  // namespace folioport::pdfreader
