/*
 * Saves the images that a document paints as numbered JPEG or BMP files. Drawing a page leads to
 * paintImage, which drops an image it has met before and then either copies the JPEG bytes or
 * decodes pixels for a bitmap. Both ways ask nextFile for a path, and it counts the image even
 * when nothing is to be written. Inline images are remembered until endPage, the others as long as
 * the device lives.
 */
#include "components/pdfreader/devices/ExtractImageOutputDev.h"

#include "components/pdfreader/content/DrawingContext.h"
#include "components/pdfreader/document/PdfDocument.h"
#include "components/pdfreader/images/GrImage.h"
#include "components/pdfreader/objects/format.h"
#include "graphics/pictures/decodePicture.h"
#include "graphics/raster/pixels/SBitmap.h"
#include "platform/files/BufferedFileWriter.h"
#include "platform/object/Failure.h"

namespace folioport::pdfreader {
namespace {

/// Never a `file`; nothing for an image that can't be decoded.
std::optional<Picture> pixelsToExtract(const GrImage& image, const std::stop_token& stop) {
    const std::shared_ptr<const Picture> picture = image.picture();
    if (!picture) return std::nullopt;
    if (picture->format != Picture::file) return *picture;
    try {
        return graphics::decodePixels(picture->bytes, {}, stop);
    } catch (const Failure&) {
        return std::nullopt;
    }
}

void makeBlackOnWhite(Picture& stencil) {
    for (char& bits : stencil.bytes) bits = static_cast<char>(~bits);
    stencil.format = Picture::bilevel;
}

void widenGrayToRgb(Picture& picture) {
    // Each byte is taken for one pixel, so 2 by 2 grays in 4 bytes become 12 bytes.
    std::string colors(3 * picture.bytes.size(), 0);
    auto color = colors.begin();
    for (const char gray : picture.bytes) color = std::fill_n(color, 3, gray);
    picture = {Picture::rgb, picture.width, picture.height, std::move(colors)};
}

void writeBitmapFile(Picture picture, const std::filesystem::path& file, const std::stop_token& stop) {
    using namespace graphics;
    // This sets the format to bilevel, so a stencil passes the gray test untouched and is written
    // as ModeMono1.
    if (picture.format == Picture::stencil) makeBlackOnWhite(picture);
    if (picture.format == Picture::gray) widenGrayToRgb(picture);
    const SBitmap bitmap(picture.width, picture.height, picture.format == Picture::rgb ? ModeRGB8 : ModeMono1,
                         reinterpret_cast<std::uint8_t*>(picture.bytes.data()), picture.rowSize());
    if (bitmap.writeBMP(file, stop) != RasterOk)
        throw Failure(errorFileAccess, file.string() + ": it can't be written");
}

}  // namespace

void ExtractImageOutputDev::paintImage(const GrState&, const GrImage& image) {
    Images& met = image.isInline() ? metInline_ : met_;
    // The map's copy of the object holds its identity, so a repeated image ends here uncounted.
    if (!met.try_emplace(image.object().identity(), image.object()).second) return;

    if (const auto jpeg = options_.copyJpeg && !image.isInline() ? image.jpegFile() : std::nullopt) {
        // Without a path the JPEG is still counted, and it isn't decoded instead.
        if (const auto file = nextFile("jpg")) replaceFile(*file, *jpeg);
    } else if (auto pixels = pixelsToExtract(image, stop_)) {
        if (const auto file = nextFile("bmp")) writeBitmapFile(std::move(*pixels), *file, stop_);
    }
}

std::optional<std::filesystem::path> ExtractImageOutputDev::nextFile(std::string_view extension) {
    ++imageCount_;
    if (options_.countOnly || options_.folder.empty()) return std::nullopt;
    // With the prefix "a", the third image becomes "a0003.bmp"; past 9999 the number just grows
    // longer.
    return options_.folder / format("{0:s}{1:04d}.{2:s}", options_.prefix, imageCount_, extension);
}

void extractImages(const PdfDocument& document, DrawingContext& context, const std::filesystem::path& folder,
                   const std::string& prefix, std::stop_token stop) {
    std::error_code error;
    std::filesystem::create_directories(folder, error);
    if (error) throw fileFailure(folder, error.value());

    // One device serves all pages, so numbers run on and an image shared by pages is written once.
    ExtractImageOutputDev device({folder, prefix}, stop);
    for (int page = 1; page <= document.pageCount(); ++page) {
        context.beginPage(page);
        document.drawPage(device, page, {}, context, stop);
        context.endPage(page);
    }
}

}  // namespace folioport::pdfreader
