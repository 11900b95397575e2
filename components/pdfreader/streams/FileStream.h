#pragma once

#include <filesystem>
#include <vector>

#include "components/pdfreader/streams/BaseStream.h"
#include "platform/files/Descriptor.h"

namespace folioport::pdfreader {

/// A piece of a file that is read as it is needed. It isn't mapped, so a file that is cut short merely ends early.
class FileStream final : public BaseStream {
public:
    /// The whole file; throws Failure (errorFileAccess).
    explicit FileStream(const std::filesystem::path& file);
    FileStream(std::shared_ptr<const Descriptor> file, std::int64_t start, std::optional<std::int64_t> end);

    StreamKind streamKind() const override { return streamFile; }

private:
    Bytes blockAt(std::int64_t position, std::int64_t limit) override;
    std::unique_ptr<BaseStream> piece(std::int64_t start, std::int64_t end) const override {
        return std::make_unique<FileStream>(file_, start, end);
    }

    std::shared_ptr<const Descriptor> file_;
    std::vector<std::uint8_t> buffer_;
};

enum class FileReading { whole, asNeeded };

/// A large file is always read as it is needed. Throws Failure (errorFileAccess).
std::unique_ptr<BaseStream> openFileStream(const std::filesystem::path& file, FileReading reading);

}  // namespace folioport::pdfreader
