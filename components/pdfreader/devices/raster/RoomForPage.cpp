/*
 * Makes a page wait until its pixels fit into the 100 million that the whole process shares.
 */
#include "components/pdfreader/devices/raster/RoomForPage.h"

namespace folioport::pdfreader {
namespace {

SharedRoom& roomOfProcess() {
    static SharedRoom room(100'000'000);
    return room;
}

}  // namespace

RoomForPage::RoomForPage(std::int64_t pixels, const std::stop_token& stop) : part_(roomOfProcess(), pixels, stop) {}

}  // namespace folioport::pdfreader
