#include "components/pdfreader/filters/RunLengthStream.h"

namespace folioport::pdfreader {

// A record that is cut off comes whole, with 255 for what is missing.
bool RunLengthStream::appendPiece(std::string& block) {
    constexpr int endMark = 128;
    const int code = source().readByte();
    if (code == endMark || code == end) return false;
    int byte = end;
    if (code > endMark) {
        block.append(257 - code, static_cast<char>(byte = source().readByte()));
    } else {
        for (int index = 0; index <= code; ++index) block += static_cast<char>(byte = source().readByte());
    }
    return byte != end || fail();
}

}  // namespace folioport::pdfreader
