/*
 * Turns pairs of hexadecimal digits into bytes, skipping white space, until ">" or the end of the
 * source.
 */
#include "components/pdfreader/filters/ASCIIHexStream.h"

#include "components/pdfreader/file/PdfLexer.h"

namespace folioport::pdfreader {

bool ASCIIHexStream::appendPiece(std::string& block) {
    const int high = nextCharacter();
    if (high == '>' || (high == end && source().failed())) return false;
    const int low = nextCharacter();
    // A '>' in place of the second digit counts as 0, so "7>" gives 0x70.
    block += static_cast<char>(low == end ? 0 : PdfLexer::hexDigitOrZero(high) << 4 | PdfLexer::hexDigitOrZero(low));
    return low != '>' && low != end;
}

int ASCIIHexStream::nextCharacter() {
    for (;;) {
        const int character = source().readByte();
        if (character != ' ' && (character < '\t' || character > '\r')) return character;
    }
}

}  // namespace folioport::pdfreader
