/*
 * Packs bytes into run-length records, looking up to 128 bytes ahead in ahead_, which each piece
 * refills and then shortens by what it wrote.
 */
#include "components/pdfreader/filters/postscript/RunLengthEncoder.h"

namespace folioport::pdfreader {

bool RunLengthEncoder::appendPiece(std::string& block) {
    constexpr std::size_t longestRecord = 128;
    ahead_ += source().readAll(longestRecord - ahead_.size());
    if (ahead_.empty()) return false;
    // The bytes before the first equal pair are copied as they are; 0 means that a run starts
    // here. "abccc" gives 1, "ab" and then 254, "c".
    std::size_t count = std::ranges::adjacent_find(ahead_) - ahead_.begin();
    if (count > 0) {
        block += static_cast<char>(count - 1);
        block.append(ahead_, 0, count);
    } else {
        count = std::min(ahead_.find_first_not_of(ahead_[0]), ahead_.size());
        block += {static_cast<char>(257 - count), ahead_[0]};
    }
    ahead_.erase(0, count);
    return true;
}

}  // namespace folioport::pdfreader
