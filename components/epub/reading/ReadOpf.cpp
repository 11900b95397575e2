#include "components/epub/reading/ReadOpf.h"

#include <algorithm>
#include <unordered_map>
#include <unordered_set>

#include "components/common/singleSpaced.h"
#include "components/epub/reading/elementsNamed.h"
#include "platform/object/Failure.h"

namespace folioport::epub {

namespace {

/// Keeps a small book from becoming an endless one by naming its items again and again.
class RepetitionBound {
public:
    void count(const BookItem& item) {
        const bool isMissing = item.file.empty();
        if (seen_.insert(isMissing ? item.href : item.file.string()).second) return;
        repeatedBytes_ += bytesOfNewPage + item.href.size() + (isMissing ? 0 : file_size(item.file));
        if (repeatedBytes_ > mostRepeatedBytes) throw Failure(errorUnexpected, "the book repeats its items too often");
    }

private:
    static constexpr std::uintmax_t mostRepeatedBytes = 3 << 20;
    static constexpr std::uintmax_t bytesOfNewPage = 4096;

    std::unordered_set<std::string> seen_;
    std::uintmax_t repeatedBytes_ = 0;
};

pugi::xml_node sectionOf(pugi::xml_node package, std::string_view name) {
    return package.find_child([&](pugi::xml_node child) { return localName(child.name()) == name; });
}

struct ManifestItem {
    std::string_view href, mediaType, fallback;
};

/// The items by their id, which several may share.
using Manifest = std::unordered_map<std::string_view, std::vector<ManifestItem>>;

Manifest readManifest(pugi::xml_node package) {
    Manifest manifest;
    for (const pugi::xml_node node : elementsNamed(sectionOf(package, "manifest"), "item")) {
        const std::string_view id = trim(node.attribute("id").value());
        const ManifestItem item{node.attribute("href").value(), node.attribute("media-type").value(),
                                node.attribute("fallback").value()};
        if (!id.empty() && !item.href.empty() && !item.mediaType.empty()) manifest[id].push_back(item);
    }
    return manifest;
}

/// The item itself, or for a foreign one the first page or picture that the book offers in its place.
const ManifestItem& readableItem(const Manifest& manifest, const ManifestItem& item) {
    constexpr std::string_view readable[] = {"application/xhtml+xml",
                                             "text/html",
                                             "text/x-oeb1-document",
                                             "application/x-dtbook+xml",
                                             "image/jpeg",
                                             "image/png",
                                             "image/gif"};
    constexpr int mostSteps = 10;
    const ManifestItem* offered = &item;
    for (int step = 0; step < mostSteps; ++step) {
        if (std::ranges::find(readable, offered->mediaType) != std::end(readable)) return *offered;
        const auto next = manifest.find(trim(offered->fallback));
        if (next == manifest.end()) break;
        offered = &next->second.front();
    }
    return item;
}

BookItem findItem(const PackageFolder& folder, std::string_view packagePart, std::string_view href) {
    const auto part = folder.find(packagePart, {.target = std::string(trim(href.substr(0, href.find('#'))))});
    return {std::string(href), part ? folder.fileOf(*part) : std::filesystem::path()};
}

std::vector<BookItem> readSpine(const PackageFolder& folder, std::string_view part, pugi::xml_node package) {
    const Manifest manifest = readManifest(package);
    std::vector<BookItem> items;
    RepetitionBound bound;
    for (const pugi::xml_node reference : elementsNamed(sectionOf(package, "spine"), "itemref")) {
        const auto named = manifest.find(trim(reference.attribute("idref").value()));
        if (named == manifest.end()) continue;
        for (const ManifestItem& item : named->second) {
            bound.count(items.emplace_back(findItem(folder, part, readableItem(manifest, item).href)));
        }
    }
    return items;
}

/// Those that aren't empty.
std::vector<std::string> metadataTexts(pugi::xml_node package, std::string_view name) {
    std::vector<std::string> texts;
    for (const pugi::xml_node element : elementsNamed(sectionOf(package, "metadata"), name)) {
        if (auto text = common::singleSpaced(textOf(element)); !text.empty()) texts.push_back(std::move(text));
    }
    return texts;
}

BookDetails readDetails(pugi::xml_node package) {
    BookDetails details;
    if (const auto titles = metadataTexts(package, "title"); !titles.empty()) details.title = titles.front();
    if (const auto tags = metadataTexts(package, "language"); !tags.empty()) details.language = tags.front();
    for (const std::string& creator : metadataTexts(package, "creator")) {
        details.author += (details.author.empty() ? "" : "; ") + creator;
    }
    return details;
}

}  // namespace

Book ReadOpf(const PackageFolder& folder, std::string_view part, pugi::xml_node package) {
    return {folder.root(), readSpine(folder, part, package), readDetails(package)};
}

}  // namespace folioport::epub
