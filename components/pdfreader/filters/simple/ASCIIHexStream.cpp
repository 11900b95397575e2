/*
 * Decodes hexadecimal text, one byte for each piece, with nextCharacter() dropping the white space
 * between digits.
 */
#include "components/pdfreader/filters/simple/ASCIIHexStream.h"

namespace folioport::pdfreader {
namespace {

int digitOrZero(int character) {
    if (character >= '0' && character <= '9') return character - '0';
    if (character >= 'a' && character <= 'f') return character - 'a' + 10;
    if (character >= 'A' && character <= 'F') return character - 'A' + 10;
    return 0;
}

}  // namespace

bool ASCIIHexStream::appendPiece(std::string& block) {
    const int high = nextCharacter();
    if (high == '>' || (high == end && source().failed())) return false;
    const int low = nextCharacter();
    // "4a" gives 4 * 16 + 10 = 74. In "7>" the mark stands in for the missing digit and counts as
    // 0, which gives 0x70; the result below then ends the data.
    block += static_cast<char>(low == end ? 0 : digitOrZero(high) << 4 | digitOrZero(low));
    return low != '>' && low != end;
}

int ASCIIHexStream::nextCharacter() {
    for (;;) {
        const int character = source().readByte();
        // Skips the space and the codes 9 to 13; the end of the source comes back like a
        // character.
        if (character != ' ' && (character < '\t' || character > '\r')) return character;
    }
}

}  // namespace folioport::pdfreader
