#include "components/rtf/rtfwriter/EmbeddedFiles.h"

#include <algorithm>
#include <cmath>

#include "graphics/pictures/costOfDecoding.h"
#include "graphics/pictures/encodePicture.h"
#include "graphics/pictures/readPictureFile.h"
#include "platform/files/BufferedFileWriter.h"
#include "platform/files/CompoundFile.h"
#include "platform/files/files.h"
#include "platform/object/Failure.h"

namespace folioport::rtf {
namespace {

constexpr std::string_view metafileWord = "wmetafile8";
constexpr std::uint64_t placeableHeaderSize = 22;

// At 96 dots per inch; no page is longer than 22 inches.
std::int32_t pixels(Number goal) {
    constexpr std::int64_t most = 22 * 96;
    return static_cast<std::int32_t>(std::clamp<std::int64_t>(goal.value_or(0) / twipsPerPixel, 1, most));
}

// Metafiles hold their pixels uncompressed. The copy gets fewer where it would be much larger than the picture's file.
graphics::WantedSize sizeOfCopy(const RtfPicture& picture) {
    constexpr double bytesPerPixel = 3, leastBytes = 256 << 10;
    std::error_code ignored;  // who decodes the file tells what is wrong with it
    const auto fileSize = static_cast<double>(std::filesystem::file_size(picture.File.path(), ignored));
    const std::int32_t width = pixels(picture.GoalWidth), height = pixels(picture.GoalHeight);
    const double mostPixels = std::max(2 * fileSize, leastBytes) / bytesPerPixel;
    const double scale = std::min(std::sqrt(mostPixels / width / height), 1.0);
    const auto scaled = [&](std::int32_t length) { return std::max(static_cast<std::int32_t>(length * scale), 1); };
    return {scaled(width), scaled(height)};
}

}  // namespace

std::optional<EmbeddedFiles::Picture> EmbeddedFiles::find(const RtfPicture& picture) {
    if (picture.File.empty()) return std::nullopt;
    switch (picture.Type) {
        case RtfPicture::Png: return Picture{picture.File.path(), 0, "pngblip"};
        case RtfPicture::Jpeg: return Picture{picture.File.path(), 0, "jpegblip"};
        case RtfPicture::Emf: return Picture{unpacked(picture), 0, "emfblip"};
        case RtfPicture::Wmf: return Picture{unpacked(picture), 0, metafileWord};
        case RtfPicture::PlaceableWmf: return Picture{unpacked(picture), placeableHeaderSize, metafileWord};
        case RtfPicture::None:
        case RtfPicture::Gif:
        case RtfPicture::Tiff:
        case RtfPicture::Bmp: break;
    }
    return convert(picture, {}, false);
}

std::optional<EmbeddedFiles::Picture> EmbeddedFiles::findMetafile(const RtfPicture& picture) {
    if (picture.File.empty()) return std::nullopt;
    switch (picture.Type) {
        case RtfPicture::Wmf:
        case RtfPicture::PlaceableWmf: return find(picture);
        case RtfPicture::Emf: return std::nullopt;
        default: return convert(picture, sizeOfCopy(picture), true);
    }
}

std::filesystem::path EmbeddedFiles::unpacked(const RtfPicture& metafile) {
    const std::filesystem::path& file = metafile.File.path();
    if (!graphics::isCompressedMetafile(readFileStart(file, 2))) return file;
    const auto [entry, isNew] = unpacked_.try_emplace(file);
    if (isNew) writeFile(entry->second = scratch_.newFile(), graphics::readPictureFile(file));
    return entry->second;
}

bool EmbeddedFiles::payFor(std::string_view file, bool isMetafile) {
    constexpr double allowedForByte = 2500;      // a TIFF page of text takes that
    constexpr double keptFromMetafiles = 3.5e9;  // for pictures that have no other form
    const double left = timeLeft_ + allowedForByte * file.size() - graphics::costOfDecoding(file);
    if (left <= (isMetafile ? keptFromMetafiles : 0)) return false;
    timeLeft_ = left;
    return true;
}

std::optional<EmbeddedFiles::Picture> EmbeddedFiles::convert(const RtfPicture& picture, graphics::WantedSize size,
                                                             bool isMetafile) {
    const auto [entry, isNew] = converted_.try_emplace({picture.File.path().string(), size.width, size.height});
    if (!isNew) return entry->second;
    std::string source, bytes;
    try {
        source = readFile(picture.File.path());
    } catch (const Failure&) {
        return std::nullopt;
    }
    if (!payFor(source, isMetafile)) {
        if (isMetafile) return std::nullopt;
        throw Failure(errorFileFormat, "all pictures together are too complex for so small a file");
    }
    try {
        const graphics::Frame frame = graphics::decodePicture(source, size);
        bytes = isMetafile ? graphics::encodeWmf(frame) : graphics::encodePng(frame);
    } catch (const Failure&) {
        return std::nullopt;
    }
    const std::filesystem::path file = scratch_.newFile();
    writeFile(file, bytes);
    entry->second = Picture{file, 0, isMetafile ? metafileWord : "pngblip"};
    return entry->second;
}

std::filesystem::path EmbeddedFiles::findObject(const RtfOle& object) {
    constexpr std::size_t lengthSize = 4;
    const auto compoundFile = CompoundFile::open(object.Data.path());
    const auto native = compoundFile ? compoundFile->readStream("\1Ole10Native") : std::nullopt;
    if (!native || native->size() <= lengthSize) return object.Data.path();
    const std::filesystem::path file = scratch_.newFile();
    writeFile(file, std::string_view(*native).substr(lengthSize));
    return file;
}

}  // namespace folioport::rtf
