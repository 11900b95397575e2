/*
 * Finds the parts of an office package that lies unpacked in a folder. Relationships are read from
 * the `.rels` file beside a part, and find() turns their targets into paths relative to the root,
 * provided that such a file exists. mainPart() and forEachPicture() start from the package's own
 * relationships, for which the source part is the empty name.
 */
#include "platform/files/PackageFolder.h"

#include <algorithm>
#include <set>

#include "platform/object/Failure.h"
#include "platform/text/composeLetters.h"
#include "platform/text/percentEncoding.h"
#include "platform/text/utf8.h"
#include "platform/xml/XmlDocument.h"

namespace folioport {

namespace {

using Names = std::vector<std::string>;

// Keeps the slash: `word/document.xml` gives `word/`. Without a slash, npos + 1 is 0 and the
// folder is empty.
std::string_view folderOf(std::string_view part) { return part.substr(0, part.rfind('/') + 1); }

/// The names on the way from the package's root to a target. As in any address nothing lies above the root, so no
/// target leads out of the package.
std::optional<Names> resolve(std::string_view sourcePart, std::string_view target) {
    std::string path(target);
    std::ranges::replace(path, '\\', '/');
    if (!path.starts_with('/')) path.insert(0, folderOf(sourcePart));
    Names names;
    // From `word/document.xml` the target `../media/a.png` becomes `word/../media/a.png`: `word`
    // is added, then removed, and `media` and `a.png` remain.
    for (std::size_t begin = 0; begin < path.size();) {
        const std::size_t end = std::min(path.find('/', begin), path.size());
        std::string name = path.substr(begin, end - begin);
        begin = end + 1;
        if (name.empty() || name == ".") continue;
        if (name != "..") {
            names.push_back(std::move(name));
        } else if (!names.empty()) {
            names.pop_back();
        }
    }
    // No names means the root itself, which isn't a part. A zero byte would end the path early in
    // the system's calls.
    if (names.empty() || path.find('\0') != std::string::npos) return std::nullopt;
    return names;
}

std::string join(const Names& names) {
    std::string path;
    for (const std::string& name : names) path += (path.empty() ? "" : "/") + name;
    return path;
}

/// The same for names that differ only in case, or in how their accents are spelled.
std::string keyOf(std::string_view name) { return lowerCase(composeLetters(name)); }

bool isFile(const std::filesystem::path& path) {
    std::error_code error;
    // With the error code, a path that can't be examined counts as no file instead of throwing.
    return std::filesystem::is_regular_file(path, error);
}

}  // namespace

PackageFolder::PackageFolder(std::filesystem::path root) : root_(std::move(root)) {}

std::optional<std::string> PackageFolder::mainPart() const {
    for (const Relationship& relationship : relationships("")) {
        if (relationship.type != "officeDocument") continue;
        if (auto part = find("", relationship)) return part;
    }
    return std::nullopt;
}

std::vector<Relationship> PackageFolder::relationships(std::string_view part) const {
    // The name already starts at the root, hence the empty source. Going through find() also
    // accepts a `.rels` file whose name is spelled differently.
    const auto file = find("", {.target = relationshipsPartOf(part)});
    if (!file) return {};
    std::vector<Relationship> relationships;
    try {
        const auto document = XmlDocument::load(fileOf(*file));
        for (pugi::xml_node node : document->root().children()) {
            if (localName(node.name()) != "Relationship") continue;
            const std::string_view type = node.attribute("Type").value();
            // Only the end of the type's address is kept, such as `image`, so callers compare that
            // without regard to what stands before it.
            relationships.push_back({node.attribute("Id").value(), std::string(type.substr(type.rfind('/') + 1)),
                                     node.attribute("Target").value(),
                                     node.attribute("TargetMode").value() == std::string_view("External")});
        }
    } catch (const Failure&) {
        // As if the part had none.
    }
    return relationships;
}

// Tries the target as written, then percent-decoded, and last in any spelling. The written form
// comes first because a file's name may really contain `%20`; the spelling comes last because it
// needs a walk through the whole folder.
std::optional<std::string> PackageFolder::find(std::string_view sourcePart, const Relationship& relationship) const {
    if (relationship.external) return std::nullopt;
    const auto written = resolve(sourcePart, relationship.target);
    if (written && isFile(root_ / join(*written))) return join(*written);
    const std::string decodedTarget = percentDecoded(relationship.target);
    const auto decoded = decodedTarget == relationship.target ? std::nullopt : resolve(sourcePart, decodedTarget);
    if (decoded && isFile(root_ / join(*decoded))) return join(*decoded);
    for (const auto& names : {written, decoded}) {
        if (!names) continue;
        if (auto found = findAnySpelling(join(*names))) return found;
    }
    return std::nullopt;
}

std::optional<std::string> PackageFolder::findAnySpelling(std::string_view part) const {
    // The folder is walked once, at the first need. Files added later aren't found by this way,
    // and for those removed since, isFile() is asked again below.
    std::call_once(spellings_->isFilled, [&] {
        std::error_code error;
        for (std::filesystem::recursive_directory_iterator entry(root_, error), end; !error && entry != end;
             entry.increment(error)) {
            if (!isFile(entry->path())) continue;
            const std::string name = entry->path().lexically_relative(root_).string();
            const auto [known, isNew] = spellings_->names.emplace(keyOf(name), name);
            // Among names with the same key the smallest wins, so the choice doesn't depend on the
            // order in which the system lists them: of `a.xml` and `A.xml` it is `A.xml`.
            if (!isNew) known->second = std::min(known->second, name);
        }
    });
    const auto found = spellings_->names.find(keyOf(part));
    if (found == spellings_->names.end() || !isFile(root_ / found->second)) return std::nullopt;
    return found->second;
}

// The part must be relative; joined to an absolute path, the root would be dropped.
std::filesystem::path PackageFolder::fileOf(std::string_view part) const { return root_ / part; }

std::string PackageFolder::relationshipsPartOf(std::string_view part) {
    const std::string_view folder = folderOf(part);
    // `word/document.xml` gives `word/_rels/document.xml.rels`, and the empty name gives
    // `_rels/.rels`.
    return std::string(folder) + "_rels/" + std::string(part.substr(folder.size())) + ".rels";
}

// Walks the relationships depth first, with a level for each part on the way and `next` as the
// place to resume. Pictures are reported but their own relationships aren't followed.
void PackageFolder::forEachPicture(const std::function<void(const std::string& part)>& picture) const {
    struct Level {
        std::string part;
        std::vector<Relationship> relationships;
        std::size_t next = 0;
    };
    // Not recursive: a hostile package can chain any number of parts.
    std::vector<Level> levels;
    std::set<std::string> seen;
    levels.push_back({"", relationships("")});
    while (!levels.empty()) {
        Level& level = levels.back();
        if (level.next == level.relationships.size()) {
            levels.pop_back();
            continue;
        }
        const Relationship& relationship = level.relationships[level.next++];
        const auto target = find(level.part, relationship);
        if (!target) continue;
        const bool isPicture = relationship.type == "image";
        // The prefix keeps the two roles of a part apart: one reached both as a picture and
        // otherwise is reported once and followed once. This also ends circles of parts.
        if (!seen.insert((isPicture ? "image:" : "") + *target).second) continue;
        if (isPicture) {
            picture(*target);
        } else {
            // Adding a level can move the vector, so `level` and `relationship` must not be used
            // after this.
            levels.push_back({*target, relationships(*target)});
        }
    }
}

}  // namespace folioport
