/*
 * Decodes the bits of one scan into the coefficients, a row of units per call. Before a unit
 * beginUnit handles a due restart; decodeUnit then goes through the unit's blocks, by the baseline
 * or the progressive way. Progressive scans build up values over several passes, so they add to
 * what earlier scans stored. The DC prediction of each component and the run of ended bands carry
 * over from block to block until a restart clears them.
 */
#include "components/pdfreader/filters/pictures/jpeg/ScanDecoder.h"

namespace folioport::pdfreader::jpeg {
namespace {

/// What a symbol of an AC table says: zeros to pass, and the bits of the value behind them.
struct Run {
    explicit Run(unsigned symbol) : zeros(symbol / 16), size(symbol % 16) {}

    /// With 15 zeros and no value it stands for 16 zeros.
    bool endsBand() const { return size == 0 && zeros < 15; }

    int zeros;
    int size;
};

}  // namespace

ScanDecoder::ScanDecoder(Input& input, const Headers& headers, Coefficients& coefficients)
    : input_(input),
      headers_(headers),
      scan_(headers.scan),
      coefficients_(coefficients),
      unitsAcross_(headers.frame.unitsAcross()),
      unitsDown_(headers.frame.unitsDown()) {
    const Frame& frame = headers.frame;
    for (const auto& [index, dcTable, acTable] : scan_.members) {
        const Component& component = frame.components[index];
        // The tables are referred to, not copied, so the next headers must not be read before this
        // scan is done.
        members_.push_back(
            {index, component.across, component.down, headers.dcTables[dcTable], headers.acTables[acTable]});
    }
    // A lone component covers just its own blocks, without filling up units. With a width of 100
    // and 2 blocks across of at most 2, that is 13 blocks in a row, though the coefficients have
    // room for 14.
    if (members_.size() == 1) {
        unitsAcross_ = piecesOf(frame.width * std::exchange(members_[0].across, 1), frame.mostAcross * blockSide);
        unitsDown_ = piecesOf(frame.height * std::exchange(members_[0].down, 1), frame.mostDown * blockSide);
    }
}

bool ScanDecoder::decodeMcuRow() {
    for (int unitX = 0; unitX < unitsAcross_; ++unitX) {
        if (!beginUnit()) return false;
        for (Member& member : members_) {
            if (!decodeUnit(member, unitX)) return false;
        }
    }
    ++unitY_;
    return true;
}

bool ScanDecoder::beginUnit() {
    constexpr int restartMarkers = 8;
    if (headers_.restartInterval <= 0 || unitsSinceRestart_++ < headers_.restartInterval) return true;
    // The unit that is about to start counts already. With an interval of 4 the fifth unit is the
    // first to need a marker, and none is expected after the last unit.
    unitsSinceRestart_ = 1;
    endOfBandRun_ = 0;
    for (Member& member : members_) member.prediction = 0;
    return input_.nextMarker() == firstRestart + restarts_++ % restartMarkers;
}

bool ScanDecoder::decodeUnit(Member& member, int unitX) {
    for (int y = 0; y < member.down; ++y) {
        const std::span<Block> row = coefficients_.row(member.component, unitY_ * member.down + y);
        for (Block& block : row.subspan(unitX * member.across, member.across)) {
            const bool isSound =
                headers_.frame.isProgressive ? decodeProgressiveBlock(member, block) : decodeBlock(member, block);
            if (!isSound || input_.isDamaged()) return false;
        }
    }
    return true;
}

bool ScanDecoder::decodeBlock(Member& member, Block& block) {
    if (!predictFirst(member)) return false;
    block[0] = member.prediction;
    for (int index = 1; index < blockSize; ++index) {
        const int symbol = input_.decodeHuffman(member.acTable);
        // Ends the block, whose other coefficients stay 0. An unknown code ends it as well, and
        // decodeUnit then sees the damage.
        if (symbol == 0) break;
        const Run run(symbol);
        const int value = input_.receiveExtend(run.size);
        // Symbol 0x23 at index 1 passes 2 zeros and puts a value of 3 bits at index 3. 0xF0 stores
        // a 0 after 15 zeros, so it passes 16.
        index += run.zeros;
        if (index < blockSize) block[zigzag[index]] = value;
    }
    return true;
}

bool ScanDecoder::decodeProgressiveBlock(Member& member, Block& block) {
    if (scan_.first == 0) {
        if (!scan_.refines && !predictFirst(member)) return false;
        // A prediction of 5 with lowest bit 1 is stored as 10; a later scan with lowest bit 0 can
        // make it 11.
        block[0] += (scan_.refines ? input_.nextBit() : member.prediction) << scan_.lowestBit;
    }
    if (scan_.last == 0) return true;
    const bool isSound = scan_.refines ? refineBand(member.acTable, block) : decodeBand(member.acTable, block);
    // The run includes the block in which it began, so that one is taken off too.
    if (endOfBandRun_ > 0) --endOfBandRun_;
    return isSound;
}

bool ScanDecoder::predictFirst(Member& member) {
    constexpr int largestSize = 16;
    const int size = input_.decodeHuffman(member.dcTable);
    // Input hands out no more than 16 bits at once.
    if (size > largestSize) return false;
    member.prediction += input_.receiveExtend(size);
    return true;
}

bool ScanDecoder::decodeBand(const HuffmanTable& table, Block& block) {
    for (int index = std::max(scan_.first, 1); endOfBandRun_ == 0 && index <= scan_.last; ++index) {
        const Run run(input_.decodeHuffman(table));
        index += run.zeros;
        if (run.endsBand()) {
            // The run has a power of two plus as many bits as the exponent says: 3 with the bits
            // 101 means 8 + 5 = 13 blocks.
            endOfBandRun_ = (1 << run.zeros) + input_.takeBits(run.zeros);
        } else if (run.size > 0) {
            if (index > scan_.last) return false;
            block[zigzag[index]] = input_.receiveExtend(run.size) << scan_.lowestBit;
        }
    }
    return true;
}

bool ScanDecoder::refineBand(const HuffmanTable& table, Block& block) {
    int index = std::max(scan_.first, 1);
    while (endOfBandRun_ == 0 && index <= scan_.last) {
        const Run run(input_.decodeHuffman(table));
        if (run.endsBand()) {
            endOfBandRun_ = (1 << run.zeros) + input_.takeBits(run.zeros);
            break;
        }
        // The new value's bit stands before the correction bits that refineUpToZero reads, so it
        // must be taken first.
        const int value = input_.receiveExtend(run.size);
        index = refineUpToZero(block, index, run.zeros);
        // A run may go past the band only if it brings no value, as 16 zeros do.
        if (index > scan_.last) return value == 0;
        block[zigzag[index++]] = value << scan_.lowestBit;
    }
    // After the band's end the old values still get their bits. 64 zeros are more than a band has,
    // so this goes on to its last place.
    refineUpToZero(block, index, blockSize);
    return true;
}

// Coefficients that have a value get one more bit on the way. Answers the zero at which it stops, or the band's end.
int ScanDecoder::refineUpToZero(Block& block, int index, int zerosToPass) {
    const int step = 1 << scan_.lowestBit;
    for (const int last = scan_.last; index <= last; ++index) {
        std::int16_t& coefficient = block[zigzag[index]];
        if (coefficient != 0) {
            // The bit moves the value away from zero: with a step of 1, -6 becomes -7.
            coefficient += input_.nextBit() * (coefficient > 0 ? step : -step);
        } else if (zerosToPass-- == 0) {
            break;
        }
    }
    return index;
}

}  // namespace folioport::pdfreader::jpeg
