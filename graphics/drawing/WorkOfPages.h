#pragma once

#include <cstddef>
#include <limits>
#include <mutex>
#include <unordered_map>

namespace folioport::graphics {

/// Adds up what the pages of a document have cost, as a Workload counts it. A page that is drawn again counts once. Any
/// number of threads may use it.
class WorkOfPages {
public:
    /// In nanoseconds.
    struct Allowance {
        double ofPage = 0;  // doesn't count for the document
        double ofDocument = std::numeric_limits<double>::infinity();

        /// For pages that come from a file of so many bytes.
        static Allowance forFile(double bytes, std::size_t pageCount);
    };

    /// How much finer than on a screen somebody wants a page. The work is divided by that before it is added, as the
    /// file has no part in it.
    static double fineness(double dpiX, double dpiY);

    /// Throws Failure when all pages together have cost too much.
    void add(int page, double work, const Allowance& allowance);

private:
    std::mutex mutex_;
    double sum_ = 0;
    std::unordered_map<int, double> ofPages_;
};

}  // namespace folioport::graphics
