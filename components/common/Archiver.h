#pragma once

#include <cstdint>
#include <filesystem>
#include <functional>

#include "interfaces/IOfficeUtils.h"

namespace folioport::common {

/// An archive component whose progress goes on to `report`, which may throw Cancelled; its failures become exceptions
/// again.
class Archiver : ArchiveListener {
public:
    explicit Archiver(std::function<void(std::int32_t)> report);

    void unpack(const std::filesystem::path& file, const std::filesystem::path& folder);
    void pack(const std::filesystem::path& folder, const std::filesystem::path& file);

private:
    void OnProgress(std::int32_t id, std::int32_t percent, std::int16_t& cancel) override;

    std::function<void(std::int32_t)> report_;
    Ref<IOfficeUtils> utils_;
    Subscription subscription_;
};

}  // namespace folioport::common
