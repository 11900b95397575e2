#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

#include "graphics/pictures/Frame.h"
#include "graphics/pictures/decodePicture.h"
#include "platform/object/Failure.h"

namespace folioport::graphics {

inline Failure pictureFailure(std::string_view reason) {
    return Failure(errorFileFormat, "picture: " + std::string(reason));
}

/// The most of a frame, and of a picture whose pixels don't come row by row.
constexpr std::int64_t mostKeptPixels = 100'000'000;

/// Throws for a picture without pixels or with too many. Each decoder asks before it takes memory for them.
void checkPictureSize(std::int64_t width, std::int64_t height, std::int64_t mostPixels = 250'000'000);

/// Puts the rows of a picture together and reduces them to the wanted size.
class FrameBuilder {
public:
    explicit FrameBuilder(WantedSize wanted, std::stop_token stop = {}) : wanted_(wanted), stop_(std::move(stop)) {}

    WantedSize wanted() const { return wanted_; }
    const std::stop_token& stop() const { return stop_; }

    void begin(std::int64_t width, std::int64_t height);
    /// The next row from the top, with four bytes for each pixel. Throws Cancelled after a stop request.
    void addRow(const std::uint8_t* pixels);
    Frame finish();

private:
    void endReducedRow();

    struct Sum {
        std::uint64_t red = 0;
        std::uint64_t green = 0;
        std::uint64_t blue = 0;
        std::uint64_t alpha = 0;
        std::uint64_t count = 0;
    };

    WantedSize wanted_;
    std::stop_token stop_;
    std::int64_t width_ = 0;  // of the rows that come in
    std::int64_t height_ = 0;
    std::int64_t row_ = 0;
    Frame frame_;
    std::vector<std::int32_t> columns_;  // where each pixel of a row goes; empty when nothing is reduced
    std::vector<Sum> sums_;              // of the reduced row in work
};

}  // namespace folioport::graphics
