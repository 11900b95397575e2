#include <atomic>
#include <chrono>
#include <optional>
#include <thread>

#include <gtest/gtest.h>

#include "platform/memory/RoomForPixels.h"
#include "platform/object/Failure.h"

namespace folioport {
namespace {

TEST(RoomForPixels, LargePagesWaitForEachOther) {
    constexpr std::int64_t pixels = 40'000'000;
    std::optional<RoomForPixels> first(std::in_place, pixels, std::stop_token());
    const RoomForPixels second(pixels, {});
    std::atomic<bool> hasRoom = false;
    std::jthread waiting([&] {
        const RoomForPixels third(pixels, {});
        hasRoom = true;
    });
    std::this_thread::sleep_for(std::chrono::milliseconds(20));
    EXPECT_FALSE(hasRoom);
    first.reset();
    waiting.join();
    EXPECT_TRUE(hasRoom);
}

TEST(RoomForPixels, OnePageMayHaveAnySizeAndAStopEndsTheWaitForIt) {
    const RoomForPixels huge(1'000'000'000, {});
    std::stop_source stop;
    stop.request_stop();
    EXPECT_THROW(RoomForPixels(1, stop.get_token()), Cancelled);
    EXPECT_NO_THROW(RoomForPixels(1, stop.get_token(), RoomForPixels::decoding));
}

}  // namespace
}  // namespace folioport
