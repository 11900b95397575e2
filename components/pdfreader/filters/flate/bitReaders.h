#pragma once

#include <cstring>

#include <endian.h>

#include "components/pdfreader/filters/flate/CodeTable.h"
#include "components/pdfreader/streams/Stream.h"

namespace folioport::pdfreader::flate {

/// Bits that were read and not used yet; the lowest comes next.
struct BitBuffer {
    std::uint64_t bits = 0;
    unsigned count = 0;

    unsigned take(unsigned wanted) {
        const unsigned taken = bits & ((std::uint64_t{1} << wanted) - 1);
        bits >>= wanted;
        count -= wanted;
        return taken;
    }
};

/// Reads a byte only when a bit of it is needed, so it never holds a whole one.
class ExactBits {
public:
    explicit ExactBits(Stream& source) : source_(&source) {}

    /// Whether bits were missing; zeros stood for them.
    bool isExhausted() const { return isExhausted_; }
    void dropRestOfByte() { buffer_ = {}; }
    unsigned take(unsigned count) {
        while (buffer_.count < count) addByte();
        return buffer_.take(count);
    }
    Code decode(const auto& table) {
        while (table.find(buffer_.bits).length > buffer_.count) addByte();
        const Code code = table.find(buffer_.bits);
        buffer_.take(code.length);
        return isExhausted_ ? invalidCode : code;
    }

private:
    friend class QuickBits;

    void addByte() {
        const int byte = source_->readByte();
        isExhausted_ = byte == Stream::end;
        if (!isExhausted_) buffer_.bits |= static_cast<std::uint64_t>(byte) << buffer_.count;
        buffer_.count += 8;
    }

    Stream* source_;
    BitBuffer buffer_;
    bool isExhausted_ = false;
};

/// Stands in for ExactBits while the source's window has whole words, and then gives back what it has not used.
class QuickBits {
public:
    explicit QuickBits(ExactBits& exact)
        : exact_(exact), window_(exact.source_->window()), buffer_(exact.buffer_), rest_(window_) {}
    ~QuickBits() {
        exact_.source_->consume(window_.size() - rest_.size() - buffer_.count / 8);
        exact_.buffer_.count = buffer_.count % 8;
        exact_.buffer_.bits = buffer_.take(exact_.buffer_.count);
    }

    /// Makes 56 bits ready, enough for a length with its distance. Not at the end of the window.
    bool refill() {
        std::uint64_t word;
        if (rest_.size() < sizeof word) return false;
        std::memcpy(&word, rest_.data(), sizeof word);
        buffer_.bits |= le64toh(word) << buffer_.count;
        rest_ = rest_.subspan((63 - buffer_.count) / 8);
        buffer_.count |= 56;
        return true;
    }
    static bool isExhausted() { return false; }
    unsigned take(unsigned count) { return buffer_.take(count); }
    Code decode(const auto& table) {
        const Code code = table.find(buffer_.bits);
        buffer_.take(code.length);
        return code;
    }

private:
    ExactBits& exact_;
    Bytes window_;
    BitBuffer buffer_;
    Bytes rest_;
};

}  // namespace folioport::pdfreader::flate
