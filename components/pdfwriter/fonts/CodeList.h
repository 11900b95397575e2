#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

namespace folioport::pdfwriter {

/// Codes of one or two bytes, given from 1 on in the order of first use. A code stands for a text and, where the
/// drawing side has chosen one, a glyph; it keeps both for good. Code 0 is U+0000.
class CodeList {
public:
    /// What a code that was never given reads as.
    static constexpr char32_t unassigned = 0x25A1;

    struct Entry {
        std::string text;
        std::uint16_t glyph = 0;
    };

    explicit CodeList(int bytesPerCode);

    std::uint16_t lastCode() const { return entries_.size() - 1; }
    bool isFull() const { return entries_.size() == std::size_t{1} << 8 * bytesPerCode_; }
    /// By code.
    const std::vector<Entry>& entries() const { return entries_; }

    std::optional<std::uint16_t> find(std::string_view text, std::uint16_t glyph) const {
        const auto entry = codes_.find(Key{text, glyph});
        return entry == codes_.end() ? std::nullopt : std::optional(entry->second);
    }
    /// The next code, for something that has none; the list isn't full.
    std::uint16_t add(std::string_view text, std::uint16_t glyph);

    /// The first character of the code's text.
    char32_t UnicodeOfCode(std::uint16_t code) const;
    std::optional<std::uint16_t> CodeOfUnicode(char32_t character) const;
    /// Whether each character of the text has a code.
    bool covers(std::string_view text) const;
    /// Gives codes to all characters of the text that have none, or to none when that would pass code 254.
    bool AddCodes(std::string_view text);
    /// Gives codes to as many of them as fit.
    void fill(std::string_view text);

    /// The text of a font's "ToUnicode" stream.
    std::string toUnicodeCMap() const;

private:
    struct Key {
        std::string_view text;
        std::uint16_t glyph;
    };
    /// Hashes and compares entries and keys alike, so that a search copies no text.
    struct ByKey {
        using is_transparent = void;

        std::size_t operator()(const auto& key) const noexcept {
            std::size_t hash = key.glyph;
            for (const unsigned char byte : key.text) hash = hash * 65599 + byte;
            return hash;
        }
        bool operator()(const auto& one, const auto& other) const noexcept {
            return one.glyph == other.glyph && one.text == other.text;
        }
    };

    int bytesPerCode_;
    std::vector<Entry> entries_;
    std::unordered_map<Entry, std::uint16_t, ByKey, ByKey> codes_;
};

}  // namespace folioport::pdfwriter
