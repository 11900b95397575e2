#include "components/epub/reading/ReadContainer.h"

#include <algorithm>
#include <set>

#include "components/epub/ocf.h"
#include "components/epub/reading/ReadOpf.h"
#include "components/epub/reading/elementsNamed.h"
#include "platform/files/PackageFolder.h"
#include "platform/object/Failure.h"

namespace folioport::epub {

namespace {

std::optional<std::string> findFromRoot(const PackageFolder& folder, std::string_view name) {
    return folder.find("", {.target = std::string(name)});
}

/// A failure names the part by its place in the book.
std::shared_ptr<XmlDocument> loadPart(const PackageFolder& folder, const std::string& part) try {
    return XmlDocument::load(folder.fileOf(part));
} catch (const Failure& failure) {
    std::string reason = failure.text();
    if (const std::string root = folder.fileOf("").string(); reason.starts_with(root)) reason.erase(0, root.size());
    throw Failure(errorUnexpected, reason);
}

std::string findPackage(const PackageFolder& folder) {
    const auto part = findFromRoot(folder, ocf::containerFile);
    if (!part) throw Failure(errorUnexpected, "the book has no container file");
    const auto container = loadPart(folder, *part);
    for (const pugi::xml_node rootFile : elementsNamed(container->root(), "rootfile")) {
        const std::string name = rootFile.attribute("full-path").value();
        if (name.empty() || rootFile.attribute("media-type").value() != ocf::packageMediaType) continue;
        if (const auto package = findFromRoot(folder, name)) return *package;
        throw Failure(errorUnexpected, "the book lacks its package " + name);
    }
    throw Failure(errorUnexpected, "the book's container names no package");
}

std::set<std::filesystem::path> encryptedFiles(const PackageFolder& folder) try {
    std::set<std::filesystem::path> files;
    if (const auto part = findFromRoot(folder, ocf::encryptionFile)) {
        const auto encryption = loadPart(folder, *part);
        for (const pugi::xml_node reference : elementsNamed(encryption->root(), "CipherReference")) {
            if (const auto file = findFromRoot(folder, reference.attribute("URI").value())) {
                files.insert(folder.fileOf(*file));
            }
        }
    }
    return files;
} catch (const Failure&) {
    return {};  // it is no XML, and so lists nothing
}

void requireReadableItems(const PackageFolder& folder, const std::vector<BookItem>& items) {
    if (std::ranges::all_of(items, [](const BookItem& item) { return item.file.empty(); })) {
        throw Failure(errorUnexpected, "the book holds no item to read");
    }
    const auto encrypted = encryptedFiles(folder);
    for (const BookItem& item : items) {
        if (encrypted.contains(item.file)) throw Failure(errorUnexpected, "the chapter " + item.href + " is encrypted");
    }
}

}  // namespace

Book ReadContainer(const std::filesystem::path& bookFolder) {
    const PackageFolder folder(bookFolder);
    const std::string package = findPackage(folder);
    Book book = ReadOpf(folder, package, loadPart(folder, package)->root());
    requireReadableItems(folder, book.spineItems);
    return book;
}

}  // namespace folioport::epub
