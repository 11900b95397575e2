#include "components/html/writer/pictures/PagePictures.h"

#include <algorithm>

#include "components/html/writer/pictures/paintMetafile.h"
#include "graphics/pictures/decodePicture.h"
#include "graphics/pictures/encodePicture.h"
#include "graphics/pictures/readPictureFile.h"
#include "platform/files/MappedFile.h"
#include "platform/files/files.h"
#include "platform/object/Failure.h"
#include "platform/text/numbers.h"
#include "platform/text/percentEncoding.h"

namespace folioport::html::writer {
namespace {

using graphics::PictureFormat;

constexpr std::string_view pictureNameStart = "image";
constexpr PictureFormat formatsOfBrowsers[] = {PictureFormat::png, PictureFormat::jpeg, PictureFormat::gif};

std::string pictureName(std::size_t number, PictureFormat format) {
    return (std::string(pictureNameStart) + std::to_string(number) + '.').append(extensionOf(format));
}

std::optional<std::string> pixelsAsPng(std::string_view bytes) try {
    return graphics::encodePng(graphics::decodePicture(bytes));
} catch (const Failure&) {
    return std::nullopt;
}

}  // namespace

std::string PictureFile::bytes() const { return converted.empty() ? readFile(source) : converted; }

bool PictureFile::couldBeNamed(std::string_view name) {
    if (!name.starts_with(pictureNameStart)) return false;
    const std::size_t number = leadingNumber(name.substr(pictureNameStart.size()));
    return std::ranges::any_of(formatsOfBrowsers, [&](auto format) { return name == pictureName(number, format); });
}

PagePictures::PagePictures(std::string_view folderName, std::function<void()> checkpoint)
    : folderAddress_(addressOfName(folderName)), checkpoint_(std::move(checkpoint)) {}

const std::string& PagePictures::add(const std::filesystem::path& source, double width, double height) {
    const auto [entry, isNew] = addresses_.try_emplace(source.string());
    if (isNew) entry->second = addFile(source, width, height);
    return entry->second;
}

std::string PagePictures::addFile(const std::filesystem::path& source, double width, double height) {
    checkpoint_();
    const MappedFile mapped(source);
    const std::string_view bytes = mapped.bytes();
    const std::size_t hash = std::hash<std::string_view>()(bytes);
    for (auto [same, end] = byHash_.equal_range(hash); same != end; ++same)
        if (MappedFile(files_[same->second].source).bytes() == bytes) return addressOf(files_[same->second]);

    const std::optional<PictureFormat> format =
        graphics::pictureFormat(graphics::isCompressedMetafile(bytes) ? graphics::readPictureFile(source) : bytes);
    if (!format) return {};
    PictureFile file{.name = {}, .format = *format, .source = source, .converted = {}};
    if (std::ranges::count(formatsOfBrowsers, *format) == 0) {
        const bool isMetafile = format == PictureFormat::emf || format == PictureFormat::wmf;
        std::optional<std::string> png = isMetafile ? paintMetafile(source, width, height) : pixelsAsPng(bytes);
        if (!png) return {};
        file.format = PictureFormat::png;
        file.converted = std::move(*png);
    }
    file.name = pictureName(files_.size() + 1, file.format);
    byHash_.emplace(hash, files_.size());
    return addressOf(files_.emplace_back(std::move(file)));
}

}  // namespace folioport::html::writer
