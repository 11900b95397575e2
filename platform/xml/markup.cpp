/*
 * Measures one piece of markup that begins at a "<", without keeping anything between calls. The
 * result points behind the piece or at what stops it, and a caller that is led to the closing zero
 * can repeat the call with more text. So a path that merely runs out of text has to point at that
 * zero. Quoted and nested parts are passed as wholes.
 */
#include "platform/xml/markup.h"

#include <array>
#include <cstring>
#include <string_view>

namespace folioport {

namespace {

// One bit each, since a letter both begins a name and stands in it.
enum CharacterKind : unsigned char { blank = 1, inName = 2, beginsName = 4 };

constexpr auto characterKinds = [] {
    std::array<unsigned char, 256> kinds{};
    for (const char letter : std::string_view(" \t\r\n")) kinds[letter] = blank;
    for (const char letter : std::string_view("-.0123456789")) kinds[letter] = inName;
    // The bytes of all longer UTF-8 characters count as letters, so names needn't be decoded.
    for (int letter = 0x80; letter < 0x100; ++letter) kinds[letter] = inName | beginsName;
    for (int letter = 'a'; letter <= 'z'; ++letter) kinds[letter] = kinds[letter - 'a' + 'A'] = inName | beginsName;
    kinds['_'] = kinds[':'] = inName | beginsName;
    return kinds;
}();

bool is(CharacterKind kind, char character) {
    // Where char is signed, those bytes would be negative indexes without the cast.
    return (characterKinds[static_cast<unsigned char>(character)] & kind) != 0;
}

// The zero behind the text has no kind, so the loop stops there at the latest.
const char* passAll(CharacterKind kind, const char* at) {
    while (is(kind, *at)) ++at;
    return at;
}

bool begins(const char* at, std::string_view text) { return std::strncmp(at, text.data(), text.size()) == 0; }

PassedMarkup passUntil(const char* at, const char* end, pugi::xml_parse_status otherwise) {
    const char* const found = std::strstr(at, end);
    return found ? PassedMarkup{found + std::strlen(end)} : PassedMarkup{at + std::strlen(at), otherwise};
}

/// What a document type definition ignores: such sections stand in one another.
PassedMarkup passIgnored(const char* at) {
    int depth = 0;
    while (*at) {
        if (begins(at, "<![")) {
            ++depth;
            at += 3;
        } else if (begins(at, "]]>")) {
            at += 3;
            if (--depth == 0) return {at};
        } else {
            ++at;
        }
    }
    return {at, pugi::status_bad_doctype};
}

PassedMarkup passDoctype(const char* at) {
    // Counts the open declarations: a DOCTYPE with one ELEMENT declaration in its brackets goes 1,
    // 2, 1, 0, and the ">" that reaches 0 ends it. A ">" within quotes or a comment is passed
    // along with them and closes nothing.
    int depth = 0;
    while (*at) {
        PassedMarkup part{at + 1};
        if (begins(at, "<![")) {
            part = passIgnored(at);
        } else if (begins(at, "<!--")) {
            part = passUntil(at + 4, "-->", pugi::status_bad_doctype);
        } else if (begins(at, "<!") && at[2] != '-') {
            ++depth;
        } else if (begins(at, "<?")) {
            part = passUntil(at + 2, "?>", pugi::status_bad_doctype);
        } else if (*at == '"' || *at == '\'') {
            part = passUntil(at + 1, *at == '"' ? "\"" : "'", pugi::status_bad_doctype);
        } else if (*at == '<') {
            // Four is the length of a comment's beginning. A shorter rest such as "<!-" leads to
            // the zero, as it may still become one.
            return {at + strnlen(at, 4), pugi::status_bad_doctype};
        } else if (*at == '>' && --depth == 0) {
            return part;
        }
        if (part.status != pugi::status_ok) return part;
        at = part.end;
    }
    return {at, pugi::status_bad_doctype};
}

}  // namespace

PassedMarkup passStartTag(const char* at) {
    if (!is(beginsName, *++at)) return {at, pugi::status_unrecognized_tag};
    at = passAll(inName, at);
    if (is(blank, *at)) {
        while (is(beginsName, *(at = passAll(blank, at)))) {
            at = passAll(blank, passAll(inName, at));
            if (*at != '=') return {at, pugi::status_bad_attribute};
            at = passAll(blank, at + 1);
            const char quote = *at;
            if (quote != '"' && quote != '\'') return {at, pugi::status_bad_attribute};
            do ++at;
            while (*at && *at != quote);
            // A name right behind the closing quote is refused: after x="1" the next attribute
            // needs a blank.
            if (!*at || is(beginsName, *++at)) return {at, pugi::status_bad_attribute};
        }
    }
    const bool isEmptyElement = *at == '/';
    if (isEmptyElement) ++at;
    if (*at != '>') return {at, pugi::status_bad_start_element};
    return {at + 1, pugi::status_ok, isEmptyElement};
}

PassedMarkup passEndTag(const char* at, const char* name) {
    for (at += 2; is(inName, *at); ++at) {
        // name can't run beyond its end, because what stands behind it is no name character and so
        // differs from *at.
        if (*at != *name++) return {at, pugi::status_end_element_mismatch};
    }
    // For an element "abc" the end tag "</ab>" comes this far, with "c" left over.
    if (is(inName, *name)) return {at, pugi::status_end_element_mismatch};
    at = passAll(blank, at);
    if (*at != '>') return {at, pugi::status_bad_end_element};
    return {at + 1};
}

PassedMarkup passOther(const char* at, bool isInsideElement) {
    if (begins(at, "<!--")) return passUntil(at + 4, "-->", pugi::status_bad_comment);
    if (begins(at, "<![CDATA[")) return passUntil(at + 9, "]]>", pugi::status_bad_cdata);
    if (begins(at, "<!DOCTYPE") && !isInsideElement) return passDoctype(at);
    if (at[1] == '?' && is(beginsName, at[2])) return passUntil(at + 2, "?>", pugi::status_bad_pi);
    // The two longest beginnings have nine characters. With fewer in sight the result points at
    // the zero, otherwise at the "<" itself, which is final.
    const std::size_t seen = strnlen(at, 9);  // fewer may still become one of these
    pugi::xml_parse_status status = pugi::status_unrecognized_tag;
    if (at[1] == '?') status = pugi::status_bad_pi;
    if (begins(at, "<!-")) status = pugi::status_bad_comment;
    if (begins(at, "<![")) status = pugi::status_bad_cdata;
    if (begins(at, "<!DOCTYPE")) status = pugi::status_bad_doctype;
    return {at + (seen < 9 ? seen : 0), status};
}

}  // namespace folioport
