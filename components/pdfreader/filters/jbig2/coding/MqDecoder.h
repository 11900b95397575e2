#pragma once

#include <array>

#include "components/pdfreader/filters/jbig2/coding/MqContextTable.h"
#include "components/pdfreader/streams/Stream.h"

namespace folioport::pdfreader {

/// The arithmetic decoder of ITU-T T.88, annexes A and E. Behind the end of its data it reads bytes FF.
class MqDecoder {
public:
    struct Estimate {
        std::uint32_t probability;  // of the less probable decision, in the upper 16 bits
        MqContext afterMoreProbable;
        MqContext afterLessProbable;
    };

    static constexpr std::size_t probabilityRows = 47;
    static const std::array<Estimate, 2 * probabilityRows> estimates;  // by MqContext
    static constexpr std::size_t integerContexts = 512;

    /// With a limit it takes exactly so many bytes of the source: never more, and at its end all that are left.
    explicit MqDecoder(Stream& source, std::optional<std::int64_t> limit = {});
    MqDecoder(const MqDecoder&) = delete;
    ~MqDecoder() { drainLimited(); }

    /// Goes on with a new limit, for data that come in pieces.
    void restart(std::int64_t limit);
    void drainLimited();

    int decodeDecision(MqContext& context) {
        const int state = static_cast<int>(context);
        interval_ -= estimates[state].probability;
        if (code_ < interval_ && interval_ >= half) [[likely]]
            return state & 1;
        return exchange(context);
    }
    /// Takes so many decisions at once, if all of them are 0 and none teaches the context anything; else none.
    bool skipZeros(MqContext context, int count) {
        const int state = static_cast<int>(context);
        const std::int64_t rest = interval_ - std::int64_t{count} * estimates[state].probability;
        if ((state & 1) != 0 || rest < half || rest <= code_) return false;
        interval_ = rest;
        return true;
    }
    /// Nothing for the value that is out of band.
    std::optional<std::int64_t> decodeInteger(MqContextTable& contexts);
    /// The table has two to the power of the length contexts.
    std::uint32_t decodeSymbolId(int codeLength, MqContextTable& contexts);
    std::uint8_t decodeByte(MqContext& context);

private:
    static constexpr std::uint32_t half = 0x80000000;

    int exchange(MqContext& context);
    void byteIn();
    std::uint32_t readByte();

    Stream& source_;
    std::optional<std::int64_t> remaining_;  // below zero by the bytes that were asked for in vain
    std::uint32_t byte_;
    std::uint32_t nextByte_;
    std::uint32_t code_;
    std::uint32_t interval_ = half;
    int bitsLeft_ = 0;  // until the next byte is needed
};

}  // namespace folioport::pdfreader
