#pragma once

#include <cstdint>
#include <filesystem>
#include <functional>
#include <memory>
#include <string>
#include <string_view>

#include "platform/files/BufferedFileWriter.h"
#include "platform/files/TargetFile.h"

struct libdeflate_compressor;

namespace folioport::utils {

/// Writes a zip archive, which takes its place on commit(). Each call throws Failure when the system refuses.
class ZipWriter {
public:
    /// `level` is -1 (the usual one) or 0 to 9.
    ZipWriter(const std::filesystem::path& target, int level);

    void add(const std::string& name, std::string_view bytes);
    /// `checkpoint` is called at least once, and may throw to end the work.
    void addFile(
        const std::string& name, const std::filesystem::path& file, const std::function<void()>& checkpoint = [] {});
    void commit();

private:
    struct Entry;

    void addLarge(const std::string& name, const std::filesystem::path& file, const std::function<void()>& checkpoint);
    /// Sizes and positions have 32 bits here; throws for larger ones.
    std::uint32_t narrow(std::uint64_t number) const;
    /// What an entry's own header and its place in the directory have in common.
    std::string describe(const Entry& entry) const;
    void addToDirectory(const Entry& entry, std::uint64_t position);

    TargetFile target_;
    BufferedFileWriter file_;
    int level_;
    std::uint32_t time_;  // local, in the bits of DOS, with the date in the upper half
    std::uint64_t count_ = 0;
    std::string directory_;
    std::unique_ptr<libdeflate_compressor, void (*)(libdeflate_compressor*)> compressor_;
    std::string compressed_;  // kept from entry to entry
};

}  // namespace folioport::utils
