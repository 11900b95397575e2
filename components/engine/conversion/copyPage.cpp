#include "components/engine/conversion/copyPage.h"

#include <string>
#include <string_view>

#include "platform/files/BufferedFileWriter.h"
#include "platform/files/TargetFile.h"
#include "platform/files/TemporaryFolder.h"
#include "platform/files/files.h"
#include "platform/object/Failure.h"
#include "platform/text/percentEncoding.h"

namespace folioport::engine {

namespace {

struct Character {
    char byte;
    std::size_t length;  // as it is written
};

/// The last character of a text in an address, which may be written as "%26" or "&amp;".
Character lastCharacter(std::string_view text) {
    if (text.ends_with("&amp;")) return {'&', 5};
    if (text.ends_with("&#39;")) return {'\'', 5};
    const std::string decoded = text.size() < 3 ? "" : percentDecoded(text.substr(text.size() - 3));
    return decoded.size() == 1 ? Character{decoded[0], 3} : Character{text.back(), 1};
}

/// Where the name begins that a text ends with; npos when that is another one, or a longer one.
std::size_t findNameAtEnd(std::string_view text, std::string_view name) {
    for (; !name.empty(); name.remove_suffix(1)) {
        if (text.empty()) return text.npos;
        const auto [byte, length] = lastCharacter(text);
        if (byte != name.back()) return text.npos;
        text.remove_suffix(length);
    }
    // Blanks may stand before an address, but not before the rest of a longer name.
    const std::size_t last = text.find_last_not_of(" \t\r\n");
    const std::string_view openings = last + 1 == text.size() ? "\"'(=,;/\\" : "\"'(=,;";
    return last == text.npos || openings.find(text[last]) != openings.npos ? text.size() : text.npos;
}

/// The page with its links into the folder `former` leading to `folder`.
std::string withLinksTo(std::string_view folder, std::string_view former, std::string_view page) {
    std::string changed;
    std::size_t copied = 0;
    for (std::size_t end = page.find_first_of("/\\"); end != page.npos; end = page.find_first_of("/\\", end + 1)) {
        const std::size_t begin = findNameAtEnd(page.substr(copied, end - copied), former);
        if (begin == page.npos) continue;
        changed.append(page.substr(copied, begin)).append(addressOfName(folder));
        copied = end;
    }
    return changed.append(page.substr(copied));
}

/// Replaces files of the same name; others stay.
void moveInto(const std::filesystem::path& source, const std::filesystem::path& destination) {
    if (is_directory(symlink_status(source)) && is_directory(symlink_status(destination))) {
        for (const auto& entry : std::filesystem::directory_iterator(source))
            moveInto(entry, destination / entry.path().filename());
    } else {
        moveTo(source, destination);
    }
}

}  // namespace

void copyPage(const std::filesystem::path& source, const std::filesystem::path& destination,
              const std::function<void()>& checkpoint) {
    const std::filesystem::path folder = companionFolder(source), newFolder = companionFolder(absolute(destination));
    std::error_code error;
    const bool hasFolder = is_directory(folder, error);
    TargetFile target(destination);
    if (hasFolder && folder.filename() != newFolder.filename()) {
        BufferedFileWriter file(target);
        file.Write(withLinksTo(newFolder.filename().string(), folder.filename().string(), readFile(source)));
        file.close();
    } else {
        copyFile(source, target, checkpoint);
    }
    if (hasFolder && !equivalent(folder, newFolder, error)) {
        const TemporaryFolder work(newFolder.parent_path());
        const std::filesystem::path copy = work.path() / "files";
        if (CopyFolderRecursive(folder, copy) != 0)
            throw Failure(errorCopy, newFolder.string() + ": the folder can't be copied");
        moveInto(copy, newFolder);
    }
    target.commit();
}

}  // namespace folioport::engine
