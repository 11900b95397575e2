/*
 * Turns a zlib stream into blocks of bytes, by a state machine that stops when the output buffer
 * is full and resumes in the same state. nextBlock() calls decodeSome() until then, and each step
 * returns the next state. The buffer also serves as the history that matches copy from, so its
 * last 32 KiB move to the front before it is filled again. Damage is a state of its own: what was
 * decoded before it is still handed out, and the step after it marks the failure.
 */
#include "components/pdfreader/filters/flate/FlateStream.h"

namespace folioport::pdfreader {
namespace flate {
namespace {

enum class Outcome { bytes, endOfBlock, damage };

constexpr std::size_t copiedWord = 16;

// The pattern is repeated until a multiple of it is a word long, and that is copied.
[[gnu::noinline]] void repeatShortPattern(std::uint8_t* target, std::size_t distance, std::size_t length) {
    std::size_t period = distance, done = 0;
    while (period < copiedWord) period += distance;
    // With distance 3 the period is 18, and this writes up to 18 bytes singly, each from 3 before
    // it.
    for (; done < std::min(period, length); ++done) target[done] = *(target + done - distance);
    if (done == length) return;
    std::uint8_t pattern[2 * copiedWord];
    std::memcpy(pattern, target, sizeof pattern);
    // The period is below 32, so a copy's last bytes may be stale; the next copy overwrites them,
    // or they lie beyond the end.
    for (; done < length; done += period) std::memcpy(target + done, pattern, sizeof pattern);
}

// Writes up to two words beyond the end.
[[gnu::always_inline]] inline void copyMatch(std::uint8_t* target, std::size_t distance, std::size_t length) {
    // A closer source would overlap the word being written, and the copy would read bytes not yet
    // made.
    if (distance < std::min(length, copiedWord)) return repeatShortPattern(target, distance, length);
    const std::uint8_t* const end = target + length;
    do {
        std::uint8_t word[copiedWord];
        std::memcpy(word, target - distance, copiedWord);
        std::memcpy(target, word, copiedWord);
    } while ((target += copiedWord) < end);
}

// Takes at most 15 + 5 + 15 + 13 = 48 bits, so one refill() of QuickBits is enough for a call.
[[gnu::always_inline]] inline Outcome decodeSymbol(auto& bits, const BlockCodes& codes, const std::uint8_t* start,
                                                   std::uint8_t*& output) {
    const Code code = bits.decode(codes.literals);
    if (code.kind == Code::literal) {
        *output++ = code.value;
        return Outcome::bytes;
    }
    if (!code.isBase()) return code.kind == Code::endOfBlock ? Outcome::endOfBlock : Outcome::damage;
    const std::ptrdiff_t length = code.value + bits.take(code.kind);
    const Code distanceCode = bits.decode(codes.distances);
    if (!distanceCode.isBase()) return Outcome::damage;
    const std::ptrdiff_t distance = distanceCode.value + bits.take(distanceCode.kind);
    // Extra bits that were missing have been read as zeros, so the length or distance may be
    // wrong.
    if (bits.isExhausted()) return Outcome::damage;

    if (distance <= output - start) [[likely]] {
        copyMatch(output, distance, length);
        output += length;
    } else {
        // With 2 bytes written, a match of distance 5 and length 4 gives three zeros and then the
        // first byte.
        for (int i = 0; i < length; ++i, ++output) *output = distance > output - start ? 0 : output[-distance];
    }
    return Outcome::bytes;
}

}  // namespace
}  // namespace flate

Bytes FlateStream::nextBlock() {
    if (filled_ >= fullSize) {
        // A distance reaches back 24577 + 8191 = 32768 bytes at most, which is just this history.
        std::memcpy(output_, output_ + filled_ - historySize, historySize);
        filled_ = historySize;
    }
    const std::size_t start = filled_;
    while (filled_ < fullSize && state_ != State::ended && !stopRequested()) state_ = decodeSome();
    // The bytes lie in the stream's own buffer, and a later call may overwrite them.
    return {output_ + start, output_ + filled_};
}

void FlateStream::reset() {
    bits_ = flate::ExactBits(source());
    state_ = State::atStart;
    isLastBlock_ = false;
    filled_ = 0;
}

FlateStream::State FlateStream::decodeSome() {
    switch (state_) {
        case State::atStart: return readHeader();
        case State::betweenBlocks: return isLastBlock_ ? skipChecksum() : beginBlock();
        case State::inStoredBlock: return copyStored();
        case State::inCodedBlock: return decodeSymbols();
        default: markFailed(); return State::ended;
    }
}

FlateStream::State FlateStream::readHeader() {
    constexpr unsigned deflateMethod = 8, presetDictionary = 0x20, checkDivisor = 31;
    // An empty source is an empty stream, not a damaged one.
    if (source().peekByte() == end) return State::ended;
    const unsigned method = bits_.take(8);
    const unsigned flags = bits_.take(8);
    // For example, 0x78 0x9C passes: 0x78 % 16 is 8, and 0x789C = 30876 = 996 * 31.
    const bool isSound = method % 16 == deflateMethod && (method << 8 | flags) % checkDivisor == 0;
    return isSound && !(flags & presetDictionary) ? State::betweenBlocks : State::damaged;
}

FlateStream::State FlateStream::beginBlock() {
    enum { storedBlock, fixedBlock, dynamicBlock };
    isLastBlock_ = bits_.take(1);
    switch (bits_.take(2)) {
        case storedBlock:
            // Fewer than 8 bits are held, so dropping them leads to the next whole byte. After the
            // two 16-bit fields none are left, and copyStored() can read from the source directly.
            bits_.dropRestOfByte();
            storedLength_ = bits_.take(16);
            bits_.take(16);
            return bits_.isExhausted() ? State::damaged : State::inStoredBlock;
        case fixedBlock: codes_ = &flate::BlockCodes::fixed(); return State::inCodedBlock;
        case dynamicBlock:
            codes_ = &dynamicCodes_;
            return dynamicCodes_.readDynamicTables(bits_) ? State::inCodedBlock : State::damaged;
        default: return State::damaged;
    }
}

FlateStream::State FlateStream::copyStored() {
    // What does not fit waits for the next call: with 80000 bytes filled and 10000 stored, 1920
    // are copied and 8080 remain.
    const std::size_t wanted = std::min(storedLength_, fullSize - filled_);
    const std::size_t copied = source().read({output_ + filled_, wanted});
    filled_ += copied;
    storedLength_ -= copied;
    if (copied < wanted) return State::damaged;
    return storedLength_ > 0 ? State::inStoredBlock : State::betweenBlocks;
}

// Near the end of the source's window it goes one symbol at a time.
FlateStream::State FlateStream::decodeSymbols() {
    using flate::Outcome;
    const flate::BlockCodes& codes = *codes_;
    std::uint8_t* output = output_ + filled_;
    // The check comes before each symbol, so a match of 258 bytes can pass `fullSize` by 257;
    // `overrun` has room for that and for the whole words written past it.
    const auto mayGoOn = [&](Outcome outcome) { return outcome == Outcome::bytes && output < output_ + fullSize; };
    Outcome outcome = Outcome::bytes;
    for (flate::QuickBits bits(bits_); mayGoOn(outcome) && bits.refill();) {
        outcome = flate::decodeSymbol(bits, codes, output_, output);
    }
    // Runs after the quick reader has returned its unused bits. A single symbol is enough, as
    // nextBlock() comes back and tries the quick way again.
    if (mayGoOn(outcome)) outcome = flate::decodeSymbol(bits_, codes, output_, output);
    filled_ = output - output_;
    if (outcome == Outcome::damage) return State::damaged;
    return outcome == Outcome::endOfBlock ? State::betweenBlocks : State::inCodedBlock;
}

FlateStream::State FlateStream::skipChecksum() {
    // The bit reader holds less than a byte, so the source already stands at the checksum.
    source().skip(sizeof(std::uint32_t));
    source().peekByte();  // lets a filter below reach its end mark too
    return State::ended;
}

}  // namespace folioport::pdfreader
