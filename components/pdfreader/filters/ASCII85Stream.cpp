/*
 * Turns groups of five base-85 digits into four bytes each, skipping white space, until "~" or the
 * end of the source.
 */
#include "components/pdfreader/filters/ASCII85Stream.h"

#include "components/pdfreader/file/PdfLexer.h"
#include "platform/files/bigEndian.h"

namespace folioport::pdfreader {

bool ASCII85Stream::appendPiece(std::string& block) {
    constexpr int groupSize = 5;
    std::uint32_t value = 0;
    int count = 0;
    for (int digit; count < groupSize && (digit = nextDigit()) != end; ++count) {
        if (digit == 'z' && count == 0) {
            appendBigEndian(block, 0);
            return true;
        }
        value = value * 85 + (digit - '!');
    }
    // A short last group is filled up with the highest digit, 'u', so that cutting the value off
    // still leaves the right bytes: two digits give one byte, and a single digit gives none.
    for (int missing = count; missing < groupSize; ++missing) value = value * 85 + ('u' - '!');
    if (count > 1) appendBigEndian(block, value >> 8 * (groupSize - count), count - 1);
    return count == groupSize;
}

int ASCII85Stream::nextDigit() {
    skipWhiteSpace();
    const int character = source().readByte();
    if (character != '~') return character;
    skipWhiteSpace();
    if (source().peekByte() == '>') source().consume(1);
    return end;
}

void ASCII85Stream::skipWhiteSpace() {
    while (PdfLexer::isSpace(source().peekByte())) source().consume(1);
}

}  // namespace folioport::pdfreader
