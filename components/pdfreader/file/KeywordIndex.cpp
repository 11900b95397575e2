/*
 * Reads a file once in blocks and notes where the keywords stand, so that next can answer by
 * binary search. Each block is searched together with the tail of the one before, which finds
 * words that cross the border. Places are added in rising order for each keyword, and the binary
 * search relies on that.
 */
#include "components/pdfreader/file/KeywordIndex.h"

#include <cstring>

namespace folioport::pdfreader {
namespace {

constexpr std::size_t keywordSearchBlock = 64 << 10;
// Must also hold the "end" before an "obj" that crosses the border, or an endobj would be taken
// for an obj.
constexpr std::size_t keywordSearchOverlap = 16;  // more than the longest keyword

/// Calls `found` with the place of each `word` that ends behind the first `known` bytes.
void forEachPlace(std::string_view text, std::size_t known, std::string_view word, auto&& found) {
    // Starts where a match must end in new bytes, so none is counted twice. For "obj" with 16
    // known bytes that is place 14, whose last letter is the first new byte.
    for (std::size_t place = known - std::min(known, word.size() - 1);; place += word.size()) {
        const void* hit = memmem(text.data() + place, text.size() - place, word.data(), word.size());
        if (!hit) return;
        place = static_cast<const char*>(hit) - text.data();
        found(place);
    }
}

}  // namespace

KeywordIndex::KeywordIndex(const BaseStream& file) : end_(file.endOffset()) {
    const auto bytes = file.subStream(file.startOffset());
    std::string text;
    while (bytes->peekByte() != Stream::end) {
        text.erase(0, text.size() - std::min(text.size(), keywordSearchOverlap));
        const std::size_t known = text.size();
        text += bytes->readAll(keywordSearchBlock);
        // The stream stands at the end of `text`, so this difference is the file position of its
        // first byte: after two full blocks 131072 - 65552 = 65520.
        search(text, known, bytes->tell() - std::ssize(text));
    }
}

std::int64_t KeywordIndex::next(FileKeyword keyword, std::int64_t position) const {
    // The keyword's number is the index, so the array needs a place for each value of FileKeyword.
    const auto& positions = positions_[static_cast<int>(keyword)];
    const auto found = std::ranges::lower_bound(positions, position);
    return found == positions.end() ? end_ : *found;
}

void KeywordIndex::search(std::string_view text, std::size_t known, std::int64_t textPosition) {
    const auto add = [&](FileKeyword keyword, std::size_t place) {
        positions_[static_cast<int>(keyword)].push_back(textPosition + static_cast<std::int64_t>(place));
    };
    // One search serves both words, since "endobj" contains "obj". An endobj is noted at its "e"
    // and not as an obj too, so a search for obj from there finds the next object.
    forEachPlace(text, known, "obj", [&](std::size_t place) {
        constexpr std::string_view prefix = "end";
        const bool ends = text.substr(0, place).ends_with(prefix);
        add(ends ? FileKeyword::endobj : FileKeyword::obj, ends ? place - prefix.size() : place);
    });
    forEachPlace(text, known, "endstream", [&](std::size_t place) { add(FileKeyword::endstream, place); });
    forEachPlace(text, known, "trailer", [&](std::size_t place) { add(FileKeyword::trailer, place); });
}

}  // namespace folioport::pdfreader
