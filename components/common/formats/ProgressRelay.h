#pragma once

#include <cstdint>
#include <functional>

#include "interfaces/IOfficeUtils.h"
#include "interfaces/ProgressListener.h"
#include "platform/object/Failure.h"

namespace folioport::common {

/// Hands the progress of another component on to `report`, and stops that component when `report` throws Cancelled.
class ProgressRelay final : public ProgressListener, public ArchiveListener {
public:
    explicit ProgressRelay(std::function<void(std::int32_t)> report) : report_(std::move(report)) {}

private:
    using ProgressListener::OnProgress;
    void OnProgress(std::int32_t id, std::int32_t percent, std::int16_t& cancel) override {
        OnProgressEx(id, percent, cancel);
    }

    void OnProgressEx(std::int32_t, std::int32_t percent, std::int16_t& cancel) override {
        try {
            report_(percent);
        } catch (const Cancelled&) {
            cancel = 1;
        }
    }

    std::function<void(std::int32_t)> report_;
};

}  // namespace folioport::common
