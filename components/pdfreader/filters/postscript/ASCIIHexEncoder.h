/*
 * Turns the source into hexadecimal text, one line for each piece.
 */
#pragma once

#include "components/pdfreader/filters/postscript/Encoder.h"
#include "platform/text/hexadecimal.h"

namespace folioport::pdfreader {

/// Writes lines of 64 hexadecimal digits, and ">" at the end.
class ASCIIHexEncoder final : public Encoder {
public:
    using Encoder::Encoder;

    bool producesBinary(bool) const override { return false; }

private:
    bool appendPiece(std::string& block) override {
        constexpr std::size_t bytesInLine = 32;
        appendHexadecimal(block, source().readAll(bytesInLine));
        // Looks ahead without consuming, so that a source of exactly 32 bytes ends its only line
        // with ">". An empty source gives ">" alone.
        const bool hasMore = source().peekByte() != end;
        block += hasMore ? '\n' : '>';
        return hasMore;
    }
};

}  // namespace folioport::pdfreader
