/*
 * Reads numbers as Huffman codes, with one table for each field, and turns to whole bytes where a
 * bitmap lies between them. The constructor gives every field a table, which chooseTable can
 * replace. bits_ and data_ share one stream and take turns: readSize hands it over to a bitmap,
 * which must be read from data_ in full before the next code is read from bits_.
 */
#include "components/pdfreader/filters/jbig2/symbols/JBIG2HuffmanReader.h"

#include "components/pdfreader/filters/jbig2/bitmaps/decodeMmrBitmap.h"
#include "components/pdfreader/streams/MemoryStream.h"

namespace folioport::pdfreader {

namespace {

// In the table for the lengths of symbol codes, so much more than a count repeats the last length, or gives zeros.
constexpr int repeatedLengths = 256;
constexpr int zeroLengths = 512;

}  // namespace

JBIG2HuffmanReader::JBIG2HuffmanReader(Stream& data, std::size_t symbolCount, const ReferredSegments& referred,
                                       JBIG2Budget& budget)
    : data_(data), bits_(data), symbolCount_(symbolCount), budget_(budget) {
    // Pointers to the tables are kept, so the segments must outlive the reader.
    for (const JBIG2Segment* segment : referred)
        if (const auto* table = std::get_if<JBIG2CodeTable>(segment)) referredTables_.push_back(table);

    using enum SymbolField;
    tables_.fill(&JBIG2CodeTable::standard(1));
    tableOf(firstS) = &JBIG2CodeTable::standard(6);
    tableOf(stepS) = &JBIG2CodeTable::standard(8);
    tableOf(stepT) = &JBIG2CodeTable::standard(11);
    for (const SymbolField field : {refinedWidth, refinedHeight, refinedX, refinedY})
        tableOf(field) = &JBIG2CodeTable::standard(15);
}

void JBIG2HuffmanReader::chooseTable(SymbolField field, int choice, std::initializer_list<int> offered) {
    if (choice < std::ssize(offered)) {
        tableOf(field) = &JBIG2CodeTable::standard(std::data(offered)[choice]);
        return;
    }
    // The referred tables are used up in turn, so the order in which fields are chosen decides
    // which table each gets.
    requireSoundJBIG2(usedTables_ < referredTables_.size());
    tableOf(field) = referredTables_[usedTables_++];
}

JBIG2CodeTable JBIG2HuffmanReader::readLengthCodes() {
    constexpr int plainLengths = 32;
    constexpr int prefixWidth = 4;
    std::vector<HuffmanLine> lines;
    for (int length = 0; length < plainLengths; ++length) lines.push_back({length});
    // The value 261 is 256 + 3 + 2 and repeats the last length 5 times; 623 is 512 + 11 + 100 and
    // gives 111 zeros.
    lines.insert(lines.end(), {{repeatedLengths + 3, 0, 2}, {zeroLengths + 3, 0, 3}, {zeroLengths + 11, 0, 7}});
    for (HuffmanLine& line : lines) line.prefixLength = bits_.read(prefixWidth);
    return JBIG2CodeTable(std::move(lines));
}

void JBIG2HuffmanReader::readSymbolCodes() {
    budget_.spend(symbolCount_ * JBIG2Budget::perTurn);
    const JBIG2CodeTable lengthCodes = readLengthCodes();
    std::vector<HuffmanLine> lines;
    int length = 0;
    while (lines.size() < symbolCount_) {
        const auto value = lengthCodes.decodeValue(bits_);
        requireSoundJBIG2(value.has_value());
        if (*value < repeatedLengths) length = *value;
        // A repeat right after a run of zeros then gives zeros too.
        if (*value > zeroLengths) length = 0;
        const int count = *value < repeatedLengths ? 1 : *value % repeatedLengths;
        for (int i = 0; i < count && lines.size() < symbolCount_; ++i) lines.push_back({std::ssize(lines), length});
    }
    symbolCodes_.emplace(std::move(lines));
    bits_.alignToByte();
}

// A code that can't be decoded gives symbolCount_, one more than the highest number. A number of
// fixed length can also be too high, so the caller has to check the range.
std::size_t JBIG2HuffmanReader::readSymbolId() {
    if (symbolCodes_) return symbolCodes_->decodeValue(bits_).value_or(symbolCount_);
    return bits_.read(std::max(codeLengthFor(symbolCount_), 1));
}

std::int64_t JBIG2HuffmanReader::readSize(SymbolField field) {
    const std::int64_t size = read(field);
    requireSoundJBIG2(size >= 0);
    bits_.giveBack();
    bits_ = FaxBitReader(data_);
    return size;
}

JBIG2Bitmap JBIG2HuffmanReader::readCollective(std::int64_t width, std::int64_t height) {
    if (const std::int64_t size = readSize(SymbolField::collectiveSize); size > 0) {
        // The decoder gets these bytes alone, so data_ stands behind them however many it uses.
        const std::string bytes = data_.readAll(size);
        MemoryStream coded(bytes);
        return decodeMmrBitmap(coded, width, height, budget_);
    }
    JBIG2Bitmap plain(width, height, budget_);
    for (std::int64_t y = 0; y < height; ++y) {
        budget_.spend(JBIG2Budget::perRow);
        data_.read(plain.rowBytes(y));
        plain.clearPadding(y);
    }
    return plain;
}

JBIG2Bitmap JBIG2HuffmanReader::readRefined(RefinementDecoder& decoder, const Refinement& refinement) {
    // With the size as its limit, the decoder skips what is left when it is destroyed, so that the
    // next codes begin in the right place. The contexts live on in the RefinementDecoder.
    MqDecoder decisions(data_, readSize(SymbolField::refinedSize));
    return decoder.decode(decisions, refinement);
}

}  // namespace folioport::pdfreader
