#pragma once

#include <cstdint>
#include <filesystem>
#include <functional>

#include "platform/files/TargetFile.h"

namespace folioport::rtf {

// Joins a reader to a writer, so that each item of a document is written as soon as it is read.
class ConversionManager {
public:
    // `progress` is told the share of the source that was read, in millionths; it may throw to end the conversion.
    explicit ConversionManager(std::function<void(std::int32_t)> progress) : progress_(std::move(progress)) {}

    void ConvertRtfToOOX(const std::filesystem::path& sourceFile, const std::filesystem::path& destinationFolder);
    void ConvertOOXToRtf(const TargetFile& target, const std::filesystem::path& sourceFolder);

private:
    std::function<void(std::int32_t)> progress_;
};

}  // namespace folioport::rtf
