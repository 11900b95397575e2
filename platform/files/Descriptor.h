#pragma once

#include <cstddef>
#include <cstdint>
#include <filesystem>
#include <string_view>
#include <utility>

namespace folioport {

/// An open file of the system, closed with its owner.
class Descriptor {
public:
    explicit Descriptor(int number) : number_(number) {}
    Descriptor(Descriptor&& other) noexcept : number_(std::exchange(other.number_, -1)) {}
    Descriptor& operator=(Descriptor&& other) noexcept {
        std::swap(number_, other.number_);
        return *this;
    }
    ~Descriptor() { close(); }

    operator int() const { return number_; }
    /// False when the system has lost data meanwhile.
    bool close();

private:
    int number_;
};

/// Opens a regular file for reading, never a pipe or a device; throws Failure (errorFileAccess).
Descriptor openRegular(const std::filesystem::path& file);

std::uint64_t sizeOf(const Descriptor& file);

/// Reads at most `size` bytes, none only at the end; throws Failure, which names `path`.
std::size_t readSome(int file, char* bytes, std::size_t size, const std::filesystem::path& path);

/// Writes all the bytes; answers 0, or the errno value with which the system refused.
int writeAll(int file, std::string_view bytes);

}  // namespace folioport
