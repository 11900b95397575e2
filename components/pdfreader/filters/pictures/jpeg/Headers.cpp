/*
 * Reads the segments that stand before a scan's data and gathers them in Headers. The loop in
 * parseHeaders goes from marker to marker and hands each segment to readSegment, which picks the
 * reader for its kind. It stops behind a scan header, where the coded bits begin, and can be
 * called again after them. Tables and flags stay from call to call, and a later table replaces the
 * one with its number. Numbers that serve as an index or a size are checked here, because the
 * decoding relies on them.
 */
#include "components/pdfreader/filters/pictures/jpeg/Headers.h"

namespace folioport::pdfreader::jpeg {
namespace {

constexpr int mostComponents = 4;
constexpr int largestSampling = 4;
constexpr int lengthSize = 2;

struct Nibbles {
    int high;
    int low;
};

// The byte is cut to eight bits, so both halves lie between 0 and 15 even at the end of the data.
// 0x21 gives 2 and 1.
Nibbles readNibbles(Stream& source) {
    const std::uint8_t byte = source.readByte();
    return {byte / 16, byte % 16};
}

// Negative at the end.
int readWord(Stream& source) {
    // The high byte needs a statement of its own, since the operands of | have no fixed order.
    const int high = source.readByte();
    return high << 8 | source.readByte();
}

bool isWithin(int value, int least, int most) { return value >= least && value <= most; }

bool readFrame(Stream& source, bool isProgressive, Frame& frame) {
    // Clears what an earlier frame header left, also the largest sampling factors, which only grow
    // below.
    frame = {.isProgressive = isProgressive};
    const int precision = source.readByte();
    frame.height = readWord(source);
    frame.width = readWord(source);
    const int count = source.readByte();
    if (precision != 8 || frame.height <= 0 || frame.width <= 0 || !isWithin(count, 1, mostComponents)) return false;
    frame.components.resize(count);
    for (Component& component : frame.components) {
        component.identifier = source.readByte();
        const auto [across, down] = readNibbles(source);
        component.quantization = source.readByte();
        if (!isWithin(component.quantization, 0, tableCount - 1)) return false;
        if (count == 1) break;  // its units are single blocks, whatever it says
        if (!isWithin(across, 1, largestSampling) || !isWithin(down, 1, largestSampling)) return false;
        // The largest factors set the size of a unit: with 2, 1 and 1 across it is 16 pixels wide,
        // and a picture of 100 pixels has 7 units in a row.
        frame.mostAcross = std::max(frame.mostAcross, component.across = across);
        frame.mostDown = std::max(frame.mostDown, component.down = down);
    }
    return true;
}

// Some files give all components the same identifier, so the one at the same position goes first.
std::optional<int> findComponent(const Frame& frame, int identifier, std::size_t position) {
    const std::vector<Component>& all = frame.components;
    if (position < all.size() && all[position].identifier == identifier) return position;
    // A scan may leave out components, so the position alone isn't enough: one for just the third
    // component names it at position 0, and the search finds index 2.
    const auto found = std::ranges::find(all, identifier, &Component::identifier);
    return found != all.end() ? std::optional<int>(found - all.begin()) : std::nullopt;
}

// The length leaves out its own two bytes: one for the count, two for each component and three at
// the end make 10 for three components. Without a frame no component is found, so a scan that
// comes before it is damage.
bool readScan(Stream& source, int length, const Frame& frame, Scan& scan) {
    const int count = source.readByte();
    if (!isWithin(count, 1, mostComponents) || length != 2 * count + 4) return false;
    scan.members.clear();
    for (int position = 0; position < count; ++position) {
        const std::optional<int> component = findComponent(frame, source.readByte(), position);
        const auto [dcTable, acTable] = readNibbles(source);
        if (!component || dcTable >= tableCount || acTable >= tableCount) return false;
        scan.members.push_back({*component, dcTable, acTable});
    }
    scan.first = source.readByte();
    scan.last = source.readByte();
    const auto [previousBit, lowestBit] = readNibbles(source);
    scan.refines = previousBit > 0;
    scan.lowestBit = lowestBit;
    // A progressive scan uses both limits as places in the zigzag order, so they must stay below
    // 64. The decoding of other pictures doesn't look at them.
    return !frame.isProgressive || (isWithin(scan.first, 0, scan.last) && scan.last < blockSize);
}

// One segment can have several tables. Each takes a byte for its kind and number and then 64
// values of one or two bytes, so that a length of 130 means two narrow tables.
bool readQuantizations(Stream& source, int length, Headers& headers) {
    while (length > 0) {
        const auto [isWide, number] = readNibbles(source);
        if (isWide > 1 || number >= tableCount) return false;
        // Puts the factors in the same order as a block's coefficients, so that inverseTransform
        // can pair them by index.
        for (const int place : zigzag)
            headers.quantizations[number][place] = isWide ? readWord(source) : source.readByte();
        length -= 1 + (blockSize << isWide);
    }
    return true;
}

bool readHuffmanTables(Stream& source, int length, Headers& headers) {
    while (length > 0) {
        const auto [kind, number] = readNibbles(source);
        if (number >= tableCount) return false;
        // Odd kinds are AC tables, even ones DC tables. The table answers its own size, to which
        // the byte with kind and number is added: 12 symbols make 1 + 16 + 12 = 29.
        const std::optional<int> size = (kind % 2 ? headers.acTables : headers.dcTables)[number].read(source);
        if (!size) return false;
        length -= 1 + *size;
    }
    return true;
}

void readApplicationData(Stream& source, int marker, int length, Headers& headers) {
    // The size is given because the text has a zero in it, at which a plain literal would end.
    constexpr std::string_view jfif("JFIF\0", 5);
    constexpr int adobeSize = 12;
    const std::string start = source.readAll(std::min(length, adobeSize));
    // Passes the rest, so that the search for the next marker doesn't start inside this segment.
    source.skip(length - start.size());
    if (marker == jfifMarker && start.starts_with(jfif)) headers.isJfif = true;
    // With the full 12 bytes the last one is the transform; a shorter segment has none.
    if (marker == adobeMarker && start.starts_with("Adobe") && start.size() == adobeSize) {
        headers.adobeTransform = start.back();
    }
}

bool readSegment(Stream& source, int marker, Headers& headers) {
    // A length below 2, or a negative one at the end of the data, counts as an empty segment.
    const int length = std::max(readWord(source) - lengthSize, 0);
    switch (marker) {
        case baselineFrame:
        case extendedFrame:
        case progressiveFrame:
            // Once a scan was read, a new frame is refused: Coefficients and Reconstruction refer
            // to this one and took their sizes from it.
            return headers.scan.members.empty() && readFrame(source, marker == progressiveFrame, headers.frame);
        case startOfScan: return readScan(source, length, headers.frame, headers.scan);
        case quantizationTables: return readQuantizations(source, length, headers);
        case huffmanTables: return readHuffmanTables(source, length, headers);
        case restartIntervalMarker: headers.restartInterval = readWord(source); return length == 2;
        // Segments from 0xE0 on can be passed over. Other markers without a case, such as 0xC3,
        // are damage.
        default: readApplicationData(source, marker, length, headers); return marker >= jfifMarker;
    }
}

}  // namespace

Headers::Outcome Headers::parseHeaders(Input& input) {
    for (int marker; (marker = input.nextMarker()) != endOfImage;) {
        // Restart markers and the start of the image have no length or data behind them.
        if (isWithin(marker, firstRestart, startOfImage)) continue;
        if (!readSegment(input.bytes(), marker, *this)) return Outcome::damage;
        if (marker == startOfScan) return Outcome::scan;
    }
    return Outcome::end;
}

// The file's own Adobe segment goes before the filter's parameter. If neither decides, three
// components count as YCC unless they are named R, G and B without a JFIF segment; four are left
// as they are.
bool Headers::hasYccColors(int asked) const {
    if (frame.components.size() < 3) return false;
    if (const int transform = adobeTransform.value_or(asked); transform != -1) return transform != 0;
    const bool isNamedRgb = std::ranges::equal(frame.components, std::string_view("RGB"), {}, &Component::identifier);
    return frame.components.size() == 3 && (isJfif || !isNamedRgb);
}

}  // namespace folioport::pdfreader::jpeg
