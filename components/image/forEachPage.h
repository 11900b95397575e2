#pragma once

#include <cstdint>
#include <functional>
#include <stop_token>

namespace folioport::image {

/// What is left to do for a page when its slow work is done.
using PageStep = std::function<void()>;
using PageWork = std::function<PageStep(std::int32_t page, std::stop_token stop)>;

/// Does the work for several pages at once, in the whole process for no more than there are cores. The steps are taken
/// on the caller's thread, in the order of the pages, and only a few of them wait at any time.
///
/// `progress` hears there how many pages are done, also while a slow one is in work. The first exception, in that
/// order, stops all work and is thrown on. So does `stop`, after which `progress` has to throw.
void forEachPage(std::int32_t count, const PageWork& work, const std::function<void(std::int32_t done)>& progress,
                 const std::stop_token& stop);

}  // namespace folioport::image
