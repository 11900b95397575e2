/*
 * Reads PostScript tokens and writes names, strings, hexadecimal data and encodings in a form that
 * a PostScript reader takes as intended. One set of delimiters decides both where a token ends and
 * which characters a name may hold, so the two sides agree.
 */
#include "graphics/fonts/postscript/postScriptText.h"

#include <algorithm>

#include "platform/text/hexadecimal.h"

namespace folioport::graphics {
namespace {

using namespace std::string_view_literals;

// The suffix keeps the zero byte, at which a plain C string would end.
constexpr std::string_view postScriptBlanks = " \t\r\n\f\0"sv;
constexpr std::string_view postScriptNameEnds = " \t\r\n\f\0()<>[]{}/%"sv;

void skipBlanksAndComments(std::string_view& text) {
    // Repeats because blanks and further comments may follow a comment.
    while (true) {
        text.remove_prefix(std::min(text.find_first_not_of(postScriptBlanks), text.size()));
        if (!text.starts_with('%')) return;
        text.remove_prefix(std::min(text.find_first_of("\r\n"), text.size()));
    }
}

std::size_t lengthOfPostScriptString(std::string_view text) {
    std::size_t length = 1;
    for (int depth = 1; depth > 0 && length < text.size(); ++length) {
        depth += (text[length] == '(') - (text[length] == ')');
        // Steps over the character behind a backslash, so an escaped parenthesis doesn't count.
        // "(a(b)c) d" gives 7.
        length += text[length] == '\\';
    }
    return length;
}

std::size_t lengthOfPostScriptToken(std::string_view text) {
    if (text.starts_with('(')) return lengthOfPostScriptString(text);
    // The search starts behind a leading "/", which would otherwise end its own name. A delimiter
    // ends at 0 and is raised to 1, so that each call makes progress.
    return std::max<std::size_t>(text.find_first_of(postScriptNameEnds, text.starts_with('/')), 1);
}

}  // namespace

std::string_view takePostScriptToken(std::string_view& text) {
    skipBlanksAndComments(text);
    // The length may lie past the end, as for a string that is never closed; substr() cuts it, so
    // the next line must use the token's size.
    const std::string_view token = text.substr(0, lengthOfPostScriptToken(text));
    text.remove_prefix(token.size());
    return token;
}

bool isPostScriptName(std::string_view name) {
    return !name.empty() && name.find_first_of(postScriptNameEnds) == std::string_view::npos;
}

std::string postScriptFontName(std::string_view name) {
    std::string text(name);
    std::ranges::replace_if(
        text,
        [](const char& character) {
            return !isPostScriptName({&character, 1});
        },
        '-');
    return text;
}

std::string escapedForPostScript(std::string_view bytes) {
    std::string text;
    for (const unsigned char byte : bytes) {
        if (byte < ' ' || byte > '~') {
            text += '\\';
            // Always three octal digits, so that a digit behind them isn't read as part of the
            // number: 233 becomes \351.
            for (const int shift : {6, 3, 0}) text += '0' + (byte >> shift & 7);
        } else {
            if (byte == '(' || byte == ')' || byte == '\\') text += '\\';
            text += byte;
        }
    }
    return text;
}

std::string hexadecimalLines(std::string_view bytes, std::size_t bytesInLine) {
    std::string text;
    // The step must be above 0. No line feed follows the last line.
    for (std::size_t start = 0; start < bytes.size(); start += bytesInLine) {
        if (start > 0) text += '\n';
        appendHexadecimal(text, bytes.substr(start, bytesInLine));
    }
    return text;
}

std::string encodingDefinition(const EncodingNames& names) {
    // Fills all 256 codes first, so that the names skipped below leave a valid entry.
    std::string text = "/Encoding 256 array\n0 1 255 {1 index exch /.notdef put} for\n";
    for (std::size_t code = 0; code < names.size(); ++code) {
        if (!isPostScriptName(names[code])) continue;
        text.append("dup ").append(std::to_string(code)).append(" /").append(names[code]).append(" put\n");
    }
    return text + "readonly def\n";
}

}  // namespace folioport::graphics
