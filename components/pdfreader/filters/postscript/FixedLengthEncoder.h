/*
 * Cuts a source off after a given number of bytes, passing on one byte for each piece.
 */
#pragma once

#include "components/pdfreader/filters/postscript/Encoder.h"

namespace folioport::pdfreader {

/// Passes at most `length` bytes on; all when that is negative.
class FixedLengthEncoder final : public Encoder {
public:
    FixedLengthEncoder(std::unique_ptr<Stream> source, std::int64_t length)
        : Encoder(std::move(source)), length_(length) {}

    bool producesBinary(bool) const override { return source().producesBinary(true); }

private:
    bool appendPiece(std::string& block) override {
        // At the limit the source isn't touched, so the byte after it stays unread. count_ starts
        // at 0 and grows, so it doesn't meet a negative length_.
        const int byte = count_++ == length_ ? end : source().readByte();
        if (byte != end) block += static_cast<char>(byte);
        return byte != end;
    }
    void reset() override { count_ = 0; }

    std::int64_t length_;
    std::int64_t count_ = 0;
};

}  // namespace folioport::pdfreader
