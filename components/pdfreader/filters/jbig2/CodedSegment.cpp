#include "components/pdfreader/filters/jbig2/CodedSegment.h"

#include "components/pdfreader/filters/jbig2/coding/segmentFields.h"
#include "platform/files/bigEndian.h"

namespace folioport::pdfreader {

namespace {

constexpr std::size_t longestSegment = 128 << 20;

std::vector<std::uint32_t> readReferredNumbers(Stream& source, std::uint32_t ownNumber, JBIG2Budget& budget) {
    constexpr std::uint32_t longForm = 7;
    const std::uint32_t first = readUInt8(source);
    std::uint32_t count = first >> 5;
    if (count == longForm) {
        count = (first & 0x1F) << 24 | readUnsigned(source, 3);
        source.skip((count + 8) / 8);  // a bit for each and for the segment itself: whether it is needed again
    }
    const int size = ownNumber <= 1 << 8 ? 1 : ownNumber <= 1 << 16 ? 2 : 4;
    std::vector<std::uint32_t> numbers;
    while (numbers.size() < count) {
        budget.spend(JBIG2Budget::perTurn);
        numbers.push_back(readUnsigned(source, size));
    }
    return numbers;
}

/// Such a generic region ends with a mark and the number of its rows, which then replaces its height.
std::string readRegionOfUnknownLength(Stream& source) {
    constexpr std::size_t heightPosition = 4;
    constexpr std::size_t headSize = 18;  // the flags are its last byte
    std::string data = source.readAll(headSize);
    requireSoundJBIG2(data.size() == headSize);
    const bool isMmr = JBIG2Flags(data.back()).takeBit();
    const std::string_view endMark(isMmr ? "\x00\x00" : "\xFF\xAC", 2);
    while (!std::string_view(data).substr(headSize).ends_with(endMark)) {
        if (source.peekByte() == Stream::end) return data;
        requireSoundJBIG2(data.size() < longestSegment);
        data += static_cast<char>(source.readByte());
    }
    putBigEndian(data, heightPosition, std::min(readUInt32(source), bigEndianAt(data, heightPosition)));
    return data;
}

/// Regions have their type with 2 added when they are immediate, with 3 when they are also lossless.
bool isImmediateRegion(int type) {
    using enum CodedSegment::Type;
    const int kind = type & ~3;
    return (type & 2) &&
           (kind == textRegion || kind == halftoneRegion || kind == genericRegion || kind == refinementRegion);
}

}  // namespace

CodedSegment CodedSegment::read(Stream& source, JBIG2Budget& budget) {
    constexpr std::uint32_t unknownLength = 0xFFFFFFFF;
    budget.spend(JBIG2Budget::perTurn);
    CodedSegment segment{.number = readUInt32(source)};
    JBIG2Flags flags(readUInt8(source));
    segment.type = flags.take(6);
    segment.isImmediate = isImmediateRegion(segment.type);
    if (segment.isImmediate) segment.type &= ~3;
    segment.referredNumbers = readReferredNumbers(source, segment.number, budget);
    source.skip(flags.takeBit() ? 4 : 1);  // the page, of which there is only one

    const std::uint32_t length = readUInt32(source);
    if (length == unknownLength && segment.type == genericRegion) {
        segment.data = readRegionOfUnknownLength(source);
    } else {
        segment.data = source.readAll(std::min<std::size_t>(length, longestSegment));
        requireSoundJBIG2(segment.data.size() < longestSegment);
        segment.isCutOff = segment.data.size() < length;
    }
    budget.spendOnMemory(std::ssize(segment.data));
    return segment;
}

}  // namespace folioport::pdfreader
