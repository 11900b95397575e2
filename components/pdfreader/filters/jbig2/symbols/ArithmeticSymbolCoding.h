/*
 * Answers the requests of SymbolCoding from one run of arithmetic decisions. Each kind of number
 * has contexts of its own, so that what is learnt from one doesn't disturb the others.
 */
#pragma once

#include "components/pdfreader/filters/jbig2/symbols/SymbolCoding.h"

namespace folioport::pdfreader {

/// All numbers and bitmaps of a segment come from one arithmetic decoder.
class ArithmeticSymbolCoding final : public SymbolCoding {
public:
    ArithmeticSymbolCoding(Stream& data, std::size_t symbolCount, JBIG2Budget& budget)
        : decoder_(data), idLength_(codeLengthFor(symbolCount)), idContexts_(1 << idLength_) {
        fieldContexts_.fill(MqContextTable(MqDecoder::integerContexts));
        budget.spend(idContexts_.size() + fieldContexts_.size() * MqDecoder::integerContexts);
    }

    // Bitmaps that lie between the numbers have to be read with this decoder, as it has already
    // taken bytes of the data in advance.
    MqDecoder& decoder() { return decoder_; }

    std::optional<std::int64_t> readIfAny(SymbolField field) override {
        return decoder_.decodeInteger(fieldContexts_[static_cast<int>(field)]);
    }
    // An offset that is out of band counts as 0.
    std::int64_t readOffsetInStrip(int) override { return decoder_.decodeInteger(offsetContexts_).value_or(0); }
    std::size_t readSymbolId() override { return decoder_.decodeSymbolId(idLength_, idContexts_); }
    bool readIsRefined() override { return decoder_.decodeInteger(isRefinedContexts_).value_or(0) != 0; }
    JBIG2Bitmap readRefined(RefinementDecoder& decoder, const Refinement& refinement) override {
        return decoder.decode(decoder_, refinement);
    }

private:
    MqDecoder decoder_;
    // Has to stand before idContexts_, whose size is computed from it.
    int idLength_;
    MqContextTable idContexts_;
    MqContextTable offsetContexts_ = MqContextTable(MqDecoder::integerContexts);
    MqContextTable isRefinedContexts_ = MqContextTable(MqDecoder::integerContexts);
    std::array<MqContextTable, static_cast<int>(SymbolField::count)> fieldContexts_;
};

}  // namespace folioport::pdfreader
