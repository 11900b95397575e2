/*
 * Ties temporary files to owners that remove them, and tells the kind of a picture by its first
 * bytes, not by its file's name. The check by path reads the start of the file and hands it to the
 * check by bytes.
 */
#include "document/model/drawings/RtfPicture.h"

#include <utility>

#include "graphics/pictures/PictureInfo.h"
#include "platform/files/files.h"

namespace folioport::document {

// The source is left empty and not temporary, so its destructor removes nothing.
DataFile::DataFile(DataFile&& other) noexcept
    : path_(std::exchange(other.path_, {})), temporary_(std::exchange(other.temporary_, false)) {}

// The swap leaves this object's former file to `other`, whose destructor removes it if it is
// temporary.
DataFile& DataFile::operator=(DataFile&& other) noexcept {
    std::swap(path_, other.path_);
    std::swap(temporary_, other.temporary_);
    return *this;
}

DataFile::~DataFile() {
    // A destructor must not throw, so a failed removal goes unnoticed.
    std::error_code ignored;
    if (temporary_ && !path_.empty()) std::filesystem::remove(path_, ignored);
}

RtfPicture::TypeCode RtfPicture::GetPictureType(std::string_view firstBytes) {
    using graphics::PictureFormat;
    constexpr std::string_view placeableKey = "\xD7\xCD\xC6\x9A";
    const std::optional<PictureFormat> format = graphics::pictureFormat(firstBytes);
    if (format == PictureFormat::jpeg) return Jpeg;
    if (format == PictureFormat::png) return Png;
    if (format == PictureFormat::gif) return Gif;
    if (format == PictureFormat::tiff) return Tiff;
    if (format == PictureFormat::bmp) return Bmp;
    if (format == PictureFormat::emf) return Emf;
    // Both kinds have the format wmf; the four bytes in front tell them apart.
    if (format == PictureFormat::wmf) return firstBytes.starts_with(placeableKey) ? PlaceableWmf : Wmf;
    return None;
}

RtfPicture::TypeCode RtfPicture::GetPictureType(const std::filesystem::path& file) {
    constexpr std::size_t size = 16;
    return GetPictureType(std::string_view(readFileStart(file, size)));
}

}  // namespace folioport::document
