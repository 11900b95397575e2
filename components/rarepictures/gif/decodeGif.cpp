/*
 * Decodes the first picture of a GIF file with giflib, which pulls its input from memory through a
 * callback. The decoder walks the records, notes the transparent colour from extensions on the
 * way, and returns after the first picture. That picture is placed on the GIF's screen and passed
 * on row by row as RGBA, with clear pixels around it. Errors of the library become picture
 * failures.
 */
#include <algorithm>
#include <array>
#include <cstring>
#include <memory>

#include <gif_lib.h>

#include "components/rarepictures/CKwRarePictures.h"
#include "graphics/pictures/decoders/FrameBuilder.h"

namespace folioport {

using namespace graphics;

namespace {

// Moves the view forward past what it has copied, so the view is the read position. Near the end
// it returns fewer bytes than asked for, and 0 when none are left.
int readBytes(GifFileType* gif, GifByteType* target, int size) {
    std::string_view& bytes = *static_cast<std::string_view*>(gif->UserData);
    const std::size_t count = std::min<std::size_t>(size, bytes.size());
    std::memcpy(target, bytes.data(), count);
    bytes.remove_prefix(count);
    return static_cast<int>(count);
}

struct Closer {
    void operator()(GifFileType* gif) const { DGifCloseFile(gif, nullptr); }
};

class GifDecoder {
public:
    // giflib keeps the address of bytes_ and reads through it while opening, so bytes_ must be
    // declared before gif_ and the decoder must stay where it is.
    explicit GifDecoder(std::string_view bytes) : bytes_(bytes), gif_(DGifOpen(&bytes_, readBytes, nullptr)) {
        if (!gif_) throw pictureFailure("no GIF");
    }

    void decode(FrameBuilder& frame) {
        while (true) {
            GifRecordType record = UNDEFINED_RECORD_TYPE;
            check(DGifGetRecordType(gif_.get(), &record));
            // Extensions that matter to this picture come before it, so transparent_ is set by
            // now.
            if (record == IMAGE_DESC_RECORD_TYPE) return readPicture(frame);
            if (record == TERMINATE_RECORD_TYPE) throw pictureFailure("it holds none");
            if (record == EXTENSION_RECORD_TYPE) readExtension();
        }
    }

private:
    void check(int answer) const {
        if (answer == GIF_OK) return;
        // giflib gives null for a code it has no text for.
        const char* reason = GifErrorString(gif_->Error);
        throw pictureFailure(reason ? reason : "damaged");
    }

    void readExtension() {
        int code = 0;
        GifByteType* data = nullptr;
        check(DGifGetExtension(gif_.get(), &code, &data));
        // The blocks have to be read to the last one, whatever the extension, before the next
        // record can be fetched.
        while (data) {
            GraphicsControlBlock control;
            // The first byte of a block is its length, and the content follows. A block that
            // doesn't parse is passed over; of several good ones, the last counts.
            if (code == GRAPHICS_EXT_FUNC_CODE && DGifExtensionToGCB(data[0], data + 1, &control) == GIF_OK)
                transparent_ = control.TransparentColor;
            check(DGifGetExtensionNext(gif_.get(), &data));
        }
    }

    void readPicture(FrameBuilder& frame) {
        check(DGifGetImageDesc(gif_.get()));
        const GifImageDesc& place = gif_->Image;
        // A picture may reach beyond the screen: with a screen of 100, a left edge of 20 and a
        // width of 90, the result is 110 wide.
        const std::int64_t width = std::max(gif_->SWidth, place.Left + place.Width);
        const std::int64_t height = std::max(gif_->SHeight, place.Top + place.Height);
        // Both sizes are checked before the buffers are made from them.
        checkPictureSize(place.Width, place.Height, mostKeptPixels);
        checkPictureSize(width, height, mostKeptPixels);

        // Only interlaced lines come in another order and have to be kept.
        std::vector<GifPixelType> codes(std::size_t(place.Width) * (place.Interlace ? place.Height : 1));
        const auto lineAt = [&](std::int64_t y) { return &codes[place.Interlace ? y * place.Width : 0]; };
        const auto readLine = [&](std::int64_t y) { check(DGifGetLine(gif_.get(), lineAt(y), place.Width)); };
        if (place.Interlace) {
            // First line and step of the four passes. Ten lines arrive as 0, 8, 4, 2, 6, 1, 3, 5,
            // 7, 9, and lineAt puts them where they belong.
            constexpr std::array<std::pair<int, int>, 4> passes{{{0, 8}, {4, 8}, {2, 4}, {1, 2}}};
            for (const auto& [first, step] : passes)
                for (int y = first; y < place.Height; y += step) readLine(y);
        }

        // Throws when there are no colours, which is before the frame has begun.
        const auto colors = palette();
        std::vector<Color> row(width);
        frame.begin(width, height);
        for (std::int64_t y = 0; y < height; ++y) {
            // Clears what the line before left, so that pixels beside, above and below the picture
            // are transparent.
            std::ranges::fill(row, Color{});
            if (y >= place.Top && y < place.Top + place.Height) {
                // giflib hands lines out in file order, so without interlacing they are read as
                // they are needed, into the same buffer.
                if (!place.Interlace) readLine(y - place.Top);
                const GifPixelType* code = lineAt(y - place.Top);
                for (int x = 0; x < place.Width; ++x) row[place.Left + x] = colors[code[x]];
            }
            frame.addRow(row.front().data());
        }
    }

    using Color = std::array<std::uint8_t, 4>;

    // Has an entry for every value of a byte, so no code can reach outside it. Codes beyond the
    // map and the transparent one keep an alpha of 0.
    std::array<Color, 256> palette() const {
        // The picture's own map goes before that of the screen.
        const ColorMapObject* map = gif_->Image.ColorMap ? gif_->Image.ColorMap : gif_->SColorMap;
        std::array<Color, 256> colors{};
        if (!map) throw pictureFailure("it has no colours");
        for (int i = 0; i < std::min(map->ColorCount, 256); ++i)
            if (i != transparent_) colors[i] = {map->Colors[i].Red, map->Colors[i].Green, map->Colors[i].Blue, 255};
        return colors;
    }

    std::string_view bytes_;
    std::unique_ptr<GifFileType, Closer> gif_;
    int transparent_ = NO_TRANSPARENT_COLOR;
};

}  // namespace

void CKwRarePictures::DecodeGif(std::string_view bytes, FrameBuilder& frame) const { GifDecoder(bytes).decode(frame); }

}  // namespace folioport
