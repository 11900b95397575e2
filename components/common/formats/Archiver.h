#pragma once

#include <cstdint>
#include <filesystem>
#include <functional>

#include "components/common/formats/ProgressRelay.h"
#include "interfaces/IOfficeUtils.h"

namespace folioport::common {

/// An archive component whose progress goes on to `report`, which may throw Cancelled; its failures become exceptions
/// again.
class Archiver {
public:
    explicit Archiver(std::function<void(std::int32_t)> report);

    void unpack(const std::filesystem::path& file, const std::filesystem::path& folder);
    void pack(const std::filesystem::path& folder, const std::filesystem::path& file);

private:
    ProgressRelay relay_;
    Ref<IOfficeUtils> utils_;
    Subscription subscription_;
};

}  // namespace folioport::common
