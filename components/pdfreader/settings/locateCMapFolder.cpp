/*
 * Searches for a folder with CMap files, first beside the binary that holds this code, then in the
 * Ghostscript folders in their listed order. A folder counts only if it has at least one entry, so
 * an empty one doesn't stop the search.
 */
#include "components/pdfreader/settings/locateCMapFolder.h"

#include <cstring>

#include <dlfcn.h>

namespace folioport::pdfreader {
namespace {

// Each version has a folder of its own below these, or its files lie directly in them.
constexpr const char* ghostscriptFolders[] = {"/usr/share/ghostscript", "/usr/local/share/ghostscript"};

std::filesystem::path folderOfThisLibrary() {
    Dl_info library{};
    // Any address inside this binary would do; dladdr tells which loaded file contains it.
    if (dladdr(ghostscriptFolders, &library) == 0) return {};
    std::error_code error;
    return std::filesystem::canonical(library.dli_fname, error).parent_path();
}

bool hasFiles(const std::filesystem::path& folder) {
    std::error_code error;
    // On an error the iterator equals the end, so a missing or unreadable folder counts as empty.
    return std::filesystem::directory_iterator(folder, error) != std::filesystem::directory_iterator();
}

std::filesystem::path cmapFolderBelow(const std::filesystem::path& ghostscript) {
    const std::filesystem::path cmaps = "Resource/CMap";
    if (hasFiles(ghostscript / cmaps)) return ghostscript / cmaps;
    std::filesystem::path newest;
    std::error_code error;
    for (const auto& version : std::filesystem::directory_iterator(ghostscript, error)) {
        const std::filesystem::path folder = version.path() / cmaps;
        // strverscmp compares runs of digits as numbers, so "10.02.0" beats "9.56.1", which plain
        // text order would prefer. The empty start value loses to any path.
        if (hasFiles(folder) && strverscmp(folder.c_str(), newest.c_str()) > 0) newest = folder;
    }
    return newest;
}

}  // namespace

std::filesystem::path locateCMapFolder() {
    const std::filesystem::path library = folderOfThisLibrary();
    // Without the test for empty, the path would be a relative "CMaps" in the working directory.
    if (!library.empty() && hasFiles(library / "CMaps")) return library / "CMaps";
    for (const char* ghostscript : ghostscriptFolders) {
        if (auto folder = cmapFolderBelow(ghostscript); !folder.empty()) return folder;
    }
    return {};
}

}  // namespace folioport::pdfreader
