#pragma once

#include <cstdint>
#include <filesystem>
#include <memory>
#include <string>
#include <string_view>

namespace folioport::graphics {

/// The bytes of a font file, with big-endian reads that never leave them. A read outside gives 0 and clears `ok`, any
/// other leaves it alone: one test after a series of reads tells whether all were good.
class CFontFileBase {
public:
    /// `owner` keeps the bytes alive; without one the caller does.
    explicit CFontFileBase(std::string_view bytes, std::shared_ptr<const void> owner = nullptr)
        : bytes_(bytes), owner_(std::move(owner)) {}
    virtual ~CFontFileBase() = default;

    /// Null when the file can't be read.
    static std::shared_ptr<const std::string> loadWholeFile(const std::filesystem::path& file);

    std::string_view bytes() const { return bytes_; }

    bool isRangeInFile(std::int64_t position, std::int64_t size) const {
        return position >= 0 && size >= 0 && size <= std::ssize(bytes_) - position;
    }

    std::int8_t readInt8(std::int64_t position, bool& ok) const { return readUIntN(position, 1, ok); }
    std::uint8_t readUInt8(std::int64_t position, bool& ok) const { return readUIntN(position, 1, ok); }
    std::int16_t readInt16(std::int64_t position, bool& ok) const { return readUIntN(position, 2, ok); }
    std::uint16_t readUInt16(std::int64_t position, bool& ok) const { return readUIntN(position, 2, ok); }
    std::int32_t readInt32(std::int64_t position, bool& ok) const { return readUIntN(position, 4, ok); }
    std::uint32_t readUInt32(std::int64_t position, bool& ok) const { return readUIntN(position, 4, ok); }
    std::uint32_t readUIntN(std::int64_t position, int size, bool& ok) const;

private:
    std::string_view bytes_;
    std::shared_ptr<const void> owner_;
};

}  // namespace folioport::graphics
