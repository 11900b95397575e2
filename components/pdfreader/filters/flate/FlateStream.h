#pragma once

#include "components/pdfreader/filters/flate/BlockCodes.h"
#include "components/pdfreader/streams/FilterStream.h"

namespace folioport::pdfreader {

/// Decodes the zlib format, and goes on where zlib gives up: after a wrong complement of a stored length, with
/// incomplete codes, and with zeros for what lies before the start. The checksum is skipped.
class FlateStream final : public FilterStream {
public:
    explicit FlateStream(std::unique_ptr<Stream> encoded) : FilterStream(std::move(encoded)), bits_(source()) {}

    StreamKind streamKind() const override { return streamFlate; }

private:
    enum class State { atStart, betweenBlocks, inStoredBlock, inCodedBlock, damaged, ended };

    static constexpr std::size_t historySize = 32 << 10;
    static constexpr std::size_t fullSize = historySize + (48 << 10);
    static constexpr std::size_t overrun = 512;  // for the last match, which is copied in whole words

    Bytes nextBlock() override;
    void reset() override;
    State decodeSome();
    State readHeader();
    State beginBlock();
    State copyStored();
    State decodeSymbols();
    State skipChecksum();

    flate::ExactBits bits_;
    State state_ = State::atStart;
    bool isLastBlock_ = false;
    std::size_t storedLength_ = 0;
    const flate::BlockCodes* codes_ = nullptr;
    flate::BlockCodes dynamicCodes_;
    std::size_t filled_ = 0;
    std::uint8_t output_[fullSize + overrun];
};

}  // namespace folioport::pdfreader
