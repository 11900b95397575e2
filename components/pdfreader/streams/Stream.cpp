/*
 * Hands out bytes across the blocks of a stream. Each loop uses what the window still holds, and
 * isReady() fetches the next block through advance() once nothing is unread. An empty block or a
 * stop request ends the data, and it stays ended until dropWindow(), which rewind() calls before
 * restart().
 */
#include "components/pdfreader/streams/Stream.h"

#include <algorithm>

namespace folioport::pdfreader {

std::size_t Stream::read(std::span<std::uint8_t> target) {
    std::size_t done = 0;
    while (done < target.size() && isReady()) {
        const std::size_t count = std::min(unread(), target.size() - done);
        std::copy_n(next_, count, &target[done]);
        consume(count);
        done += count;
    }
    return done;
}

std::size_t Stream::skip(std::size_t count) {
    std::size_t done = 0;
    while (done < count && isReady()) {
        const std::size_t step = std::min(unread(), count - done);
        consume(step);
        done += step;
    }
    return done;
}

std::string Stream::readAll(std::size_t limit) {
    std::string bytes;
    while (bytes.size() < limit && isReady()) {
        const Bytes piece(next_, std::min(unread(), limit - bytes.size()));
        bytes += textOf(piece);
        consume(piece.size());
    }
    return bytes;
}

std::optional<std::string> Stream::readLine(std::size_t limit) {
    if (!isReady()) return std::nullopt;
    std::string line;
    // A line of exactly `limit` bytes leaves its line end unread, so the next call answers an
    // empty line.
    while (line.size() < limit) {
        const int byte = readByte();
        // When the CR is the last byte of a block, peekByte() loads the next one, so an LF there
        // is still dropped with it.
        if (byte == '\r' && peekByte() == '\n') consume(1);
        if (byte == '\r' || byte == '\n' || byte == end) break;
        line += static_cast<char>(byte);
    }
    return line;
}

void Stream::rewind() {
    dropWindow();
    restart();
}

void Stream::setStopToken(std::stop_token stop) {
    for (Stream* stream = this; stream; stream = stream->sourceStream()) stream->stop_ = stop;
}

Stream& Stream::baseStream() { return sourceStream() ? sourceStream()->baseStream() : *this; }

void Stream::dropWindow() {
    // Null pointers count as a used-up window, so the next read goes to advance().
    first_ = next_ = limit_ = nullptr;
    ended_ = false;
}

// The last window stays at the end, so that its bytes can still be given back.
bool Stream::advance() {
    const Bytes block = ended_ || stopRequested() ? Bytes() : nextBlock();
    ended_ = block.empty();
    if (ended_) return false;
    first_ = next_ = block.data();
    limit_ = next_ + block.size();
    return true;
}

}  // namespace folioport::pdfreader
