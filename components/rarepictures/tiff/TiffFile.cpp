#include "components/rarepictures/tiff/TiffFile.h"

#include <algorithm>
#include <cerrno>
#include <cstdarg>

#include "graphics/pictures/decoders/FrameBuilder.h"

namespace folioport::rarepictures {

using namespace graphics;

namespace {

std::unique_ptr<TIFFOpenOptions, decltype(&TIFFOpenOptionsFree)> quietOptions() {
    const auto ignore = [](TIFF*, void*, const char*, const char*, std::va_list) { return 1; };
    TIFFOpenOptions* options = TIFFOpenOptionsAlloc();
    if (!options) throw std::bad_alloc();
    TIFFOpenOptionsSetErrorHandlerExtR(options, ignore, nullptr);
    TIFFOpenOptionsSetWarningHandlerExtR(options, ignore, nullptr);
    return {options, &TIFFOpenOptionsFree};
}

TiffFile& fileOf(thandle_t handle) { return *static_cast<TiffFile*>(handle); }

}  // namespace

TiffFile::TiffFile(std::string_view bytes, std::uint64_t position) : bytes_(bytes) {
    openInMemory("rh");  // reads only the header
    requireSoundTiff(tiff_ && TIFFSetSubDirectory(*this, position));
    checkPictureSize(width(), height());
    if (TIFFIsTiled(*this))
        checkPictureSize(field<std::uint32_t>(TIFFTAG_TILEWIDTH), field<std::uint32_t>(TIFFTAG_TILELENGTH));
}

TiffFile::TiffFile(std::string& output) : output_(&output) {
    openInMemory("w");
    if (!tiff_) throw std::bad_alloc();
}

TiffFile::TiffFile(const std::filesystem::path& file) : tiff_(TIFFOpenExt(file.c_str(), "w", quietOptions().get())) {
    if (!tiff_) throw fileFailure(file, errno);
}

std::uint32_t TiffFile::bandHeight() const {
    return std::clamp<std::uint32_t>(
        field<std::uint32_t>(TIFFIsTiled(*this) ? TIFFTAG_TILELENGTH : TIFFTAG_ROWSPERSTRIP), 1, height());
}

void TiffFile::openInMemory(const char* mode) {
    const auto read = [](thandle_t handle, void* target, tmsize_t size) -> tmsize_t {
        TiffFile& file = fileOf(handle);
        if (file.position_ >= file.bytes_.size()) return 0;
        const std::size_t count = file.bytes_.copy(static_cast<char*>(target), size, file.position_);
        file.position_ += count;
        return static_cast<tmsize_t>(count);
    };
    const auto write = [](thandle_t handle, void* data, tmsize_t size) -> tmsize_t {
        TiffFile& file = fileOf(handle);
        if (!file.output_) return 0;
        file.bytes_ = file.output_->append(static_cast<const char*>(data), size);
        file.position_ = file.bytes_.size();
        return size;
    };
    const auto seek = [](thandle_t handle, toff_t offset, int origin) -> toff_t {
        TiffFile& file = fileOf(handle);
        const std::uint64_t base = origin == SEEK_SET ? 0 : origin == SEEK_CUR ? file.position_ : file.bytes_.size();
        return file.position_ = base + offset;
    };
    const auto close = [](thandle_t) { return 0; };
    const auto size = [](thandle_t handle) -> toff_t { return fileOf(handle).bytes_.size(); };
    const auto map = [](thandle_t handle, void** base, toff_t* size) {
        *base = const_cast<char*>(fileOf(handle).bytes_.data());
        *size = fileOf(handle).bytes_.size();
        return 1;
    };
    const auto unmap = [](thandle_t, void*, toff_t) {};
    tiff_.reset(
        TIFFClientOpenExt("picture", mode, this, read, write, seek, close, size, map, unmap, quietOptions().get()));
}

void requireSoundTiff(bool isSound) {
    if (!isSound) throw pictureFailure("damaged TIFF");
}

}  // namespace folioport::rarepictures
