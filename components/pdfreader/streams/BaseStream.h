#pragma once

#include <memory>

#include "components/pdfreader/streams/Stream.h"

namespace folioport::pdfreader {

/// A piece of a file or of memory. Positions count from the first byte of the whole, and are clamped to the piece.
class BaseStream : public Stream {
public:
    std::int64_t startOffset() const { return start_; }
    std::int64_t endOffset() const { return end_; }
    std::int64_t tell() const { return position_ - static_cast<std::int64_t>(unread()); }
    void seek(std::int64_t position);
    void shiftStart(std::int64_t delta);
    /// A stream of its own, without a length up to this one's end. Any thread may ask for one.
    std::unique_ptr<BaseStream> subStream(std::int64_t start, std::optional<std::int64_t> length = {}) const;

protected:
    BaseStream(std::int64_t start, std::int64_t end) : start_(start), end_(end), position_(start) {}

    /// Some bytes from `position` on and before `limit`, which lies behind it.
    virtual Bytes blockAt(std::int64_t position, std::int64_t limit) = 0;
    virtual std::unique_ptr<BaseStream> piece(std::int64_t start, std::int64_t end) const = 0;

private:
    Bytes nextBlock() final;
    void restart() final { position_ = start_; }

    std::int64_t start_;
    std::int64_t end_;
    std::int64_t position_;  // of the next block
};

}  // namespace folioport::pdfreader
