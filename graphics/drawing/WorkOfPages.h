#pragma once

#include <cstdint>
#include <mutex>
#include <unordered_map>
#include <utility>

#include "platform/object/Failure.h"

namespace folioport::graphics {

/// Adds up what the pages of a document have cost, as a Workload counts it. A page that is drawn again counts once. Any
/// number of threads may use it.
class WorkOfPages {
public:
    /// A small file can give thousands of pages the same heavy content. Pages of documents that people made take less
    /// than a tenth of this.
    static double mostFor(std::uintmax_t fileSize) {
        constexpr double ofAnyFile = 10e9, ofByte = 1e5;  // nanoseconds
        return ofAnyFile + ofByte * static_cast<double>(fileSize);
    }

    /// Throws Failure when that makes more than `most` of all pages.
    void add(int page, double work, double most) {
        const std::lock_guard lock(mutex_);
        sum_ += work - std::exchange(ofPages_[page], work);
        if (sum_ > most) throw Failure(errorFileFormat, "all pages together are too complex for so small a file");
    }

private:
    std::mutex mutex_;
    double sum_ = 0;
    std::unordered_map<int, double> ofPages_;
};

}  // namespace folioport::graphics
