/*
 * Builds objects out of tokens by recursive descent. parseObject hands one token to complete,
 * which turns it into an array, a dictionary, a reference or a decrypted string where it has to,
 * and which is called again for nested values. Tokens that were read too early wait in ahead_, and
 * takeToken empties that before it asks the lexer, so the stream stands right behind the last
 * token taken when aheadCount_ is 0.
 */
#include "components/pdfreader/file/PdfParser.h"

#include "components/pdfreader/objects/PdfArray.h"
#include "components/pdfreader/objects/PdfDict.h"

namespace folioport::pdfreader {
namespace {

constexpr int deepestNesting = 500;
constexpr std::size_t mostValuesInObject = 4 << 20;  // further ones are dropped

}  // namespace

PdfObject PdfParser::parseObject() {
    PdfObject object = takeToken();
    valueCount_ = 0;
    complete(object, 0);
    if (object.isCommandOf("ID")) source_.readByte();
    return object;
}

bool PdfParser::enterStream() {
    // A waiting token, such as an "endobj" that was put back, means that the stream already stands
    // further on.
    if (aheadCount_ > 0 || !lexer_.takeWord("stream")) return false;
    std::size_t blanks = 0;
    for (; source_.peekByte() == ' ' || source_.peekByte() == '\t'; ++blanks) source_.consume(1);
    const int lineEnd = source_.peekByte();
    if (lineEnd != '\r' && lineEnd != '\n') {
        // One blank stands in for the line end.
        if (blanks > 0) source_.giveBack(blanks - 1);
        return true;
    }
    source_.consume(1);
    if (lineEnd == '\r' && source_.peekByte() == '\n') source_.consume(1);
    return true;
}

PdfObject PdfParser::takeToken() {
    if (aheadCount_ == 0) return lexer_.nextToken();
    PdfObject token = std::move(ahead_[0]);
    if (--aheadCount_ > 0) ahead_[0] = std::move(ahead_[1]);
    return token;
}

// `distance` is 0 or 1, as ahead_ has two places. The answer holds until ahead_ changes.
const PdfObject& PdfParser::peekToken(std::size_t distance) {
    while (aheadCount_ <= distance) ahead_[aheadCount_++] = lexer_.nextToken();
    return ahead_[distance];
}

// "endobj" is put back for the arrays and dictionaries further out.
bool PdfParser::endsAllNesting(const PdfObject& token) {
    if (!token.isCommandOf("endobj")) return token.isEof();
    // The token has just come from takeToken, so at most one other waits and a place is free.
    if (aheadCount_++ > 0) ahead_[1] = std::move(ahead_[0]);
    ahead_[0] = token;
    return true;
}

// Turns the first token of an object into the object.
void PdfParser::complete(PdfObject& token, int depth) {
    if (token.isCommandOf("[") || token.isCommandOf("<<")) {
        if (depth < deepestNesting) {
            token = token.isCommandOf("[") ? parseArray(depth + 1) : parseDict(depth + 1);
        } else {
            skipNested();
            token = PdfObject();
        }
    } else if (xref_ && token.isInt()) {
        completeReference(token);
    } else if (decrypt_ && token.isString()) {
        token = PdfObject::string(decrypt_(token.asString()));
    }
}

void PdfParser::completeReference(PdfObject& number) {
    // In "12 0 R" the 12 becomes a reference; in "12 0 7" the 0 and the 7 stay in ahead_ and are
    // taken next.
    if (!peekToken(0).isInt() || !peekToken(1).isCommandOf("R")) return;
    number = PdfRef{number.asInt(), ahead_[0].asInt()};
    aheadCount_ = 0;
}

PdfObject PdfParser::parseArray(int depth) {
    PdfArray array(xref_);
    while (true) {
        PdfObject element = takeToken();
        if (element.isCommandOf("]") || endsAllNesting(element)) return array;
        complete(element, depth);
        // A value beyond the limit is still parsed, to find the end of the array, and still
        // counted.
        if (++valueCount_ <= mostValuesInObject) array.append(std::move(element));
    }
}

PdfObject PdfParser::parseDict(int depth) {
    PdfDict dict(xref_);
    while (true) {
        const PdfObject key = takeToken();
        if (key.isCommandOf(">>") || endsAllNesting(key)) return dict;
        // A stray token is passed over: "<< 5 /A 1 >>" still gives A the value 1.
        if (!key.isName()) continue;
        PdfObject value = takeToken();
        if (value.isCommandOf(">>")) {
            dict.append(key.asName(), PdfObject());
            return dict;
        }
        if (value.isError() || endsAllNesting(value)) return dict;
        complete(value, depth);
        if (++valueCount_ <= mostValuesInObject) dict.append(key.asName(), std::move(value));
    }
}

// A loop instead of recursion, so that further nesting costs no stack. The opening token is
// already taken, hence the 1; either closing token counts for either opening one.
void PdfParser::skipNested() {
    for (std::size_t open = 1; open > 0;) {
        const PdfObject token = takeToken();
        if (endsAllNesting(token)) return;
        if (token.isCommandOf("[") || token.isCommandOf("<<")) ++open;
        if (token.isCommandOf("]") || token.isCommandOf(">>")) --open;
    }
}

}  // namespace folioport::pdfreader
