#include "graphics/drawing/WorkOfPages.h"

#include <algorithm>
#include <utility>

#include "platform/object/Failure.h"

namespace folioport::graphics {

/// A small file can give thousands of pages the same heavy content. What a usual page needs doesn't count, or no long
/// document would pass, but then each page has some bytes of its own; more bytes may cost more.
WorkOfPages::Allowance WorkOfPages::Allowance::forFile(double bytes, std::size_t pageCount) {
    constexpr double ofUsualPage = 20e6, ofAnyFile = 10e9, ofByte = 3e4;
    constexpr double leastBytesOfPage = 50;  // of letters that differ in name and address
    constexpr double bytesOfPlainPage = 200;
    const double pages = std::max<std::size_t>(pageCount, 1);
    return {ofUsualPage * std::min(bytes / (leastBytesOfPage * pages), 1.0),
            ofAnyFile + ofByte * std::max(bytes - bytesOfPlainPage * pages, 0.0)};
}

double WorkOfPages::fineness(double dpiX, double dpiY) {
    constexpr double dpiOfScreen = 96;
    return std::max(dpiX * dpiY / (dpiOfScreen * dpiOfScreen), 1.0);
}

void WorkOfPages::add(int page, double work, const Allowance& allowance) {
    const double counted = std::max(work - allowance.ofPage, 0.0);
    const std::lock_guard lock(mutex_);
    sum_ += counted - std::exchange(ofPages_[page], counted);
    if (sum_ > allowance.ofDocument)
        throw Failure(errorFileFormat, "all pages together are too complex for so small a file");
}

}  // namespace folioport::graphics
