#include "document/model/drawings/RtfPicture.h"

#include <utility>

#include "platform/files/files.h"

namespace folioport::document {

DataFile::DataFile(DataFile&& other) noexcept
    : path_(std::exchange(other.path_, {})), temporary_(std::exchange(other.temporary_, false)) {}

DataFile& DataFile::operator=(DataFile&& other) noexcept {
    std::swap(path_, other.path_);
    std::swap(temporary_, other.temporary_);
    return *this;
}

DataFile::~DataFile() {
    std::error_code ignored;
    if (temporary_ && !path_.empty()) std::filesystem::remove(path_, ignored);
}

RtfPicture::TypeCode RtfPicture::GetPictureType(std::string_view firstBytes) {
    using namespace std::string_view_literals;
    if (firstBytes.starts_with("\xFF\xD8\xFF"sv)) return Jpeg;
    if (firstBytes.starts_with("\x89PNG\r\n\x1A\n\0\0\0\rIHDR"sv)) return Png;
    if (firstBytes.starts_with("\xD7\xCD\xC6\x9A\0\0"sv)) return PlaceableWmf;
    if (firstBytes.starts_with("\1\0\x09\0\0\3"sv)) return Wmf;
    if (firstBytes.starts_with("\1\0\0\0"sv)) return Emf;
    if (firstBytes.starts_with("BM"sv)) return Bmp;
    return None;
}

RtfPicture::TypeCode RtfPicture::GetPictureType(const std::filesystem::path& file) {
    constexpr std::size_t size = 16;
    return GetPictureType(std::string_view(readFileStart(file, size)));
}

}  // namespace folioport::document
