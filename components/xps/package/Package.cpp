/*
 * Finds the parts of an unpacked package and makes dictionaries, fonts and pictures of them, each
 * kind kept in a cache of its own. An address first goes through find(), and the part's name that
 * it gives is what the other methods take and what the caches use as key. A Failure while such
 * content is read becomes null, which the cache remembers, so a damaged part is tried only once.
 * markup() and start() go past the caches, and their failures reach the caller.
 */
#include "components/xps/package/Package.h"

#include "components/xps/markup/readMarkup.h"
#include "components/xps/package/joinPieces.h"
#include "graphics/drawing/makePicture.h"
#include "graphics/fonts/faces/Face.h"
#include "graphics/fonts/readEmbeddedFont.h"
#include "graphics/pictures/decodePicture.h"
#include "platform/files/files.h"
#include "platform/object/Failure.h"
#include "platform/text/percentEncoding.h"
#include "platform/text/utf8.h"

namespace folioport::xps {
namespace {

// 64 MiB. A single picture beyond that is still kept until another one is made.
constexpr std::size_t keptBytesOfPictures = 64 << 20;
constexpr std::size_t largestPart = 512 << 20;

std::size_t bytesOf(const Picture& picture) {
    return picture.bytes.size() + (picture.mask ? bytesOf(*picture.mask) : 0);
}

// Called only where a picture has just been made, so one that is found in the cache costs the page
// nothing. A picture of 1 MiB counts as 16,384 details.
std::shared_ptr<const Picture> counted(std::shared_ptr<const Picture> picture, Workload& load) {
    constexpr std::size_t bytesPerDetail = 64;
    if (picture) load.countDetails(bytesOf(*picture) / bytesPerDetail);
    return picture;
}

// Catches nothing but Failure; others, such as std::bad_alloc, pass through and leave no mark in
// the cache.
template <class Read>
auto nullIfDamaged(Read&& read) -> decltype(read()) try {
    return read();
} catch (const Failure&) {
    return nullptr;
}

std::shared_ptr<const FontFile> readFont(const std::filesystem::path& file) {
    const bool isObfuscated = equalIgnoringCase(file.extension().string(), ".odttf");
    // The reader needs the file name of an ".odttf" font, so the stem goes along with its percent
    // escapes undone.
    return graphics::readEmbeddedFont(file, isObfuscated ? percentDecoded(file.stem().string()) : "");
}

std::shared_ptr<const FontFile> otherFaceOf(const std::shared_ptr<const FontFile>& font, std::int32_t faceIndex) {
    const auto other = std::make_shared<const FontFile>(FontFile{font->bytes, font, faceIndex});
    // Null when the file has no usable face at this index.
    return graphics::Face::of(*other).isUsable() ? other : nullptr;
}

std::shared_ptr<const Picture> alphasOf(std::string_view pictureFile) {
    constexpr graphics::WantedSize largestMask{4096, 4096};
    constexpr std::size_t pixelSize = 4, alphaByte = 3;
    const graphics::Frame frame = graphics::decodePicture(pictureFile, largestMask);
    Picture alphas{Picture::gray, frame.width, frame.height};
    alphas.bytes.reserve(frame.pixels.size() / pixelSize);
    // Takes the fourth byte of each pixel: bytes 3 and 7 for two pixels.
    for (std::size_t byte = alphaByte; byte < frame.pixels.size(); byte += pixelSize)
        alphas.bytes.push_back(static_cast<char>(frame.pixels[byte]));
    return std::make_shared<const Picture>(std::move(alphas));
}

}  // namespace

Package::Package(TemporaryFolder folder)
    : folder_(std::move(folder)), parts_(folder_.path()), pictures_(keptBytesOfPictures, bytesOf) {
    joinPieces(folder_.path());
}

std::optional<std::string> Package::sequence() const {
    for (const Relationship& relationship : parts_.relationships("")) {
        // The first relationship of this type decides, even if its part can't be found.
        if (relationship.type == "fixedrepresentation") return parts_.find("", relationship);
    }
    return std::nullopt;
}

std::optional<std::string> Package::find(std::string_view source, std::string_view address) const {
    return parts_.find(source, {.target = std::string(trim(address))});
}

std::string Package::start(const std::string& part, std::size_t size) const {
    return readFileStart(parts_.fileOf(part), size);
}

std::shared_ptr<XmlDocument> Package::markup(const std::string& part) const try {
    return readMarkup(readFile(wholeFileOf(part)));
} catch (const Failure& failure) {
    throw Failure(failure.code(), part + ": " + failure.text());
}

std::shared_ptr<const Dictionary> Package::dictionary(const std::string& part) {
    return dictionaries_.get(part, [&] {
        return nullIfDamaged([&] {
            const auto document = markup(part);
            // The dictionary's keys point into the document, so it has to hold the document as
            // well.
            return std::make_shared<const Dictionary>(part, document->root(), document);
        });
    });
}

std::shared_ptr<const FontFile> Package::font(const std::string& part, std::int32_t faceIndex) {
    // The first face is fetched before the second get(), not inside its `make`: the cache holds a
    // mutex that isn't recursive while `make` runs, so a nested call would lock it twice.
    const auto first = fonts_.get(part, [&] { return nullIfDamaged([&] { return readFont(wholeFileOf(part)); }); });
    if (!first || faceIndex == 0) return first;
    // The NUL sets the keys of further faces apart from plain names of parts.
    return fonts_.get(part + '\0' + std::to_string(faceIndex), [&] { return otherFaceOf(first, faceIndex); });
}

std::shared_ptr<const Picture> Package::picture(const std::string& part, Workload& load) {
    const auto read = [&] { return graphics::pictureOfFile(readFile(wholeFileOf(part))); };
    // The counting stays outside nullIfDamaged(), so that a page over its limit fails as a whole.
    // Inside, the picture would be remembered as damaged for all other pages.
    return pictures_.get(part, [&] { return counted(nullIfDamaged(read), load); });
}

std::shared_ptr<const Picture> Package::maskedPicture(const std::string& part, const std::string& maskPart,
                                                      Workload& load) {
    // Both come from the cache before it is locked again for the combined picture, for the same
    // reason as in font().
    const auto colors = picture(part, load), mask = picture(maskPart, load);
    if (!colors || !mask) return nullptr;
    const auto combine = [&] {
        // Cached pictures are shared and const, so the mask goes onto a copy.
        auto masked = std::make_shared<Picture>(*colors);
        masked->mask = alphasOf(mask->bytes);
        return masked;
    };
    return pictures_.get(part + '\0' + maskPart, [&] { return counted(nullIfDamaged(combine), load); });
}

std::filesystem::path Package::wholeFileOf(const std::string& part) const {
    const std::filesystem::path file = parts_.fileOf(part);
    // Checked by the file's size, before any of it is read into memory.
    if (file_size(file) > largestPart) throw Failure(errorFileFormat, "it is too large");
    return file;
}

}  // namespace folioport::xps
