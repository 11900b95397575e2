/*
 * Packs black-and-white rows with the MQ arithmetic coder, using the probability table of the
 * reader's own MqDecoder. The 16 pixels before each pixel choose its adaptive context, and the
 * encoder narrows its interval by what that context predicts. finish() has to come once, after the
 * last pixel.
 */
#include "tools/bench/reader/encodeGenericRegion.h"

#include "components/pdfreader/filters/jbig2/coding/MqDecoder.h"

namespace folioport::tools {
namespace {

/// The arithmetic encoder of ITU-T T.88, annex E.
class MqEncoder {
public:
    void encode(pdfreader::MqContext& context, int decision) {
        const auto& estimate = pdfreader::MqDecoder::estimates[static_cast<int>(context)];
        const std::uint32_t probability = estimate.probability >> 16;
        const bool isMoreProbable = decision == (static_cast<int>(context) & 1);
        interval_ -= probability;
        // The larger part of the interval goes to the more probable decision, even when the
        // estimate has become the larger one. With an interval of 0x8000 and a probability of
        // 0x5601, 0x29FF is left, so the more probable decision takes the 0x5601.
        if (isMoreProbable == (interval_ >= probability))
            code_ += probability;
        else
            interval_ = probability;
        if (interval_ < half) context = isMoreProbable ? estimate.afterMoreProbable : estimate.afterLessProbable;
        for (; interval_ < half; interval_ <<= 1) shift();
    }

    std::string finish() {
        // The code register has 28 bits, so 32 shifts push out all that counts.
        for (int bit = 0; bit < 32; ++bit) shift();
        return bytes_.substr(1) + "\xFF\xAC";
    }

private:
    static constexpr std::uint32_t half = 0x8000;
    static constexpr std::uint32_t carry = 1 << 27;

    void shift() {
        code_ <<= 1;
        if (--bitsLeft_ > 0) return;
        if (bytes_.back() != '\xFF' && code_ >= carry) {
            ++bytes_.back();
            code_ -= carry;
        }
        // After 0xFF only 7 new bits follow, and the top bit of the next byte is left to take a
        // carry. So a carry never has to run through an 0xFF.
        bitsLeft_ = bytes_.back() == '\xFF' ? 7 : 8;
        const int kept = 27 - bitsLeft_;
        bytes_ += static_cast<char>(code_ >> kept);
        code_ &= (1 << kept) - 1;
    }

    std::string bytes_{'\0'};  // the first only takes a carry
    std::uint32_t interval_ = half;
    std::uint32_t code_ = 0;
    int bitsLeft_ = 12;
};

}  // namespace

std::string encodeGenericRegion(std::string_view rows, int width) {
    const int rowSize = (width + 7) / 8;
    const auto pixels = [&](int from, int to, int y) {
        int bits = 0;
        // Pixels outside the picture count as white.
        for (int x = from; x <= to; ++x)
            bits = bits << 1 | (x >= 0 && x < width && y >= 0 && rows[y * rowSize + x / 8] & 0x80 >> x % 8);
        return bits;
    };
    pdfreader::MqContextTable contexts(1 << 16);
    MqEncoder encoder;
    for (int y = 0; y < std::ssize(rows) / rowSize; ++y) {
        for (int x = 0; x < width; ++x) {
            // Five pixels from two rows above, seven from the row above and four to the left make
            // 5 + 7 + 4 = 16 bits. The decoder must build the same number, so this order is fixed.
            const int context =
                pixels(x - 2, x + 2, y - 2) << 11 | pixels(x - 3, x + 3, y - 1) << 4 | pixels(x - 4, x - 1, y);
            encoder.encode(contexts[context], pixels(x, x, y));
        }
    }
    return encoder.finish();
}

}  // namespace folioport::tools
