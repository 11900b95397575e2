/*
 * Decodes a TGA file, packed or not, into a frame of its full size. The parts are taken from the
 * front of the bytes one after another: header, name, palette, pixels; so each must be taken in
 * turn, even if it isn't used. readPacket() reads the pixels in the order of the file, pixelOf()
 * turns each into a colour, and put() finds its place in the frame.
 */
#include <algorithm>
#include <array>
#include <cstring>

#include "graphics/pictures/decoders/FrameBuilder.h"
#include "platform/files/littleEndian.h"

namespace folioport::graphics {

namespace {

class TgaDecoder {
public:
    // take() works on rest_, which is declared before header_ and so is already set here.
    TgaDecoder(std::string_view bytes, const std::stop_token& stop)
        : stop_(stop), rest_(bytes), header_(take(headerSize)) {}

    Frame decode() {
        const bool isKnown = kind() == indexed || kind() == trueColor || kind() == gray;
        if (!isKnown || field(hasPaletteField) > 1) throw pictureFailure("its kind is unknown");
        checkPictureSize(width(), height());
        take(field(nameLengthField));
        // A palette is read even where the pixels are true colours, as they start behind it.
        if (field(hasPaletteField)) readPalette();
        const std::size_t count = width() * height();
        const std::size_t pixelSize = sizeOf(field(depthField));
        // Refuses a file that is too short before the frame is taken. A packet covers at most 128
        // pixels and holds at least one, so 1280 packed pixels of 3 bytes need at least 10 * 3
        // bytes.
        if (count / (isPacked() ? longestPacket : 1) > rest_.size() / pixelSize) throw pictureFailure("it breaks off");

        frame_ = {static_cast<std::int32_t>(width()), static_cast<std::int32_t>(height())};
        frame_.pixels.resize(4 * count);
        // Each packet yields at least one pixel, so this ends.
        for (std::size_t left = count; left > 0;) left -= readPacket(left, pixelSize);
        // Many programs write a fourth byte of 0 that they don't mean as alpha.
        if (!isVisible_) {
            for (std::size_t alpha = 3; alpha < frame_.pixels.size(); alpha += 4) frame_.pixels[alpha] = 255;
        }
        return std::move(frame_);
    }

private:
    using Color = std::array<std::uint8_t, 4>;
    enum Kind { indexed = 1, trueColor = 2, gray = 3, packed = 8 };
    enum Layout { fromRight = 0x10, fromTop = 0x20 };
    enum Field {
        nameLengthField = 0,
        hasPaletteField = 1,
        kindField = 2,
        firstColorField = 3,
        colorCountField = 5,
        paletteDepthField = 7,
        widthField = 12,
        heightField = 14,
        depthField = 16,
        layoutField = 17
    };
    static constexpr std::size_t headerSize = 18;
    static constexpr std::size_t longestPacket = 128;

    std::uint32_t field(Field position, int size = 1) const { return numberAt(header_, position, size); }
    // Kind 10 is 2 with the bit for packed, so trueColor in packets.
    std::uint32_t kind() const { return field(kindField) & ~packed; }
    bool isPacked() const { return field(kindField) & packed; }
    std::size_t width() const { return field(widthField, 2); }
    std::size_t height() const { return field(heightField, 2); }

    static std::size_t sizeOf(std::uint32_t depth) {
        // Keeps the size from 1 to 4, so decode() can divide by it; 15 bits take 2 bytes.
        if (depth == 0 || depth > 32) throw pictureFailure("a TGA of an unknown depth");
        return (depth + 7) / 8;
    }

    std::string_view take(std::size_t size) {
        if (size > rest_.size()) throw pictureFailure("it breaks off");
        const std::string_view bytes = rest_.substr(0, size);
        rest_.remove_prefix(size);
        return bytes;
    }

    /// One byte is gray, two have five bits for each channel, more are blue, green, red and alpha.
    static Color colorOf(std::string_view bytes) {
        const auto byte = [&](std::size_t index) { return static_cast<std::uint8_t>(bytes[index]); };
        if (bytes.size() == 1) return {byte(0), byte(0), byte(0), 255};
        if (bytes.size() > 2) return {byte(2), byte(1), byte(0), bytes.size() == 4 ? byte(3) : std::uint8_t{255}};
        const std::uint32_t bits = numberAt(bytes, 0);
        const auto channel = [&](int shift) {
            // Half of 31 is added to round: 16 becomes (16 * 255 + 15) / 31 = 132, and 31 becomes
            // 255.
            return static_cast<std::uint8_t>(((bits >> shift & 31) * 255 + 15) / 31);
        };
        return {channel(10), channel(5), channel(0), 255};
    }

    void readPalette() {
        // Pixels count from the start of the whole palette, while the file may store only a part
        // of it. With a first colour of 16, the colours below are transparent black and the stored
        // ones begin at 16.
        palette_.resize(field(firstColorField, 2));
        for (std::uint32_t left = field(colorCountField, 2); left > 0; --left) {
            palette_.push_back(colorOf(take(sizeOf(field(paletteDepthField)))));
        }
    }

    Color pixelOf(std::string_view bytes) const {
        if (kind() == trueColor) return colorOf(bytes);
        if (kind() == gray) {
            Color color = colorOf(bytes.substr(0, 1));
            // A second byte beside the gray is its alpha.
            if (bytes.size() == 2) color[3] = static_cast<std::uint8_t>(bytes[1]);
            return color;
        }
        const std::uint32_t position = numberAt(bytes, 0);
        // Also catches an indexed file that brings no palette.
        if (position >= palette_.size()) throw pictureFailure("a colour is missing in its palette");
        return palette_[position];
    }

    /// Answers how many pixels it has read, at most `left`. A file that isn't packed is one packet.
    std::size_t readPacket(std::size_t left, std::size_t pixelSize) {
        const std::uint32_t code = isPacked() ? numberAt(take(1), 0) : 0;
        // Code 131 is a run: 131 % 128 + 1 = 4 pixels from one stored colour. Code 3 announces 4
        // pixels that are each stored. A packet that goes beyond the picture is cut at its end.
        const std::size_t count = isPacked() ? std::min(code % longestPacket + 1, left) : left;
        const bool isRun = code >= longestPacket;
        Color color{};
        for (std::size_t index = 0; index < count; ++index) {
            if (!isRun || index == 0) color = pixelOf(take(pixelSize));
            put(color);
        }
        return count;
    }

    // x_ and y_ follow the file; the layout bits decide from which side they count. Without them
    // the first pixel is at the bottom left.
    void put(Color color) {
        const std::size_t x = field(layoutField) & fromRight ? frame_.width - 1 - x_ : x_;
        const std::size_t y = field(layoutField) & fromTop ? y_ : frame_.height - 1 - y_;
        std::memcpy(&frame_.pixels[4 * (y * frame_.width + x)], color.data(), color.size());
        isVisible_ |= color[3] != 0;
        if (++x_ < frame_.width) return;
        // Asked once for each row, as asking for each pixel would be needless work.
        if (stop_.stop_requested()) throw Cancelled();
        x_ = 0;
        ++y_;
    }

    // A reference, so the caller's token must outlive the decoder.
    const std::stop_token& stop_;
    std::string_view rest_;
    std::string_view header_;
    std::vector<Color> palette_;
    Frame frame_;
    std::int32_t x_ = 0;  // of the next pixel, in the order of the file
    std::int32_t y_ = 0;
    // Whether a pixel with an alpha above 0 has come; if none has, decode() makes the whole
    // picture opaque.
    bool isVisible_ = false;
};

}  // namespace

Frame decodeTga(std::string_view bytes, const std::stop_token& stop) { return TgaDecoder(bytes, stop).decode(); }

}  // namespace folioport::graphics
