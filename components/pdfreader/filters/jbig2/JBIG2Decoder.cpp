/*
 * Reads the segments of a stream in their order and hands each to the parser for its type.
 * Dictionaries, code tables and regions that aren't immediate go into a store under their numbers,
 * from which later segments look them up. Immediate regions are drawn on the page, so the page
 * information must come before them. Damage inside one segment is caught around that segment, and
 * the loop goes on with what it left in the store and on the page. A single budget is charged for
 * the work of all segments.
 */
#include "components/pdfreader/filters/jbig2/JBIG2Decoder.h"

#include "components/pdfreader/filters/jbig2/bitmaps/GenericDecoder.h"
#include "components/pdfreader/filters/jbig2/bitmaps/decodeMmrBitmap.h"
#include "components/pdfreader/filters/jbig2/halftones.h"
#include "components/pdfreader/filters/jbig2/symbols/parseSymbolDictionary.h"
#include "components/pdfreader/filters/jbig2/symbols/textRegion.h"
#include "components/pdfreader/streams/MemoryStream.h"

namespace folioport::pdfreader {

namespace {

template <class Content>
const Content& theOnlyReferred(const ReferredSegments& referred) {
    // A missing segment is a null pointer here, for which get_if answers null just as it does for
    // another type. Both count as damage.
    requireSoundJBIG2(referred.size() == 1 && std::get_if<Content>(referred[0]));
    return std::get<Content>(*referred[0]);
}

}  // namespace

void JBIG2Decoder::skipFileHeader(Stream& source) {
    constexpr std::string_view signature = "\x97JB2\r\n\x1A\n";
    constexpr int lacksPageCount = 2, sizeOfPageCount = 4;
    // The window is only looked at, so data without the signature is still untouched for the first
    // segment.
    if (!textOf(source.window()).starts_with(signature)) return;
    source.consume(signature.size());
    // With flags 0x01 four more bytes are skipped, 13 in all; with 0x03 the first segment starts
    // right after the flags, at byte 9.
    if (!(source.readByte() & lacksPageCount)) source.skip(sizeOfPageCount);
}

// Damage that gets as far as this handler ends the loop, but page_ and segments_ keep what the
// earlier segments gave them, so the caller can still take both.
bool JBIG2Decoder::processSegments(Stream& source) try {
    skipFileHeader(source);
    bool isSound = true;
    while (source.peekByte() != Stream::end) {
        const CodedSegment segment = CodedSegment::read(source, budget_);
        const bool isDone = tryToProcess(segment);
        // Without this dictionary the symbols of the others would get wrong numbers: a text with other letters.
        if (!isDone && segment.type == CodedSegment::symbolDictionary) return false;
        // A segment that is cut off has still been processed, and what it yields is used. It just
        // makes the answer false, and no later segment can make that true again.
        isSound = isSound && isDone && !segment.isCutOff;
    }
    return isSound;
} catch (const JBIG2Damage&) {
    return false;
}

bool JBIG2Decoder::tryToProcess(const CodedSegment& segment) try {
    process(segment);
    return true;
} catch (const JBIG2Damage&) {
    constexpr std::int64_t costOfThrowing = 16 * JBIG2Budget::perTurn;
    // What is thrown inside this handler isn't caught by it again. If the budget throws here, that
    // goes on to the handler of processSegments and ends the loop.
    budget_.spend(costOfThrowing);
    return false;
}

void JBIG2Decoder::process(const CodedSegment& segment) {
    using enum CodedSegment::Type;
    MemoryStream data(segment.data);
    // Types without a case fall out of the switch and count as done, so they don't make the stream
    // unsound.
    switch (segment.type) {
        case pageInformation: return beginPage(data);
        case symbolDictionary:
            return segments_.add(segment.number, parseSymbolDictionary(data, lookUp(segment.referredNumbers), budget_));
        case patternDictionary: return segments_.add(segment.number, parsePatternDictionary(data, budget_));
        case codeTable: return segments_.add(segment.number, JBIG2CodeTable::read(data, budget_));
        case textRegion:
        case halftoneRegion:
        case genericRegion:
        case refinementRegion: return processRegion(segment, data);
    }
}

// A number found in the globals wins over the same number in this stream. Numbers that are found
// nowhere stay in the list as null, so the places still match those in the header.
ReferredSegments JBIG2Decoder::lookUp(const std::vector<std::uint32_t>& numbers) const {
    ReferredSegments referred;
    for (const std::uint32_t number : numbers) {
        const JBIG2Segment* global = globals_ ? globals_->find(number) : nullptr;
        referred.push_back(global ? global : segments_.find(number));
    }
    return referred;
}

void JBIG2Decoder::beginPage(Stream& data) {
    constexpr std::uint32_t openHeight = 0xFFFFFFFF;
    constexpr std::size_t resolutionSize = 8;
    constexpr std::uint8_t blackFlag = 0x04;
    const std::uint32_t width = readUInt32(data);
    const std::uint32_t height = readUInt32(data);
    data.skip(resolutionSize);
    const bool isBlack = readUInt8(data) & blackFlag;
    const std::uint32_t stripeHeight = JBIG2Flags(readUInt16(data)).take(15);
    // The two flags follow after this line. If the bitmap throws, a former page stays together
    // with the flags that belong to it.
    page_ = JBIG2Bitmap(width, height == openHeight ? stripeHeight : height, budget_, isBlack);
    isPageBlack_ = isBlack;
    isHeightOpen_ = height == openHeight;
}

void JBIG2Decoder::processRegion(const CodedSegment& segment, Stream& data) {
    requireSoundJBIG2(page_ || !segment.isImmediate);
    // Braces evaluate their parts from left to right, which keeps the reads in the order of the
    // data. The last three bits can also give 5 to 7, which no operator has; compose throws for
    // those.
    const RegionInformation region{readUInt32(data), readUInt32(data), readInt32(data), readInt32(data),
                                   static_cast<JBIG2Operator>(JBIG2Flags(readUInt8(data)).take(3))};
    // The bitmap is complete before anything is drawn, so damage in its data can't leave half a
    // region on the page.
    JBIG2Bitmap bitmap = decodeRegion(segment, data, region);
    // The refined bitmap was the reference for decodeRegion, so it may go only now. This drops it
    // from the segments of this stream; globals stay as they are, since other pictures share them.
    if (segment.type == CodedSegment::refinementRegion && !segment.referredNumbers.empty())
        segments_.drop(segment.referredNumbers[0]);
    if (segment.isImmediate)
        pageUnder(region).compose(bitmap, region.x, region.y, region.combination, budget_);
    else
        segments_.add(segment.number, std::move(bitmap));
}

JBIG2Bitmap JBIG2Decoder::decodeRegion(const CodedSegment& segment, Stream& data, const RegionInformation& region) {
    const ReferredSegments referred = lookUp(segment.referredNumbers);
    switch (segment.type) {
        case CodedSegment::textRegion: return parseTextRegion(data, region.width, region.height, referred, budget_);
        case CodedSegment::halftoneRegion:
            return parseHalftoneRegion(data, region.width, region.height, theOnlyReferred<JBIG2PatternDict>(referred),
                                       budget_);
        case CodedSegment::genericRegion: return parseGenericRegion(data, region);
    }
    // A refinement starts from the bitmap it refers to, or else from what the page shows at its
    // place. processRegion lets a region that isn't immediate through without a page, and
    // pageUnder stops it here.
    if (!referred.empty()) return parseRefinementRegion(data, theOnlyReferred<JBIG2Bitmap>(referred), region);
    const JBIG2Bitmap shown = pageUnder(region).slice(region.x, region.y, region.width, region.height, budget_);
    return parseRefinementRegion(data, shown, region);
}

JBIG2Bitmap JBIG2Decoder::parseGenericRegion(Stream& data, const RegionInformation& region) {
    JBIG2Flags flags(readUInt8(data));
    const bool isMmr = flags.takeBit();
    if (isMmr) return decodeMmrBitmap(data, region.width, region.height, budget_);
    // The adaptive pixels lie between the flags and the coded decisions, so they must be read
    // before the MqDecoder gets the data. MMR data returns earlier because it has none. Two bits
    // give 0 to 3, which are just the templates there are.
    GenericDecoder generic = GenericDecoder::read(flags.take(2), data, budget_);
    const bool hasTypicalPrediction = flags.takeBit();
    MqDecoder decisions(data);
    return generic.decode(decisions, region.width, region.height, hasTypicalPrediction);
}

JBIG2Bitmap JBIG2Decoder::parseRefinementRegion(Stream& data, const JBIG2Bitmap& reference,
                                                const RegionInformation& region) {
    JBIG2Flags flags(readUInt8(data));
    // The constructor reads the adaptive pixels from the data, so it too has to run before the
    // MqDecoder is made.
    RefinementDecoder refiner(flags.take(1), data, budget_);
    const bool hasTypicalPrediction = flags.takeBit();
    MqDecoder decisions(data);
    return refiner.decode(decisions, {region.width, region.height, reference}, hasTypicalPrediction);
}

JBIG2Bitmap& JBIG2Decoder::pageUnder(const RegionInformation& region) {
    requireSoundJBIG2(page_.has_value());
    // If the page has 256 rows, a region with y 250 and height 20 makes it 270 rows high, the new
    // ones in the colour of the page. The width stays, and compose cuts off what sticks out.
    if (isHeightOpen_) page_->growHeight(region.y + region.height, isPageBlack_, budget_);
    return *page_;
}

}  // namespace folioport::pdfreader
