/*
 * Maps font files and shares them: while a face is in use, another request for the same file and
 * index gets the same object. openFontFile() identifies the file, looks in a table of weak
 * pointers, which keep no font alive, and maps it only if that gives nothing.
 */
#include "graphics/fonts/openFontFile.h"

#include <cerrno>
#include <map>
#include <mutex>
#include <tuple>

#include <sys/stat.h>

#include "graphics/fonts/faces/Face.h"
#include "platform/files/MappedFile.h"
#include "platform/object/Failure.h"

namespace folioport::graphics {
namespace {

// Not the path: a work folder may get another font under the same name.
using FaceIdentity = std::tuple<dev_t, ino_t, off_t, time_t, long, std::int32_t>;

FaceIdentity identityOf(const std::filesystem::path& path, std::int32_t faceIndex) {
    struct stat status;
    if (stat(path.c_str(), &status) != 0) throw fileFailure(path, errno);
    return {status.st_dev, status.st_ino, status.st_size, status.st_mtim.tv_sec, status.st_mtim.tv_nsec, faceIndex};
}

std::shared_ptr<const FontFile> mapFontFile(const std::filesystem::path& path, std::int32_t faceIndex) {
    const auto mapped = std::make_shared<const MappedFile>(path);
    auto file = std::make_shared<const FontFile>(FontFile{mapped->bytes(), mapped, faceIndex});
    if (!Face::of(*file).isUsable()) throw Failure(errorFileFormat, path.string() + ": not a font with outlines");
    return file;
}

}  // namespace

std::shared_ptr<const FontFile> openFontFile(const std::filesystem::path& path, std::int32_t faceIndex) {
    static std::mutex mutex;
    static auto& inUse = *new std::map<FaceIdentity, std::weak_ptr<const FontFile>>;  // outlives every thread

    const FaceIdentity identity = identityOf(path, faceIndex);
    // The lock is held while the file is mapped too, so that two threads that ask for one face at
    // once can't both map it.
    const std::lock_guard lock(mutex);
    if (auto file = inUse[identity].lock()) return file;
    // This also drops the empty entry that the lookup above has just made, so nothing stays behind
    // when mapping throws.
    std::erase_if(inUse, [](const auto& entry) { return entry.second.expired(); });
    auto file = mapFontFile(path, faceIndex);
    inUse[identity] = file;
    return file;
}

}  // namespace folioport::graphics
