#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>

#include "graphics/drawing/geometry.h"
#include "interfaces/drawing/Picture.h"

namespace folioport::graphics::metafiles {

/// A device-independent bitmap inside a record, and the part of it that the record draws. Its pictures are whole, and
/// empty when their kind is unknown.
class Bitmap {
public:
    /// `info` is the header with its colours. Both throw DamagedRecord when the pixels are too few for the header.
    Bitmap(std::string_view info, std::string_view pixels);
    static Bitmap packed(std::string_view infoAndPixels);

    Box whole() const { return {0, 0, static_cast<double>(width_), static_cast<double>(height_)}; }
    /// In pixels from the top left corner.
    const Box& part() const { return part_; }
    void choosePart(const Box& part) { part_ = part; }
    /// The same for a part whose y counts from the first stored row, which mostly is the lowest.
    void chooseStoredPart(const Box& part);

    std::shared_ptr<const Picture> picture() const;
    /// Takes the fourth byte of each pixel for an alpha that the colours are multiplied with.
    std::shared_ptr<const Picture> pictureWithAlpha() const;
    /// Hidden where the mask's part, laid over this one's, is white. Empty when one of the two is compressed.
    std::shared_ptr<const Picture> pictureBehind(const Bitmap& mask) const;
    std::int32_t meanColor() const;

private:
    explicit Bitmap(std::string_view info);
    void setPixels(std::string_view pixels);
    std::uint64_t infoSize() const;
    std::uint64_t rowSize() const { return (width_ * depth_ + 31) / 32 * 4; }
    bool isCompressed() const;
    std::string file() const;

    std::string_view info_;
    std::string_view pixels_;
    std::uint32_t headerSize_ = 0;
    std::int64_t width_ = 0;
    std::int64_t height_ = 0;
    bool isTopDown_ = false;
    std::uint16_t depth_ = 0;
    std::uint32_t compression_ = 0;
    std::uint32_t colorCount_ = 0;
    Box part_;
};

}  // namespace folioport::graphics::metafiles
