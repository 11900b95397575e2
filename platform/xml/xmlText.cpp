/*
 * Finds out how an XML text is encoded, turns it into UTF-8 and rewrites character references that
 * the parser can't take as they are. The first bytes decide about the encoding, and the
 * declaration is read only when they say nothing. toUtf8() decodes by that answer.
 * mendReferences() writes UTF-8 into the text, so it comes after the decoding, and before the
 * parser resolves the references itself.
 */
#include "platform/xml/xmlText.h"

#include <charconv>
#include <utility>

#include "platform/text/CodePage.h"
#include "platform/text/utf8.h"

namespace folioport {

namespace {

using namespace std::string_view_literals;

/// What the first bytes say about the encoding; empty when they only say that ASCII can be read.
std::string_view encodingOfStart(std::string_view bytes) {
    // Longer beginnings have to come first: the four bytes of the UTF-32LE mark start with the two
    // of UTF-16LE. The suffix sv keeps the zeros, at which a plain literal would end.
    constexpr std::pair<std::string_view, std::string_view> starts[] = {
        {byteOrderMark, "UTF-8"},   {"\xFF\xFE\0\0"sv, "UTF-32LE"}, {"\0\0\xFE\xFF"sv, "UTF-32BE"},
        {"<\0\0\0"sv, "UTF-32LE"},  {"\0\0\0<"sv, "UTF-32BE"},      {"\xFF\xFE"sv, "UTF-16LE"},
        {"\xFE\xFF"sv, "UTF-16BE"}, {"<\0"sv, "UTF-16LE"},          {"\0<"sv, "UTF-16BE"},
    };
    for (const auto& [start, encoding] : starts) {
        if (bytes.starts_with(start)) return encoding;
    }
    return {};
}

std::string_view declaredEncoding(std::string_view text) {
    if (!text.starts_with("<?xml")) return {};
    const std::string_view declaration = text.substr(0, text.find("?>"));
    const std::size_t name = declaration.find("encoding");
    if (name == std::string_view::npos) return {};
    const std::size_t open = declaration.find_first_of("\"'", name);
    if (open == std::string_view::npos) return {};
    const std::size_t close = declaration.find(declaration[open], open + 1);
    if (close == std::string_view::npos) return {};
    return declaration.substr(open + 1, close - open - 1);
}

/// The character that a reference beginning at `at` stands for, and where it ends; nothing when it is none.
std::pair<char32_t, std::size_t> referencedCharacter(std::string_view text, std::size_t at) {
    if (text.substr(at, 2) != "&#") return {0, 0};
    const bool isHex = text.substr(at, 3) == "&#x";
    std::uint32_t character = 0;
    const char* const begin = text.data() + at + (isHex ? 3 : 2);
    const auto [end, error] = std::from_chars(begin, text.data() + text.size(), character, isHex ? 16 : 10);
    if (end == begin || end == text.data() + text.size() || *end != ';') return {0, 0};
    // A number with too many digits is still passed to its last digit, but character stays 0. It
    // is set to one above the largest character, 0x10FFFF, so that it isn't taken for a zero.
    if (error != std::errc()) character = 0x110000;
    return {character, end + 1 - text.data()};
}

}  // namespace

std::string_view foreignEncodingOf(std::string_view text) {
    std::string_view encoding = encodingOfStart(text);
    if (encoding.empty()) {
        encoding = declaredEncoding(text);
        // Text that can be read this far isn't in an encoding of wider units, whatever it says.
        const bool isWide = equalIgnoringCase(encoding.substr(0, 4), "utf-") || equalIgnoringCase(encoding, "ucs-2");
        if (isWide || equalIgnoringCase(encoding, "utf8") || equalIgnoringCase(encoding, "us-ascii")) encoding = {};
    }
    // Only a byte order mark can still answer UTF-8 here, and it wins over whatever the
    // declaration says.
    return encoding == "UTF-8" ? std::string_view() : encoding;
}

void toUtf8(std::string& text) {
    if (const std::string_view encoding = foreignEncodingOf(text); !encoding.empty()) {
        // encoding may point into text, so it mustn't be used after this assignment.
        text = decodeText(text, encoding);
    } else if (!isUtf8(text)) {
        text = validUtf8(text);
    }
    if (text.starts_with(byteOrderMark)) text.erase(0, byteOrderMark.size());
}

void mendReferences(std::string& text) {
    std::string mended;
    std::size_t copied = 0;
    for (std::size_t at = text.find("&#"); at != std::string::npos; at = text.find("&#", at)) {
        auto [character, end] = referencedCharacter(text, at);
        const bool isSurrogate = character >= 0xD800 && character < 0xE000;
        // What is no reference, or one to an ordinary character, is left for the parser, and the
        // search goes on behind its "&#".
        if (end == 0 || (character != 0 && character <= 0x10FFFF && !isSurrogate)) {
            at += 2;
            continue;
        }
        if (character >= 0xD800 && character < 0xDC00) {
            const auto [low, lowEnd] = referencedCharacter(text, end);
            if (low >= 0xDC00 && low < 0xE000) {
                // Each half carries ten bits: 0xD83D and 0xDE00 give 0x10000 + 0xF400 + 0x200 =
                // 0x1F600.
                character = 0x10000 + ((character & 0x3FF) << 10) + (low & 0x3FF);
                end = lowEnd;
            }
        }
        mended.append(text, copied, at - copied);
        appendUtf8(mended, character ? character : replacementCharacter);
        copied = at = end;
    }
    // When nothing was mended, copied is still 0 and the text stays untouched.
    if (copied > 0) text = mended.append(text, copied);
}

unsigned parserFlags(const XmlOptions& options) {
    unsigned flags = pugi::parse_default | pugi::parse_ws_pcdata_single;
    // parse_full already includes comments and processing instructions, so keepComments adds
    // nothing to keepAll.
    if (options.keepAll) flags = pugi::parse_full | pugi::parse_ws_pcdata;
    if (options.keepComments) flags |= pugi::parse_comments | pugi::parse_pi;
    return flags;
}

}  // namespace folioport
