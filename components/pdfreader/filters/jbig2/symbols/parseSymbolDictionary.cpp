/*
 * Turns the data of one symbol dictionary into a list of shared bitmaps. The constructor reads the
 * header in the order of the data and sets up either the Huffman or the arithmetic reader, and
 * `decode` then reads height classes until the announced number of symbols is there. New symbols
 * are appended to those gathered from the referred dictionaries, so a later one can be built from
 * any earlier one by its index. The export runs follow the last symbol in the data and are read
 * after it, and contexts to be kept are moved out at the very end.
 */
#include "components/pdfreader/filters/jbig2/symbols/parseSymbolDictionary.h"

#include <numeric>
#include <utility>

#include "components/pdfreader/filters/jbig2/bitmaps/GenericDecoder.h"
#include "components/pdfreader/filters/jbig2/symbols/ArithmeticSymbolCoding.h"
#include "components/pdfreader/filters/jbig2/symbols/JBIG2HuffmanReader.h"
#include "components/pdfreader/filters/jbig2/symbols/textRegion.h"

namespace folioport::pdfreader {

namespace {

/// Decodes the new symbols of a dictionary, one height after the other, and picks those that it exports.
class SymbolDictionaryDecoder {
public:
    SymbolDictionaryDecoder(Stream& data, const ReferredSegments& referred, JBIG2Budget& budget)
        : budget_(budget), symbols_(gatherSymbols(referred, budget)) {
        // The flags are taken in the order of the data, needed or not. The six bits for tables
        // have to go even without Huffman codes, or those behind them would be misread.
        JBIG2Flags flags(readUInt16(data));
        const bool isHuffman = flags.takeBit();
        const bool isRefined = flags.takeBit();
        const JBIG2Flags tableChoices(flags.take(6));
        const bool usesContexts = flags.takeBit();
        retainsContexts_ = flags.takeBit();
        const int genericTemplate = flags.take(2);
        if (!isHuffman) generic_.emplace(GenericDecoder::read(genericTemplate, data, budget));
        if (isRefined) refiner_.emplace(flags.take(1), data, budget);
        exportCount_ = readUInt32(data);
        // A total that includes the gathered symbols: with 30 gathered and 12 new ones it is 42.
        // The readers below get this total too, so an id can name a symbol that isn't decoded yet.
        symbolCount_ = symbols_.size() + readUInt32(data);
        requireSoundJBIG2(symbolCount_ <= mostJBIG2Symbols);

        // The decoders must exist by now, as their contexts are overwritten, and no symbol may
        // have been decoded with them.
        if (usesContexts) inheritContexts(referred);
        if (isHuffman)
            chooseTables(huffman_.emplace(data, symbolCount_, referred, budget), tableChoices);
        else
            arithmetic_.emplace(data, symbolCount_, budget);
    }

    JBIG2SymbolDict decode() {
        // Heights are coded as differences: steps of 10 and 3 give classes of heights 10 and 13. A
        // class may be empty, so each turn is charged to the budget even if it adds no symbol.
        for (std::int64_t height = 0; symbols_.size() < symbolCount_;) {
            budget_.spend(JBIG2Budget::perTurn);
            height += coding().read(SymbolField::heightStep);
            decodeHeightClass(height);
        }
        JBIG2SymbolDict dictionary{exportedSymbols()};
        if (retainsContexts_ && generic_) dictionary.genericContexts = std::move(generic_->contexts());
        if (retainsContexts_ && refiner_) dictionary.refinementContexts = std::move(refiner_->contexts());
        return dictionary;
    }

private:
    // The cast gives both branches a common type; the constructor has filled exactly one of the
    // two.
    SymbolCoding& coding() { return huffman_ ? static_cast<SymbolCoding&>(*huffman_) : *arithmetic_; }

    // All calls take bits from the same copy of the choices, so their order is that of the flags.
    static void chooseTables(JBIG2HuffmanReader& reader, JBIG2Flags choices) {
        reader.chooseTable(SymbolField::heightStep, choices.take(2), {4, 5});
        reader.chooseTable(SymbolField::widthStep, choices.take(2), {2, 3});
        reader.chooseTable(SymbolField::collectiveSize, choices.take(1), {1});
        reader.chooseTable(SymbolField::instanceCount, choices.take(1), {1});
    }

    /// From the last dictionary that is referred to.
    void inheritContexts(const ReferredSegments& referred) {
        // Contexts of another size belong to another template, or none were retained; the decoder
        // then keeps its own.
        const auto inherit = [](MqContextTable& own, const MqContextTable& retained) {
            if (own.size() == retained.size()) own = retained;
        };
        for (auto segment = referred.rbegin(); segment != referred.rend(); ++segment) {
            const auto* dictionary = std::get_if<JBIG2SymbolDict>(*segment);
            if (!dictionary) continue;
            if (generic_) inherit(generic_->contexts(), dictionary->genericContexts);
            if (refiner_) inherit(refiner_->contexts(), dictionary->refinementContexts);
            return;
        }
    }

    // A class ends where no further width step comes. With Huffman codes and no refinement the
    // widths come first and the pixels of the whole class follow as one bitmap; otherwise each
    // symbol follows its own width.
    void decodeHeightClass(std::int64_t height) {
        const bool isCollective = huffman_ && !refiner_;
        std::vector<std::int64_t> collectedWidths;
        std::int64_t width = 0;
        while (const auto step = coding().readIfAny(SymbolField::widthStep)) {
            budget_.spend(JBIG2Budget::perTurn);
            width += *step;
            // Collected widths count as well, since their symbols aren't in `symbols_` before the
            // class ends. A negative width fails the range check.
            requireSoundJBIG2(std::in_range<std::uint32_t>(width) &&
                              symbols_.size() + collectedWidths.size() < symbolCount_);
            if (isCollective)
                collectedWidths.push_back(width);
            else
                add(refiner_ ? decodeFromOthers(width, height)
                             : generic_->decode(arithmetic_->decoder(), width, height));
        }
        if (isCollective) cutCollective(collectedWidths, height);
    }

    // The symbols stand side by side in one bitmap: widths of 5, 7 and 4 make it 16 wide, and the
    // cuts are at 0, 5 and 12.
    void cutCollective(const std::vector<std::int64_t>& widths, std::int64_t height) {
        const JBIG2Bitmap collective = huffman_->readCollective(std::reduce(widths.begin(), widths.end()), height);
        std::int64_t x = 0;
        for (const std::int64_t width : widths) {
            add(collective.slice(x, 0, width, height, budget_));
            x += width;
        }
    }

    // A symbol made of several instances is a small text region, drawn from the symbols so far.
    // With exactly one instance the data are shorter, just an id and an offset, and the new
    // symbol's own size serves for the refinement.
    JBIG2Bitmap decodeFromOthers(std::int64_t width, std::int64_t height) {
        const TextLayout layout{.instanceCount = coding().read(SymbolField::instanceCount)};
        if (layout.instanceCount != 1)
            return decodeTextRegion(width, height, layout, symbols_, coding(), &*refiner_, budget_);
        const std::size_t id = coding().readSymbolId();
        // The id may lie within the total and still be ahead of the symbols decoded so far, which
        // counts as damage here.
        requireSoundJBIG2(id < symbols_.size());
        const std::int64_t x = coding().read(SymbolField::refinedX);
        const std::int64_t y = coding().read(SymbolField::refinedY);
        return coding().readRefined(*refiner_, {width, height, *symbols_[id], x, y});
    }

    void add(JBIG2Bitmap symbol) { symbols_.push_back(std::make_shared<const JBIG2Bitmap>(std::move(symbol))); }

    /// Runs of symbols are kept back and exported in turn.
    JBIG2Symbols exportedSymbols() {
        JBIG2Symbols exported;
        // The first run is one that is kept back. For five symbols, runs of 2 and 3 export the
        // last three, and runs of 0 and 5 export them all. An empty run makes no progress, so each
        // turn is charged.
        bool isExported = false;
        for (auto next = symbols_.begin(); next != symbols_.end(); isExported = !isExported) {
            budget_.spend(JBIG2Budget::perTurn);
            const std::int64_t run = coding().read(SymbolField::exportRun);
            requireSoundJBIG2(run >= 0 && run <= symbols_.end() - next);
            if (isExported) exported.insert(exported.end(), next, next + run);
            next += run;
        }
        requireSoundJBIG2(exported.size() <= exportCount_);
        return exported;
    }

    JBIG2Budget& budget_;
    JBIG2Symbols symbols_;  // those of other dictionaries, then the new ones
    std::size_t symbolCount_;
    std::size_t exportCount_;
    bool retainsContexts_;
    std::optional<GenericDecoder> generic_;
    std::optional<RefinementDecoder> refiner_;
    std::optional<JBIG2HuffmanReader> huffman_;  // one of these two
    std::optional<ArithmeticSymbolCoding> arithmetic_;
};

}  // namespace

JBIG2SymbolDict parseSymbolDictionary(Stream& data, const ReferredSegments& referred, JBIG2Budget& budget) {
    return SymbolDictionaryDecoder(data, referred, budget).decode();
}

}  // namespace folioport::pdfreader
