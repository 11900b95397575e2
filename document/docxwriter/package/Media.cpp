/*
 * Stores pictures in the media folder and lets equal ones share a file. The path decides first, if
 * the file stays, then the size, then the hash and at last the bytes.
 */
#include "document/docxwriter/package/Media.h"

#include <utility>

#include "document/docxwriter/package/partFiles.h"
#include "platform/files/files.h"

namespace folioport::document {

std::string Media::add(const DataFile& picture, std::string_view extension) {
    if (picture.isTemporary()) return nameByContent(picture, extension);
    std::string& name = byPath_[picture.path()];
    if (name.empty()) name = nameByContent(picture, extension);
    return name;
}

std::string Media::nameByContent(const DataFile& picture, std::string_view extension) {
    std::error_code ignored;  // storing the file tells what is wrong with it
    const auto [entry, isFirst] = bySize_.try_emplace(std::filesystem::file_size(picture.path(), ignored));
    SameSize& files = entry->second;
    // The first file of a size can't equal an earlier one, so it is stored without being read.
    if (isFirst) return files.unread = store(picture, extension);

    const std::hash<std::string> hash;
    // Hashes that first file once, when a second of its size comes.
    if (const std::string first = std::exchange(files.unread, {}); !first.empty())
        files.byHash[hash(readFile(wordFolder_ / first))] = first;
    const std::string bytes = readFile(picture.path());
    std::string& name = files.byHash[hash(bytes)];
    // Equal hashes prove nothing, so the bytes are compared. A different file is stored and takes
    // over the entry.
    if (name.empty() || readFile(wordFolder_ / name) != bytes) name = store(picture, extension);
    return name;
}

std::string Media::store(const DataFile& picture, std::string_view extension) {
    std::string name = "media/Image" + std::to_string(ids_.next(IdGenerator::Picture)) + '.' + std::string(extension);
    makeFolder(wordFolder_ / "media");
    storeFile(picture, wordFolder_ / name);
    return name;
}

}  // namespace folioport::document
