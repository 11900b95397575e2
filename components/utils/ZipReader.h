#pragma once

#include <cstdint>
#include <filesystem>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "platform/files/Descriptor.h"

struct libdeflate_decompressor;

namespace folioport::utils {

/// Reads a zip archive and believes nothing it says: whatever doesn't fit is a Failure. For one thread at a time.
class ZipReader {
public:
    struct Entry {
        std::string name;  // UTF-8, up to the first zero byte
        std::uint16_t flags, method;
        std::uint32_t time;  // local, in the bits of DOS, with the date in the upper half
        std::uint32_t checksum;
        std::uint64_t compressedSize, size;
        std::uint64_t position;  // of its header in the file

        bool isFolder() const { return name.empty() || name.ends_with('/') || name.ends_with('\\'); }
    };
    using Sink = std::function<void(std::string_view bytes)>;

    /// Throws errorFileAccess when the file can't be read, errorFileFormat when it is no archive or a damaged one.
    explicit ZipReader(const std::filesystem::path& file);
    ZipReader(const ZipReader&) = delete;
    ZipReader& operator=(const ZipReader&) = delete;

    const std::vector<Entry>& entries() const { return entries_; }
    /// The first entry of exactly this name.
    const Entry* find(std::string_view name) const;

    /// Refuses archives that nobody makes in good faith: over 4 GiB unpacked, 100,000 entries, or much text that was
    /// packed to nearly nothing. It gets many times larger once it is read, so that a few KB could fill the memory.
    void checkSize();

    /// Hands the entry's bytes to `sink`, small entries in one piece. They are sound only when the call has returned.
    void read(const Entry& entry, const std::optional<std::string>& password, const Sink& sink);
    /// At most `size` bytes from the entry's beginning.
    std::string readStart(const Entry& entry, std::size_t size);

    /// Throws errorFileFormat, with the names of archive and entry.
    [[noreturn]] void refuse(const Entry& entry, const std::string& reason) const;

private:
    class Data;

    std::string readAt(std::uint64_t position, std::size_t size) const;
    void readAt(std::uint64_t position, char* bytes, std::size_t size) const;
    void readDirectory(std::string_view directory, std::uint64_t archiveStart);
    bool isMarkup(const Entry& entry);
    /// Of all entries that can be read without a password; it unpacks them.
    std::uint64_t tagCount();
    std::string_view readWhole(Data& data, const Entry& entry);
    /// Stops early when `sink` answers false.
    void stream(Data& data, const Entry& entry, const std::function<bool(std::string_view)>& sink);
    [[noreturn]] void refuse(const std::string& reason) const;

    std::filesystem::path path_;
    Descriptor file_;
    std::uint64_t size_;
    std::unique_ptr<libdeflate_decompressor, void (*)(libdeflate_decompressor*)> decompressor_;
    std::vector<Entry> entries_;
    std::string compressed_, bytes_;  // kept from entry to entry
};

}  // namespace folioport::utils
