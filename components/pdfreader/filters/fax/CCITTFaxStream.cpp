#include "components/pdfreader/filters/fax/CCITTFaxStream.h"

#include "components/pdfreader/filters/fax/faxCodes.h"
#include "components/pdfreader/streams/MemoryStream.h"

namespace folioport::pdfreader {

namespace {

constexpr std::int32_t mostFaxColumns = 1 << 20;

}  // namespace

CCITTFaxStream::CCITTFaxStream(std::unique_ptr<Stream> source, const FaxParameters& parameters)
    : FilterStream(std::move(source)), parameters_(parameters), bits_(this->source()), decoder_(0) {
    parameters_.columns = std::max(parameters_.columns, 1);
    reset();
}

void CCITTFaxStream::reset() {
    bits_ = FaxBitReader(source());
    decoder_ = FaxRowDecoder(parameters_.columns);
    rowsDone_ = 0;
    isTwoDimensional_ = parameters_.k < 0;
    if (parameters_.columns > mostFaxColumns) markFailed();
}

Bytes CCITTFaxStream::nextBlock() {
    if (rowsDone_ == 0) hasNextRow_ = parameters_.columns <= mostFaxColumns && findFirstRow();
    Bytes row;
    if (hasNextRow_) {
        isTwoDimensional_ ? decoder_.readTwoDimensional(bits_) : decoder_.readOneDimensional(bits_);
        row = packRow();
        ++rowsDone_;
        hasNextRow_ = findNextRow();
        if (!hasNextRow_ && !decoder_.isSound()) markFailed();
    }
    bits_.giveBack();
    if (!hasNextRow_) source().peekByte();  // lets a filter below reach its end mark too
    return row;
}

bool CCITTFaxStream::findFirstRow() {
    const bool hasEndOfLine = takeEndOfLine();
    if (parameters_.k > 0 && !hasTags_.has_value()) hasTags_ = hasEndOfLine || soundRowsIf(true) >= soundRowsIf(false);
    readTag(hasEndOfLine);
    return !(hasEndOfLine && takeEndOfBlock()) && !bits_.atEnd();
}

bool CCITTFaxStream::findNextRow() {
    if (!parameters_.endOfBlock && rowsDone_ == parameters_.rows) return false;
    // Fill bits may stand before the code for the end of a line, so that aligning would cut into it.
    bool hasEndOfLine = parameters_.endOfLine && (decoder_.isSound() ? takeEndOfLine() : searchEndOfLine());
    if (!hasEndOfLine) {
        if (parameters_.encodedByteAlign) bits_.alignToByte();
        hasEndOfLine = takeEndOfLine();
    }
    readTag(hasEndOfLine);
    return !(hasEndOfLine && takeEndOfBlock()) && !bits_.atEnd();
}

bool CCITTFaxStream::takeEndOfLine() {
    if (!bits_.seesZeros(zerosOfEndOfLine)) return false;
    bits_.skipZeros();
    return bits_.read(1) != 0;
}

bool CCITTFaxStream::searchEndOfLine() {
    while (!bits_.seesZeros(zerosOfEndOfLine) && !stopRequested()) bits_.skip(1);
    return takeEndOfLine();
}

/// The data of Group 4 end with two codes for the end of a line, those of Group 3 with six. One has been read.
bool CCITTFaxStream::takeEndOfBlock() {
    if (!parameters_.endOfBlock) return false;
    const int expected = parameters_.k < 0 ? 1 : 5;
    int taken = 0;
    for (; taken < expected && takeEndOfLine(); ++taken) readTag(true);
    return taken > 0;
}

void CCITTFaxStream::readTag(bool followsEndOfLine) {
    if (parameters_.k <= 0) return;
    isTwoDimensional_ = *hasTags_ || followsEndOfLine ? bits_.read(1) == 0 : rowsDone_ % parameters_.k != 0;
}

/// Tries the first rows on the bytes that are at hand, without using any.
int CCITTFaxStream::soundRowsIf(bool hasTags) {
    constexpr int triedRows = 32;
    bits_.giveBack();
    CCITTFaxStream trial(std::make_unique<MemoryStream>(textOf(source().window())), parameters_);
    trial.hasTags_ = hasTags;
    for (int row = 0; row < triedRows && !trial.nextBlock().empty(); ++row)
        if (!trial.decoder_.isSound()) return row;
    return triedRows;
}

/// The bits behind the last pixel count as black.
Bytes CCITTFaxStream::packRow() {
    row_.assign((parameters_.columns + 7) / 8, 0);
    decoder_.paint(row_);
    row_.back() |= 0x7F >> (parameters_.columns - 1) % 8;
    if (!parameters_.blackIs1)
        for (std::uint8_t& byte : row_) byte = ~byte;
    return row_;
}

}  // namespace folioport::pdfreader
