#include "components/pdfreader/filters/fax/FaxRowDecoder.h"

#include "components/pdfreader/filters/fax/faxCodes.h"

namespace folioport::pdfreader {

namespace {

/// Answers false at the end of a line or of the data, which stays unread.
bool dropBadBit(FaxBitReader& bits) {
    if (bits.seesZeros(zerosOfEndOfLine)) return false;
    bits.skip(1);
    return true;
}

void setPixelRun(std::uint8_t* row, std::uint32_t from, std::uint32_t to) {
    std::uint8_t* const first = row + from / 8;
    std::uint8_t* const last = row + (to - 1) / 8;
    const std::uint8_t head = 0xFF >> from % 8;
    const std::uint8_t tail = 0xFF80 >> (to - 1) % 8;
    if (first == last) {
        *first |= head & tail;
        return;
    }
    *first |= head;
    std::fill(first + 1, last, 0xFF);
    *last |= tail;
}

}  // namespace

inline void FaxRowDecoder::changeAt(std::int32_t position) {
    if (position > columns_) isSound_ = false;
    position_ = std::min(position, columns_);
    if (!changes_.empty() && changes_.back() == position_)
        changes_.pop_back();  // a run of no pixels
    else
        changes_.push_back(position_);
}

/// False for a row with ever more codes that lead nowhere.
inline bool FaxRowDecoder::countCode() {
    if (--codesLeft_ < 0) isSound_ = false;
    return codesLeft_ >= 0;
}

/// A code that is none counts as one pixel. False when the line ends first.
inline bool FaxRowDecoder::readRun(FaxBitReader& bits, bool black) {
    std::int32_t end = std::max(position_, 0);
    FaxCode code;
    do {
        if (!countCode()) return false;
        code = black ? bits.peekCode(faxBlackCodes) : bits.peekCode(faxWhiteCodes);
        if (code.value == FaxCode::invalid) {
            isSound_ = false;
            if (!dropBadBit(bits)) return false;
            code = {0, 1};
        }
        bits.skip(code.length);
        end = std::min(end + code.value, columns_ + 1);
    } while (code.value >= shortestMakeUpRun);
    changeAt(end);
    return true;
}

void FaxRowDecoder::readOneDimensional(FaxBitReader& bits) {
    beginRow();
    while (position_ < columns_ && readRun(bits, isBlack())) continue;
}

void FaxRowDecoder::readTwoDimensional(FaxBitReader& bits) {
    beginRow();
    std::size_t above = 0;  // the next change in the row above that leads away from the present colour
    while (position_ < columns_ && countCode()) {
        while (reference_[above] <= position_) above += 2;
        const FaxCode mode = bits.peekCode(faxModeCodes);
        if (mode.value == FaxCode::invalid) {
            isSound_ = false;
            dropBadBit(bits);
            return;
        }
        bits.skip(mode.length);
        if (mode.value == faxPass) {
            position_ = reference_[above + 1];
        } else if (mode.value == faxHorizontal) {
            if (!readRun(bits, isBlack()) || !readRun(bits, isBlack())) break;
        } else if (const std::int32_t change = reference_[above] + mode.value - faxVertical; change > position_) {
            changeAt(change);
            above = above > 0 ? above - 1 : 1;
        }
    }
}

void FaxRowDecoder::paint(std::span<std::uint8_t> row) const {
    for (std::size_t i = 0; i < changes_.size() && changes_[i] < columns_; i += 2)
        setPixelRun(row.data(), changes_[i], i + 1 < changes_.size() ? changes_[i + 1] : columns_);
}

void FaxRowDecoder::beginRow() {
    constexpr int codesPerPixel = 3;
    constexpr int spareCodes = 16;
    constexpr int endMarks = 3;  // one for each colour, and one behind them for the pass mode
    std::swap(changes_, reference_);
    reference_.insert(reference_.end(), endMarks, columns_);
    changes_.clear();
    position_ = -1;
    codesLeft_ = codesPerPixel * columns_ + spareCodes;
    isSound_ = true;
}

}  // namespace folioport::pdfreader
