#include "components/common/encoding/guessEncoding.h"

#include <algorithm>
#include <utility>

#include "components/common/createOrFail.h"
#include "components/common/encoding/findAlphabet.h"
#include "components/common/encoding/findOldAlphabet.h"
#include "components/common/encoding/findOwnAlphabet.h"
#include "components/common/encoding/findWideAlphabet.h"
#include "interfaces/IKwCharsetDetector.h"
#include "platform/object/Failure.h"
#include "platform/text/CodePage.h"
#include "platform/text/utf8.h"

namespace folioport::common {
namespace {

using namespace std::string_view_literals;

constexpr std::size_t sampleSize = 16 * 1024;

/// The longer of two that begin alike comes first.
constexpr std::pair<std::string_view, std::string_view> byteOrderMarks[] = {{"\xEF\xBB\xBF", "UTF-8"},
                                                                            {"\xFF\xFE\0\0"sv, "UTF-32LE"},
                                                                            {"\0\0\xFE\xFF"sv, "UTF-32BE"},
                                                                            {"\xFF\xFE", "UTF-16LE"},
                                                                            {"\xFE\xFF", "UTF-16BE"}};

bool isControl(char32_t character) { return character < ' ' && (character < '\t' || character > '\r'); }

bool hasControls(std::string_view bytes) {
    return std::ranges::any_of(bytes, [](unsigned char byte) { return byte != 0 && isControl(byte); });
}

/// Nearly any bytes give some UTF-16 characters, so what counts is the share of Latin ones, which have a zero byte.
/// Blanks and line ends are the only such in other scripts, whose bytes then make no other text.
bool isUtf16(std::string_view sample, bool isBigEndian) {
    constexpr std::size_t mostCharactersForALatinOne = 200;
    const std::size_t units = sample.size() / 2;
    std::size_t latin = 0;
    bool isInPair = false;
    for (std::size_t unit = 0; unit < units; ++unit) {
        const unsigned char high = sample[2 * unit + !isBigEndian];
        const unsigned char low = sample[2 * unit + isBigEndian];
        if (high == 0 && low == 0) return false;
        if (std::exchange(isInPair, high >= 0xD8 && high < 0xDC) != (high >= 0xDC && high < 0xE0)) return false;
        latin += high == 0 && !isControl(low);
    }
    return 2 * latin > units ||
           (latin * mostCharactersForALatinOne >= units && (hasControls(sample) || !isUtf8(sample)));
}

/// Empty when the bytes are no UTF-16.
std::string_view unmarkedUtf16(std::string_view bytes) {
    const std::string_view sample = bytes.substr(0, sampleSize);
    if (bytes.size() % 2 != 0 || sample.find('\0') == sample.npos) return {};
    std::size_t zeros[2] = {};
    for (std::size_t position = 0; position < sample.size(); ++position) zeros[position % 2] += sample[position] == 0;
    const bool isBigEndian = zeros[0] > zeros[1];
    return !isUtf16(sample, isBigEndian) ? "" : isBigEndian ? "UTF-16BE" : "UTF-16LE";
}

/// A name that was itself read as ASCII can't be true of any other encoding.
bool isKnownAndKeepsAscii(std::string_view name) {
    constexpr std::string_view ascii = "<a+b>";
    try {
        return decodeText(ascii, name) == ascii;
    } catch (const Failure&) {
        return false;
    }
}

/// The first lines that are more than ASCII: all others would only speak for English.
std::string tellingLines(std::string_view bytes) {
    constexpr std::size_t longestLead = 256;
    std::string lines;
    for (std::size_t ascii; lines.size() < sampleSize && (ascii = asciiLength(bytes)) < bytes.size();) {
        const std::size_t start = std::max(bytes.rfind('\n', ascii) + 1, ascii - std::min(ascii, longestLead));
        const std::size_t end = std::min({bytes.find('\n', ascii), bytes.size(), start + sampleSize});
        lines.append(bytes.substr(start, end - start)) += '\n';
        bytes.remove_prefix(end);
    }
    return lines;
}

/// Two pairs of encodings differ in few places, and the detector answers only one of each.
std::string betterOfPair(std::string encoding, std::string_view bytes) {
    constexpr char capitalAlphaInIso = '\xB6';
    if (encoding == "KOI8-R") return "KOI8-U";  // with the letters of Ukrainian for a few rare frames
    if (encoding != "ISO-8859-7" && encoding != "CP1253") return encoding;
    return bytes.find(capitalAlphaInIso) == bytes.npos ? "CP1253" : "ISO-8859-7";
}

/// Empty when the detector isn't sure enough.
std::string detectedEncoding(std::string_view lines) {
    constexpr std::int32_t leastConfidence = 25, highConfidence = 95;
    const auto match = createOrFail<IKwCharsetDetector>("CKwCharsetDetector")->Detect(lines);
    if (match.confidence < highConfidence || !isKnownAndKeepsAscii(match.name)) {
        for (const auto find : {findWideAlphabet, findAlphabet})
            if (const std::string_view found = find(lines); !found.empty()) return std::string(found);
    }
    if (match.confidence < leastConfidence && !hasPiecesOf(4, lines)) return "";
    return isKnownAndKeepsAscii(match.name) ? match.name : "";
}

bool isLatinPage(std::string_view name) { return decodeText("\xE9", name) == "é"; }

/// Pages often name another encoding than they are in. What reads as UTF-8 is no Latin code page, and a long text no
/// other; in UTF-8 there are fewer errors than letters beyond ASCII.
bool isBelied(std::string_view name, std::string_view bytes) {
    constexpr std::size_t manyLetters = 8;  // few words of any encoding read as UTF-8 by chance
    const bool isNamedUtf8 = decodeText("é", name) == "é";
    if (isNamedUtf8 && isUtf8(bytes)) return false;
    Utf8Count count;
    count.add(bytes);
    if (count.isAscii()) return false;
    if (count.isMostlyUtf8()) return !isNamedUtf8 && (isLatinPage(name) || count.letters >= manyLetters);
    return isNamedUtf8 && count.errors > count.letters;
}

}  // namespace

std::string_view markedEncoding(std::string_view bytes) {
    for (const auto& [mark, encoding] : byteOrderMarks)
        if (bytes.starts_with(mark)) return encoding;
    return {};
}

void Utf8Count::add(std::string_view bytes) {
    if (isUtf8(bytes)) {
        letters += std::ranges::count_if(bytes, [](unsigned char byte) { return byte >= 0xC0; });
        return;
    }
    for (std::size_t ascii; (ascii = asciiLength(bytes)) < bytes.size();) {
        bytes.remove_prefix(ascii);
        const std::size_t before = bytes.size();
        const char32_t character = takeCharacter(bytes);
        // "CAFÉ®" has one in a Latin code page.
        const bool isPhonetic = character >= 0x240 && character < 0x280;
        if (!isPhonetic) ++(before - bytes.size() > 1 ? letters : errors);
    }
}

void EncodingGuess::add(std::string_view bytes) {
    Utf8Count here;
    here.add(bytes);
    utf8_.letters += here.letters;
    utf8_.errors += here.errors;
    if (here.errors > mostErrors_) mostErrors_ = here.errors, foreign_ = bytes;
    if (utf8_.isAscii() && !switchesToJapanese_)
        switchesToJapanese_ = bytes.find("\x1B$B") != bytes.npos || bytes.find("\x1B$@") != bytes.npos;
}

bool EncodingGuess::isSettled() const {
    constexpr std::size_t manyErrors = 1000;
    return utf8_.errors > std::max(manyErrors, utf8_.letters);
}

std::string EncodingGuess::encoding() const {
    if (utf8_.isAscii() && switchesToJapanese_) return "ISO-2022-JP";
    if (utf8_.isMostlyUtf8()) return "UTF-8";
    const std::string lines = tellingLines(foreign_);
    std::string likeliest = betterOfPair(detectedEncoding(lines), foreign_);
    if (likeliest.empty()) likeliest = findOwnAlphabet(foreign_);
    if (likeliest.empty()) likeliest = "CP1252";
    if (!isLatinPage(likeliest)) return likeliest;
    if (utf8_.letters >= 2 * utf8_.errors) return "UTF-8";  // no Latin words read as that, not even in part
    const std::string_view old = findOldAlphabet(lines, likeliest);
    return old.empty() ? likeliest : std::string(old);
}

std::string guessEncoding(std::string_view bytes) {
    if (const std::string_view marked = markedEncoding(bytes); !marked.empty()) return std::string(marked);
    if (const std::string_view utf16 = unmarkedUtf16(bytes); !utf16.empty()) return std::string(utf16);
    EncodingGuess guess;
    guess.add(bytes);
    return guess.encoding();
}

std::string decodeGuessing(std::string_view bytes, std::initializer_list<std::string_view> declared) {
    for (const auto& [mark, encoding] : byteOrderMarks)
        if (bytes.starts_with(mark)) return decodeText(bytes.substr(mark.size()), encoding);
    for (const std::string_view name : declared)
        if (isKnownAndKeepsAscii(trim(name)) && !isBelied(trim(name), bytes)) return decodeText(bytes, trim(name));
    return decodeText(bytes, guessEncoding(bytes));
}

}  // namespace folioport::common
