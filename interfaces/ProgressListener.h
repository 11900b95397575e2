#pragma once

#include <cstdint>

namespace folioport {

/// The progress of work that is done.
inline constexpr std::int32_t wholeProgress = 1'000'000;
inline constexpr std::int32_t progressPerPercent = wholeProgress / 100;

/// Hears how far a load or save has come, from 0 to wholeProgress, on the thread that does the work.
class ProgressListener {
public:
    virtual void OnProgress(std::int32_t /*id*/, std::int32_t /*percent*/) {}
    /// Any value but 0 in `cancel` stops the work.
    virtual void OnProgressEx(std::int32_t /*id*/, std::int32_t /*percent*/, std::int16_t& /*cancel*/) {}

protected:
    ~ProgressListener() = default;
};

}  // namespace folioport
