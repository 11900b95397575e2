#pragma once

#include <bit>
#include <cstdint>
#include <exception>
#include <string_view>

#include "platform/files/littleEndian.h"

namespace folioport::graphics::metafiles {

/// Ends the playing of a metafile; what was drawn before stays.
class DamagedRecord : public std::exception {
public:
    const char* what() const noexcept override { return "a damaged record in a metafile"; }
};

/// Reads the fields of a record one after the other. Whatever lies outside of it throws DamagedRecord.
class Record {
public:
    explicit Record(std::string_view bytes) : bytes_(bytes) {}

    std::size_t left() const { return bytes_.size() - position_; }

    /// The offset counts from the record's start.
    std::string_view at(std::uint64_t offset, std::uint64_t size) const {
        if (offset > bytes_.size() || size > bytes_.size() - offset) throw DamagedRecord();
        return bytes_.substr(offset, size);
    }
    std::string_view take(std::uint64_t size) {
        const std::string_view taken = at(position_, size);
        position_ += size;
        return taken;
    }
    std::string_view rest() { return take(left()); }
    void skip(std::uint64_t size) { take(size); }

    std::uint8_t uint8() { return take(1).front(); }
    std::uint16_t uint16() { return numberAt(take(2), 0); }
    std::uint32_t uint32() { return numberAt(take(4), 0); }
    std::int16_t int16() { return uint16(); }
    std::int32_t int32() { return uint32(); }
    float real() { return std::bit_cast<float>(uint32()); }
    /// 0x00BBGGRR; the top byte only tells how to search a palette.
    std::int32_t color() { return uint32() & 0xFFFFFF; }

private:
    std::string_view bytes_;
    std::size_t position_ = 0;
};

}  // namespace folioport::graphics::metafiles
