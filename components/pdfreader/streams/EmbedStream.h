#pragma once

#include <algorithm>
#include <limits>
#include <utility>

#include "components/pdfreader/streams/Stream.h"

namespace folioport::pdfreader {

/// Reads on in another stream, which must outlive it, from where that stands: the data of an inline image. When it ends
/// its life, the source stands behind the last byte that was used.
class EmbedStream final : public Stream {
public:
    explicit EmbedStream(Stream& source, std::size_t length = std::numeric_limits<std::size_t>::max())
        : source_(source), remaining_(length) {}
    ~EmbedStream() override { source_.giveBack(unread()); }

    StreamKind streamKind() const override { return source_.streamKind(); }

private:
    Bytes nextBlock() override {
        const Bytes window = remaining_ > 0 ? source_.window() : Bytes();
        const Bytes block = window.first(std::min(window.size(), remaining_));
        source_.consume(block.size());
        remaining_ -= block.size();
        taken_ += block.size();
        return block;
    }
    // Goes back as far as the source's window reaches, in memory to the start.
    void restart() override {
        source_.giveBack(taken_);
        remaining_ += std::exchange(taken_, 0);
    }

    Stream& source_;
    std::size_t remaining_;
    std::size_t taken_ = 0;
};

}  // namespace folioport::pdfreader
