#pragma once

#include <cstdint>

namespace folioport {

/// Hears how far a load or save has come, from 0 to 1,000,000, on the thread that does the work.
class ProgressListener {
public:
    virtual void OnProgress(std::int32_t /*id*/, std::int32_t /*percent*/) {}
    /// Any value but 0 in `cancel` stops the work.
    virtual void OnProgressEx(std::int32_t /*id*/, std::int32_t /*percent*/, std::int16_t& /*cancel*/) {}

protected:
    ~ProgressListener() = default;
};

}  // namespace folioport
