/*
 * Approximates the device's CMYK by mixing between precomputed colours, as the exact formula is
 * too slow for each pixel. For all 256 levels of cyan a table holds the colours of the eight
 * combinations of full and missing magenta, yellow and black. A pixel takes the cube of its cyan
 * and mixes it down by one ink after the other until one colour is left.
 */
#include "components/pdfreader/images/convertInks.h"

#include "components/pdfreader/colors/GrColorSpace.h"

namespace folioport::pdfreader {
namespace {

/// Red, green and blue in one number, so that one product weighs all three. A field has room for a byte with a
/// fraction, times a weight.
class WideColor {
public:
    // A field has 21 bits, so three take 63 of the 64. The largest product, 4080 times 512, is
    // 2,088,960 and stays below 2^21 = 2,097,152, so no field spills into the next.
    static constexpr int fractionBits = 4, weightBits = 9, fieldBits = 8 + fractionBits + weightBits;

    WideColor() = default;
    explicit WideColor(GrRgbValue rgb)
        : fields_(fieldOf(rgb.r) | fieldOf(rgb.g) << fieldBits | fieldOf(rgb.b) << 2 * fieldBits) {}

    // Goes from 0 for no ink to exactly 512 for full ink, so the corners of a cube are met without
    // error; 128 gives 257.
    static std::uint64_t weightOf(std::uint8_t ink) { return ((ink << weightBits) + 127) / 255; }

    WideColor mixedWith(WideColor other, std::uint64_t weight) const {
        constexpr std::uint64_t valueBits = inEachField * ((1 << (8 + fractionBits)) - 1);
        // The difference may borrow between fields or wrap, but the sum equals own * (512 -
        // weight) + other * weight, which is never negative in a field, so the borrows cancel out.
        // The mask removes what the shift pushes into the field below. From 4080 to 0 with weight
        // 257 it gives 2032, which is stored as 127.
        other.fields_ = ((fields_ << weightBits) + (other.fields_ - fields_) * weight) >> weightBits & valueBits;
        return other;
    }

    void store(std::uint8_t* bytes) const {
        // Half a level is added for rounding; 4080 + 8 still gives 255. Storing to a byte cuts off
        // the higher fields.
        const std::uint64_t rounded = (fields_ + (inEachField << (fractionBits - 1))) >> fractionBits;
        for (int channel = 0; channel < 3; ++channel) bytes[channel] = rounded >> channel * fieldBits;
    }

private:
    static constexpr std::uint64_t inEachField = 1 | 1ull << fieldBits | 1ull << 2 * fieldBits;

    static std::uint64_t fieldOf(GrColorComponent value) { return fromFixed(value) * (255 << fractionBits) + 0.5; }

    std::uint64_t fields_ = 0;
};

/// One level of cyan with the other inks full or missing. In an index magenta counts 4, yellow 2 and black 1.
using InkCube = std::array<WideColor, 8>;

std::vector<InkCube> cubesOfAllCyans() {
    std::vector<InkCube> cubes(256);
    for (int cyan = 0; cyan < std::ssize(cubes); ++cyan) {
        for (int corner = 0; corner < std::ssize(cubes[cyan]); ++corner) {
            // Corner 5 is 4 + 1: full magenta and black, no yellow.
            const auto ink = [&](int bit) { return corner & bit ? fullComponent : 0; };
            const GrColor color{{toFixed(cyan / 255.0), ink(4), ink(2), ink(1)}};
            cubes[cyan][corner] = WideColor(GrColorSpace::deviceCMYK().toRGB(color));
        }
    }
    return cubes;
}

}  // namespace

void convertInks(Bytes inks, std::uint8_t* colors) {
    // Built at the first call, with 2,048 conversions through the device's space, and kept for all
    // later ones.
    static const std::vector<InkCube> cubes = cubesOfAllCyans();
    for (std::size_t i = 0; i < inks.size(); i += 4, colors += 3) {
        // This is a copy, because the mixing overwrites it.
        InkCube cube = cubes[inks[i]];
        // The halves are 4, 2 and 1, in step with magenta, yellow and black. The first round mixes
        // corners 0 to 3 with 4 to 7, and after seven mixes in all, the colour is in corner 0.
        for (std::size_t ink = 1, half = cube.size() / 2; half > 0; ++ink, half /= 2) {
            const std::uint64_t weight = WideColor::weightOf(inks[i + ink]);
            for (std::size_t corner = 0; corner < half; ++corner) {
                cube[corner] = cube[corner].mixedWith(cube[corner + half], weight);
            }
        }
        cube[0].store(colors);
    }
}

}  // namespace folioport::pdfreader
