/*
 * Collects the piece files of a package by the folder that holds them, then puts one joined file
 * in the place of each folder whose pieces are complete. Names are compared in lower case, and
 * files that don't match the pattern are passed over.
 */
#include "components/xps/package/joinPieces.h"

#include <map>
#include <ranges>
#include <vector>

#include "platform/files/BufferedFileWriter.h"
#include "platform/files/files.h"
#include "platform/text/numbers.h"
#include "platform/text/utf8.h"

namespace folioport::xps {
namespace {

/// The files in one folder that are named like pieces.
struct Pieces {
    std::map<std::size_t, std::filesystem::path> byNumber;
    std::optional<std::size_t> last;

    // Numbers are distinct, so if the highest is one less than their count, none from 0 up is
    // missing. Pieces 0, 1 and 3 fail, as 3 isn't 3 - 1. Without a last piece the comparison with
    // an empty optional is false.
    bool areComplete() const { return last == byNumber.size() - 1 && last == byNumber.rbegin()->first; }
};

std::map<std::filesystem::path, Pieces> findPieces(const std::filesystem::path& package) {
    std::map<std::filesystem::path, Pieces> parts;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(package)) {
        const std::string name = lowerCase(entry.path().filename().string());
        const std::size_t bracket = name.find(']');
        if (!name.starts_with('[') || bracket == name.npos || !entry.is_regular_file()) continue;
        const auto number = parseNumber<std::size_t>(name.substr(1, bracket - 1));
        const bool isLast = name.substr(bracket) == "].last.piece";
        if (!number || !(isLast || name.substr(bracket) == "].piece")) continue;

        Pieces& pieces = parts[entry.path().parent_path()];
        pieces.byNumber[*number] = entry.path();
        if (isLast) pieces.last = number;
    }
    // Pieces right in the package's own folder would have the whole package replaced with one
    // file.
    parts.erase(package);
    return parts;
}

void replaceWithJoined(const std::filesystem::path& part, const Pieces& pieces) {
    // The joined file lies beside the folder, not in it, and is complete before the folder goes,
    // since the pieces are read from there. The map yields them by number, so 10 follows 9.
    BufferedFileWriter joined(MakeTempFileName(part.parent_path()));
    for (const auto& [number, piece] : pieces.byNumber) joined.Write(readFile(piece));
    joined.close();
    RemoveFileOrFolder(part);
    moveTo(joined.path(), part);
}

}  // namespace

void joinPieces(const std::filesystem::path& package) {
    // A folder's path sorts before the paths inside it, so the reversed map meets the inner ones
    // first.
    const auto parts = findPieces(package);
    // Inner folders first, since joining removes all that a folder holds.
    for (const auto& [part, pieces] : parts | std::views::reverse) {
        if (pieces.areComplete()) replaceWithJoined(part, pieces);
    }
}

}  // namespace folioport::xps
