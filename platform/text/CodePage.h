#pragma once

#include <array>
#include <cstdint>
#include <mutex>
#include <string>
#include <string_view>
#include <vector>

namespace folioport {

/// One Windows or Macintosh code page, looked up by its number and kept for the life of the program.
class CodePage {
public:
    /// 42 is the symbol page (a byte from 0x20 on is U+F000 + byte), 65001 UTF-8. A page that is unknown here gives its
    /// nearest relative, else 1252.
    static const CodePage& of(int number);

    CodePage(const CodePage&) = delete;
    CodePage& operator=(const CodePage&) = delete;

    /// The page's own number, which differs from the one asked for when a relative stands in.
    int number() const { return number_; }
    /// Its name for decodeText(); empty for the symbol page and UTF-8.
    const std::string& name() const { return name_; }
    bool isDoubleByte() const { return !pairs_.empty(); }

    /// Appends the characters of `bytes` as UTF-8 and returns how many bytes were used: all but a lead byte, or the
    /// beginning of a UTF-8 character, at the end of `bytes`, which belongs before the next piece. Unknown bytes become
    /// U+FFFD.
    std::size_t decode(std::string_view bytes, std::string& text) const;

    /// decode() for a piece that nothing follows: an unfinished character at the end becomes U+FFFD.
    void decodeLast(std::string_view bytes, std::string& text) const;

    /// Appends the bytes of `character`; false, and nothing appended, when the page doesn't have it.
    bool encode(char32_t character, std::string& bytes) const;

    /// What each byte stands for, as UTF-8.
    struct Utf8 {
        std::array<char, 3> bytes;
        std::uint8_t length;
    };
    using ByteTable = std::array<Utf8, 256>;

private:
    CodePage(int number, const std::string& name);

    std::size_t decodePairs(std::string_view bytes, std::string& text) const;

    int number_;
    std::string name_;
    ByteTable characters_{};
    std::array<bool, 256> leads_{};
    std::vector<char16_t> pairs_;  // by lead byte * 256 + second byte; 0 for none

    mutable std::once_flag codesMade_;
    mutable std::vector<std::uint16_t> codes_;  // the way back, made for the first encode()
};

/// The bytes as UTF-8 text, read in an encoding that iconv knows by `name`; broken bytes become U+FFFD. Throws Failure
/// (errorFileFormat) for an unknown name; a name with characters other than letters, digits, "-" and "_" is unknown.
/// Names that files often give to a wider encoding, as "gb2312" or "iso-8859-1", are read as that.
std::string decodeText(std::string_view bytes, std::string_view name);

}  // namespace folioport
