/*
 * Splits the bytes of a PDF into tokens. nextToken skips white space and comments, looks at the
 * next byte and passes control to the reader for that kind of token. A table of character classes
 * drives the choice and also readRun, which gathers names, keywords and the plain parts of
 * strings. Readers for names and strings start behind the opening mark, those for numbers and
 * keywords at the first byte. Nothing is read ahead beyond the stream's own window, so the stream
 * stands right behind the token.
 */
#include "components/pdfreader/file/PdfLexer.h"

#include <array>
#include <limits>

#include "components/common/pdf/characters.h"
#include "platform/text/percentEncoding.h"

namespace folioport::pdfreader {
namespace {

enum CharClass : std::uint8_t {
    spaceClass = 1,
    regularClass = 2,
    numberStartClass = 4,
    commentClass = 8,       // goes on with a comment
    plainStringClass = 16,  // stands for itself in a literal string
};

// A byte can have several classes; digits and signs are regular too. Delimiters are neither space
// nor regular, which is what ends a name or keyword before them.
constexpr auto lexerCharClass = [] {
    std::array<std::uint8_t, 256> classes{};
    for (int byte = 0; byte < 256; ++byte) {
        const auto among = [byte](std::string_view set) { return set.find(static_cast<char>(byte)) != set.npos; };
        if (among(pdf::whiteSpace)) {
            classes[byte] |= spaceClass;
        } else if (!among(pdf::delimiters)) {
            classes[byte] |= regularClass;
        }
        if (among("0123456789+-.")) classes[byte] |= numberStartClass;
        if (!among("\r\n")) classes[byte] |= commentClass;
        if (!among("()\\")) classes[byte] |= plainStringClass;
    }
    return classes;
}();

constexpr std::size_t longestToken = 256 << 20;  // a longer one is cut

// The end of the stream isn't a byte, so it must be ruled out before the table is indexed.
bool hasClass(int byte, std::uint8_t classes) { return byte != Stream::end && lexerCharClass[byte] & classes; }

std::size_t runLength(Bytes bytes, std::uint8_t classes) {
    std::size_t length = 0;
    while (length < bytes.size() && lexerCharClass[bytes[length]] & classes) ++length;
    return length;
}

bool isDecimalDigit(int byte) { return byte >= '0' && byte <= '9'; }

bool takeByte(Stream& source, int byte) {
    if (source.peekByte() != byte) return false;
    source.consume(1);
    return true;
}

/// The digits of a number, as many as 64 bits hold, and the power of ten that goes with them.
class DecimalDigits {
public:
    void addWhole(int digit) {
        // A whole digit that no longer fits is dropped, but still makes the number ten times
        // larger.
        if (!add(digit) && exponent_ < largestExponent) ++exponent_;
    }
    void addFraction(int digit) {
        // A fraction digit that doesn't fit is simply lost. For 0.25 the digits are 25 and the
        // exponent is -2.
        if (exponent_ > -largestExponent && add(digit)) --exponent_;
    }

    PdfObject integer(bool negative) const {
        // The negative range reaches one further: -9223372036854775808 is still an integer, while
        // the same digits without the minus become a real.
        if (exponent_ > 0 || digits_ > std::uint64_t{std::numeric_limits<std::int64_t>::max()} + negative) {
            return real(negative);
        }
        return PdfObject::integer(static_cast<std::int64_t>(negative ? -digits_ : digits_));
    }
    PdfObject real(bool negative) const {
        const auto digits = static_cast<double>(digits_);
        // Powers of ten up to 10^22 are exact in a double and 0.01 is not, so 25 / 100 is more
        // exact than 25 * 0.01. The exponent stays within the table, from -100 to 100.
        const double value = exponent_ > 0 ? digits * powersOfTen[exponent_] : digits / powersOfTen[-exponent_];
        return PdfObject::real(negative ? -value : value);
    }

private:
    static constexpr int largestExponent = 100;
    static constexpr auto powersOfTen = [] {
        std::array<double, largestExponent + 1> powers{1};
        for (int i = 1; i <= largestExponent; ++i) powers[i] = powers[i - 1] * 10;
        return powers;
    }();

    bool add(int digit) {
        // Below this limit, times ten plus nine still fits 64 bits. Once a digit is refused, so
        // are all later ones, since digits_ no longer changes; none can slip into the wrong place.
        if (digits_ >= std::numeric_limits<std::uint64_t>::max() / 10) return false;
        digits_ = digits_ * 10 + digit;
        return true;
    }

    std::uint64_t digits_ = 0;
    int exponent_ = 0;
};

}  // namespace

bool PdfLexer::isSpace(int byte) { return hasClass(byte, spaceClass); }

bool PdfLexer::isRegular(int byte) { return hasClass(byte, regularClass); }

int PdfLexer::hexDigitOrZero(int byte) {
    if (isDecimalDigit(byte)) return byte - '0';
    // Sets the bit that tells small letters from capitals: 'A' becomes 'a', which gives 10.
    const int letter = byte | ('a' - 'A');
    return letter >= 'a' && letter <= 'f' ? letter - 'a' + 10 : 0;
}

PdfObject PdfLexer::nextToken() {
    const int first = skipSpace();
    // Has to come before the test for regular characters, which digits, signs and the point pass
    // as well.
    if (hasClass(first, numberStartClass)) return readNumber();
    if (hasClass(first, regularClass)) return readKeyword();
    // Takes the byte in every case, so even an error moves the lexer on and a caller's loop can't
    // stand still.
    switch (source_.readByte()) {
        case Stream::end: return PdfObject::eof();
        case '/': return readName();
        case '(': return readLiteralString();
        case '[': return PdfObject::command("[");
        case ']': return PdfObject::command("]");
        case '<': return takeByte(source_, '<') ? PdfObject::command("<<") : readHexString();
        case '>': return takeByte(source_, '>') ? PdfObject::command(">>") : PdfObject::error();
        default: return PdfObject::error();
    }
}

std::optional<std::int64_t> PdfLexer::nextInteger() {
    // What doesn't start like a number stays unread, but a real such as 1.5 is consumed although
    // the answer is null.
    if (!hasClass(skipSpace(), numberStartClass)) return std::nullopt;
    const PdfObject number = readNumber();
    return number.isInt() ? std::optional(number.asInt64()) : std::nullopt;
}

bool PdfLexer::takeWord(std::string_view word) {
    skipSpace();
    // Letters that matched before a difference stay consumed, and what follows the word isn't
    // checked.
    return std::ranges::all_of(word, [this](char letter) { return takeByte(source_, letter); });
}

int PdfLexer::skipSpace() {
    while (true) {
        const int byte = source_.peekByte();
        if (hasClass(byte, spaceClass)) {
            source_.consume(1);
        } else if (byte == '%') {
            while (hasClass(source_.peekByte(), commentClass)) source_.consume(1);
        } else {
            return byte;
        }
    }
}

PdfObject PdfLexer::readNumber() {
    const bool negative = takeByte(source_, '-');
    if (!negative) takeByte(source_, '+');
    DecimalDigits digits;
    int byte;
    for (; isDecimalDigit(byte = source_.peekByte()); source_.consume(1)) digits.addWhole(byte - '0');
    // A point makes it a real, even without digits behind it: "5" is an integer, "5." is not.
    if (byte != '.') return digits.integer(negative);
    // Some programs write a minus among the digits of the fraction.
    for (source_.consume(1); isDecimalDigit(byte = source_.peekByte()) || byte == '-'; source_.consume(1)) {
        if (byte != '-') digits.addFraction(byte - '0');
    }
    return digits.real(negative);
}

PdfObject PdfLexer::readLiteralString() {
    // Most strings end in their window, and have nothing to translate.
    const Bytes window = source_.window();
    const std::size_t length = runLength(window, plainStringClass);
    // Otherwise nothing has been consumed yet, and the slower way below starts again at the same
    // byte.
    if (length < window.size() && window[length] == ')') {
        source_.consume(length + 1);
        return PdfObject::string(textOf(window.first(length)));
    }
    std::string bytes;
    for (std::size_t depth = 1; bytes.size() < longestToken;) {
        bytes += readRun(plainStringClass);
        const int byte = source_.readByte();
        // Balanced parentheses belong to the string: "(a(b)c)" gives "a(b)c", as just the last one
        // brings the depth to 0.
        if (byte == '(') ++depth;
        if (byte == Stream::end || (byte == ')' && --depth == 0)) break;
        if (byte == '\\') {
            readEscape(bytes);
        } else {
            bytes += static_cast<char>(byte);
        }
    }
    return PdfObject::string(bytes);
}

void PdfLexer::readEscape(std::string& bytes) {
    const auto isOctal = [](int byte) { return byte >= '0' && byte <= '7'; };
    int byte = source_.readByte();
    switch (byte) {
        // A backslash at a line end joins the lines and adds nothing; "\r\n" counts as one line
        // end.
        case '\r': takeByte(source_, '\n'); return;
        case '\n':
        case Stream::end: return;
        case 'n': byte = '\n'; break;
        case 'r': byte = '\r'; break;
        case 't': byte = '\t'; break;
        case 'b': byte = '\b'; break;
        case 'f': byte = '\f'; break;
        default:
            // Any other character stands for itself, which is how a parenthesis or a backslash
            // gets into a string.
            if (!isOctal(byte)) break;
            byte -= '0';
            // Up to three octal digits: "\053" gives 5 * 8 + 3 = 43, a plus sign. Of a value above
            // 255 the cast below keeps the low eight bits.
            for (int i = 0; i < 2 && isOctal(source_.peekByte()); ++i) byte = byte * 8 + source_.readByte() - '0';
    }
    bytes += static_cast<char>(byte);
}

PdfObject PdfLexer::readHexString() {
    std::string bytes;
    bool startsByte = true;
    for (int byte; bytes.size() < longestToken && (byte = source_.readByte()) != '>' && byte != Stream::end;) {
        // White space must not count as a digit, or the pairs behind it would shift.
        if (isSpace(byte)) continue;
        const int digit = hexDigitOrZero(byte);
        if (startsByte) {
            // The low half stays 0 until a second digit comes, so an odd last digit counts as if a
            // 0 followed: "<48A>" gives the bytes 48 and A0.
            bytes += static_cast<char>(digit << 4);
        } else {
            bytes.back() |= digit;
        }
        startsByte = !startsByte;
    }
    return PdfObject::string(bytes);
}

PdfObject PdfLexer::readName() {
    const std::string_view name = readRun(regularClass);
    // Just a name with a "#" needs decoding, as "A#20B" for "A B"; others are taken straight from
    // the run.
    return std::ranges::find(name, '#') == name.end() ? PdfObject::name(name)
                                                      : PdfObject::name(percentDecoded(name, '#'));
}

PdfObject PdfLexer::readKeyword() {
    const std::string_view word = readRun(regularClass);
    if (word == "true" || word == "false") return PdfObject::boolean(word == "true");
    return word == "null" ? PdfObject() : PdfObject::command(word);
}

// The bytes stay until the stream or the lexer is used again.
std::string_view PdfLexer::readRun(std::uint8_t classes) {
    joined_.clear();
    while (true) {
        const Bytes window = source_.window();
        const std::size_t length = runLength(window, classes);
        source_.consume(length);
        const std::string_view piece = textOf(window.first(length));
        // A run that fills its window may go on in the next one; an empty window means the end of
        // the stream.
        const bool ends = length < window.size() || window.empty();
        // A run within one window is answered as a view of it, without a copy.
        if (ends && joined_.empty()) return piece;
        // Beyond the limit bytes are consumed but not kept, so the rest of an overlong run doesn't
        // turn up as another token.
        if (joined_.size() < longestToken) joined_ += piece;
        if (ends) return joined_;
    }
}

}  // namespace folioport::pdfreader
