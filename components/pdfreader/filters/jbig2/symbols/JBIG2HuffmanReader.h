#pragma once

#include "components/pdfreader/filters/jbig2/JBIG2Segments.h"
#include "components/pdfreader/filters/jbig2/symbols/SymbolCoding.h"

namespace folioport::pdfreader {

/// Numbers are Huffman codes, and bitmaps lie between them in whole bytes.
class JBIG2HuffmanReader final : public SymbolCoding {
public:
    /// It begins with the tables that a dictionary uses for the symbols that it makes of others.
    JBIG2HuffmanReader(Stream& data, std::size_t symbolCount, const ReferredSegments& referred, JBIG2Budget& budget);

    /// `choice` picks one of the standard tables that are offered; beyond them, the next table that is referred to.
    void chooseTable(SymbolField field, int choice, std::initializer_list<int> offered);
    /// The table with which a text region names its symbols. Without it, their numbers have a fixed length.
    void readSymbolCodes();
    /// The symbols of one height class, side by side.
    JBIG2Bitmap readCollective(std::int64_t width, std::int64_t height);

    std::optional<std::int64_t> readIfAny(SymbolField field) override { return tableOf(field)->decodeValue(bits_); }
    std::int64_t readOffsetInStrip(int bits) override { return bits_.read(bits); }
    std::size_t readSymbolId() override;
    bool readIsRefined() override { return bits_.read(1) != 0; }
    JBIG2Bitmap readRefined(RefinementDecoder& decoder, const Refinement& refinement) override;

private:
    const JBIG2CodeTable*& tableOf(SymbolField field) { return tables_[static_cast<int>(field)]; }
    JBIG2CodeTable readLengthCodes();
    /// Leaves the bits, and answers how many bytes follow.
    std::int64_t readSize(SymbolField field);

    Stream& data_;
    FaxBitReader bits_;
    std::size_t symbolCount_;
    JBIG2Budget& budget_;
    std::vector<const JBIG2CodeTable*> referredTables_;
    std::size_t usedTables_ = 0;
    std::array<const JBIG2CodeTable*, static_cast<int>(SymbolField::count)> tables_;
    std::optional<JBIG2CodeTable> symbolCodes_;
};

}  // namespace folioport::pdfreader
