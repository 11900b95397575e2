/*
 * Draws symbols onto a bitmap, for text regions as well as for dictionary symbols that are made of
 * others. `parseTextRegion` reads the header, gathers the symbols and picks a reader for the
 * coding; `decodeTextRegion` makes the bitmap and runs the strips over it. The position along a
 * strip is shared state: `place` moves it across the symbol just drawn and `decodeStrip` adds the
 * gap to the next. The reads must keep to the order of the data, as each value starts where the
 * one before it ended.
 */
#include "components/pdfreader/filters/jbig2/symbols/textRegion.h"

#include "components/pdfreader/filters/jbig2/symbols/ArithmeticSymbolCoding.h"
#include "components/pdfreader/filters/jbig2/symbols/JBIG2HuffmanReader.h"

namespace folioport::pdfreader {

namespace {

/// Places the instances of symbols on a region, strip by strip.
struct TextRegionDecoder {
    JBIG2Bitmap& region;
    const TextLayout& layout;
    const JBIG2Symbols& symbols;
    SymbolCoding& coding;
    RefinementDecoder* refiner;
    JBIG2Budget& budget;
    std::int64_t instances = 0;
    std::int64_t s = 0;

    void decodeStrips() {
        // The first step is negated and the next one added. With strips of 4 rows, steps of 1 and
        // 3 put the first strip at -4 + 12 = 8.
        std::int64_t stripT = -readStripStep();
        std::int64_t firstS = 0;
        while (instances < layout.instanceCount) {
            stripT += readStripStep();
            // A strip begins relative to the beginning of the strip before it, not to its end, so
            // this sum is kept apart from `s`.
            firstS += coding.read(SymbolField::firstS);
            s = firstS;
            decodeStrip(stripT);
        }
    }

    // Steps count whole strips. They can be negative, hence a product instead of a shift of the
    // step.
    std::int64_t readStripStep() { return coding.read(SymbolField::stepT) * (1 << layout.stripBits); }

    void decodeStrip(std::int64_t stripT) {
        while (true) {
            budget.spend(JBIG2Budget::perTurn);
            decodeInstance(stripT + (layout.stripBits > 0 ? coding.readOffsetInStrip(layout.stripBits) : 0));
            // This is read behind the last instance too, so that the end of the strip is consumed
            // before whatever follows in the data.
            const auto step = coding.readIfAny(SymbolField::stepS);
            if (++instances == layout.instanceCount || !step) return;
            // `s` is on the last column of the symbol before. One of width 5 at 10 leaves it at
            // 14, and a step of 2 without spacing puts the next at 16, with column 15 left free.
            s += layout.spacing + *step;
        }
    }

    void decodeInstance(std::int64_t t) {
        const std::size_t id = coding.readSymbolId();
        // An id without a symbol isn't damage: nothing is drawn and `s` stays, but the instance
        // still counts.
        if (id >= symbols.size()) return;
        if (refiner && coding.readIsRefined())
            place(refine(*symbols[id]), t);
        else
            place(*symbols[id], t);
    }

    // The four numbers are read in separate statements to fix their order. Half of the growth goes
    // into the offset, rounded down: 3 gives 1 and -3 gives -2.
    JBIG2Bitmap refine(const JBIG2Bitmap& symbol) {
        const std::int64_t wider = coding.read(SymbolField::refinedWidth);
        const std::int64_t higher = coding.read(SymbolField::refinedHeight);
        const std::int64_t x = (wider >> 1) + coding.read(SymbolField::refinedX);
        const std::int64_t y = (higher >> 1) + coding.read(SymbolField::refinedY);
        return coding.readRefined(*refiner, {symbol.width() + wider, symbol.height() + higher, symbol, x, y});
    }

    // Along the strip a symbol begins at `s` whatever its reference corner. Across the strip `t`
    // may name the far edge, so the symbol is moved back by its size less one: with height 8 and
    // the bottom at 20, its top is at 13.
    void place(const JBIG2Bitmap& symbol, std::int64_t t) {
        const std::int64_t right = symbol.width() - 1;
        const std::int64_t bottom = symbol.height() - 1;
        if (layout.isTransposed)
            region.compose(symbol, layout.isFromRight ? t - right : t, s, layout.combination, budget);
        else
            region.compose(symbol, s, layout.isFromTop ? t : t - bottom, layout.combination, budget);
        s += layout.isTransposed ? bottom : right;
    }
};

// The flags come by reference because the caller goes on to take the bit for refinement behind
// these.
TextLayout takeTextLayout(JBIG2Flags& flags) {
    TextLayout layout;
    layout.stripBits = flags.take(2);
    layout.isFromTop = flags.takeBit();
    layout.isFromRight = flags.takeBit();
    layout.isTransposed = flags.takeBit();
    layout.combination = static_cast<JBIG2Operator>(flags.take(2));
    layout.isBlack = flags.takeBit();
    layout.spacing = flags.take(4);
    // Four bits holding 13 with the sign set give -3.
    if (flags.takeBit()) layout.spacing -= 16;  // the sign
    return layout;
}

void chooseTextTables(JBIG2HuffmanReader& reader, JBIG2Flags choices) {
    using enum SymbolField;
    reader.chooseTable(firstS, choices.take(2), {6, 7});
    reader.chooseTable(stepS, choices.take(2), {8, 9, 10});
    reader.chooseTable(stepT, choices.take(2), {11, 12, 13});
    for (const SymbolField field : {refinedWidth, refinedHeight, refinedX, refinedY})
        reader.chooseTable(field, choices.take(2), {14, 15});
    reader.chooseTable(refinedSize, choices.take(1), {1});
}

}  // namespace

// The position in this list is the symbol's id, so symbols that occur in several dictionaries must
// not be merged. The list shares the bitmaps, and the budget is charged for its pointers.
JBIG2Symbols gatherSymbols(const ReferredSegments& referred, JBIG2Budget& budget) {
    JBIG2Symbols symbols;
    for (const JBIG2Segment* segment : referred) {
        const auto* dictionary = std::get_if<JBIG2SymbolDict>(segment);
        if (!dictionary) continue;
        requireSoundJBIG2(symbols.size() + dictionary->symbols.size() <= mostJBIG2Symbols);
        budget.spendOnMemory(dictionary->symbols.size() * sizeof(JBIG2Symbols::value_type));
        symbols.insert(symbols.end(), dictionary->symbols.begin(), dictionary->symbols.end());
    }
    return symbols;
}

JBIG2Bitmap decodeTextRegion(std::int64_t width, std::int64_t height, const TextLayout& layout,
                             const JBIG2Symbols& symbols, SymbolCoding& coding, RefinementDecoder* refiner,
                             JBIG2Budget& budget) {
    JBIG2Bitmap region(width, height, budget, layout.isBlack);
    TextRegionDecoder{region, layout, symbols, coding, refiner, budget}.decodeStrips();
    return region;
}

JBIG2Bitmap parseTextRegion(Stream& data, std::int64_t width, std::int64_t height, const ReferredSegments& referred,
                            JBIG2Budget& budget) {
    JBIG2Flags flags(readUInt16(data));
    const bool isHuffman = flags.takeBit();
    const bool isRefined = flags.takeBit();
    TextLayout layout = takeTextLayout(flags);
    // These flags are in the data for Huffman codes alone, and stand before the refinement's data
    // and the number of instances.
    const JBIG2Flags tableChoices(isHuffman ? readUInt16(data) : 0);
    const auto refiner = isRefined ? std::make_unique<RefinementDecoder>(flags.take(1), data, budget) : nullptr;
    layout.instanceCount = readUInt32(data);

    const JBIG2Symbols symbols = gatherSymbols(referred, budget);
    if (!isHuffman) {
        ArithmeticSymbolCoding coding(data, symbols.size(), budget);
        return decodeTextRegion(width, height, layout, symbols, coding, refiner.get(), budget);
    }
    JBIG2HuffmanReader reader(data, symbols.size(), referred, budget);
    chooseTextTables(reader, tableChoices);
    // The codes for the ids stand in front of the instances, so they must be read before the first
    // id.
    reader.readSymbolCodes();
    return decodeTextRegion(width, height, layout, symbols, reader, refiner.get(), budget);
}

}  // namespace folioport::pdfreader
