#include "components/html/mime/packPage.h"

#include <queue>
#include <unordered_map>
#include <unordered_set>

#include "components/html/css/SheetLibrary.h"
#include "components/html/mime/MessageWriter.h"
#include "components/html/mime/addressesOfFiles.h"
#include "components/html/tree/PageTree.h"
#include "components/html/tree/resources/FolderResources.h"
#include "components/html/tree/resources/PageResources.h"
#include "components/html/tree/resources/absoluteAddress.h"
#include "components/html/tree/resources/addresses.h"
#include "graphics/pictures/PictureInfo.h"
#include "platform/files/BufferedFileWriter.h"
#include "platform/files/TargetFile.h"
#include "platform/files/files.h"
#include "platform/text/percentEncoding.h"
#include "platform/text/utf8.h"
#include "platform/xml/XmlDocument.h"

namespace folioport::html {

namespace {

constexpr std::string_view sheetType = "text/css";

/// Empty for a file that isn't packed: a page must not take its neighbours along by naming them.
std::string_view packedTypeOf(const std::filesystem::path& file) {
    constexpr std::size_t sizeOfSignature = 16;
    if (graphics::pictureFormat(readFileStart(file, sizeOfSignature))) {
        if (const auto picture = graphics::pictureInfo(readFile(file))) return graphics::mediaTypeOf(picture->format);
    }
    const std::string extension = lowerCase(file.extension().string());
    if (extension == ".css") return sheetType;
    if (extension == ".svg") return "image/svg+xml";
    return extension == ".webp" ? "image/webp" : "";
}

/// A file, and where a browser looks for it in the message.
struct PackedFile {
    std::string name;
    std::string location;
};

/// The files that are still to be packed, each once for each address that leads to it.
class PackingList {
public:
    explicit PackingList(const Resources& resources) : resources_(resources) {}

    void add(const std::vector<std::string>& addresses, const PackedFile& origin) {
        constexpr int mostCopies = 8;
        for (const std::string& address : addresses) {
            if (schemeOf(address) == "data") continue;
            const std::optional<std::string> name = resources_.find(address, origin.name);
            if (!name) continue;
            const std::string location = absoluteAddress(address, origin.location);
            if (locations_.insert(percentDecoded(location)).second && ++copies_[*name] <= mostCopies)
                waiting_.push({*name, location});
        }
    }

    std::optional<PackedFile> take() {
        if (waiting_.empty()) return std::nullopt;
        const PackedFile file = waiting_.front();
        waiting_.pop();
        return file;
    }

private:
    const Resources& resources_;
    std::queue<PackedFile> waiting_;
    std::unordered_set<std::string> locations_;
    std::unordered_map<std::string, int> copies_;
};

void packFiles(PackingList& list, MessageWriter& message, const std::function<void()>& checkpoint) {
    while (const std::optional<PackedFile> file = list.take()) {
        checkpoint();
        const std::string_view type = packedTypeOf(file->name);
        if (type.empty()) continue;
        const Resource content{readFile(file->name)};
        message.addPart(file->location, type, content.bytes);
        if (type == sheetType) list.add(addressesOfFiles(decodeSheet(content)), *file);
    }
}

}  // namespace

void packPage(const std::filesystem::path& page, const std::filesystem::path& target,
              const std::function<void()>& checkpoint) {
    const std::string bytes = readFile(page);
    const PageTree tree(bytes, {.checkpoint = checkpoint});
    const FolderResources folder(page);
    const PageResources resources(tree.root(), folder.pageName(), folder);
    const std::string address = "./" + percentEncoded(page.filename().string(), "%?#\\");
    const std::string location = absoluteAddress(address, MessageWriter::baseAddress);
    PackingList list(resources);
    list.add(addressesOfFiles(tree.root()), {resources.pageName(), absoluteAddress(resources.base(), location)});

    checkpoint();
    TargetFile successor(target);
    BufferedFileWriter file(successor);
    MessageWriter message(file, trim(textOf(tree.root().child("head").child("title"))));
    const bool isPlainlyUtf8 = asciiLength(bytes) < bytes.size() && isUtf8(bytes);
    message.addPart(location, isPlainlyUtf8 ? "text/html; charset=utf-8" : "text/html", bytes);
    packFiles(list, message, checkpoint);
    message.finish();
    file.close();
    successor.commit();
}

}  // namespace folioport::html
