/*
 * Produces damaged inputs from a pool of seed strings, one for each call of next. A call copies a
 * seed and sends the copy through change several times, which cuts, inserts, overwrites, swaps
 * numbers or alters a single byte. The choices come from one shared generator, so each call moves
 * its sequence on and a result depends on the calls before it.
 */
#pragma once

#include <cstdint>
#include <random>
#include <span>
#include <string>
#include <string_view>

namespace folioport {

/// Makes damaged copies of seeds, for binary formats and for text; the same ones for the same `start`.
class Mutator {
public:
    // Only a view of the seeds is kept, so they must outlive the mutator. There must be at least
    // one, as anyOf takes element 0 even of an empty range.
    Mutator(std::span<const std::string> seeds, std::uint32_t start) : seeds_(seeds), random_(start) {}

    std::string next() {
        std::string bytes = anyOf(seeds_);
        // below(5) gives 0 to 4, so the limit is 1, 2, 4, 8 or 16 and a copy gets 1 to 16 changes,
        // more often few than many.
        for (std::size_t changes = 1 + below(1 << below(5)); changes > 0; --changes) {
            // An empty seed or an earlier cut can leave nothing, and change needs a byte at place.
            if (bytes.empty()) bytes = anyByte();
            change(bytes, anyPlace(bytes));
        }
        return bytes;
    }

private:
    static constexpr std::size_t longestPiece = 256;
    static constexpr std::size_t headerSize = 512;
    static constexpr std::string_view digits = "0123456789";
    // Strings with a zero byte need their length, as a string_view made from a bare pointer ends
    // at the first zero.
    static constexpr std::string_view edgeBytes[] = {{"\0", 1},
                                                     {"\0\0", 2},
                                                     {"\0\0\0\0", 4},
                                                     "\x01",
                                                     "\x7F",
                                                     "\x80",
                                                     "\xFF",
                                                     "\x7F\xFF",
                                                     "\xFF\xFF",
                                                     "\x7F\xFF\xFF\xFF",
                                                     {"\x80\0\0\0", 4},
                                                     "\xFF\xFF\xFF\xFF"};
    static constexpr std::string_view edgeNumbers[] = {"0",
                                                       "1",
                                                       "-1",
                                                       "255",
                                                       "256",
                                                       "65536",
                                                       "0.000001",
                                                       "2147483647",
                                                       "-2147483648",
                                                       "4294967296",
                                                       "9223372036854775807",
                                                       "99999999999999999999999999999999999999999"};

    // place must lie within bytes. Numbers 10 and 11 both reach the default, so a flipped bit is
    // twice as likely as each other change.
    void change(std::string& bytes, std::size_t place) {
        switch (below(12)) {
            case 0: bytes.resize(place + below(bytes.size() - place)); break;
            case 1: bytes.erase(place, anyLength()); break;
            case 2: bytes.insert(place, anyPiece(bytes)); break;
            case 3: bytes.insert(place, anyPiece(anyOf(seeds_))); break;
            case 4: overwrite(bytes, place, anyPiece(bytes)); break;
            case 5: overwrite(bytes, place, anyOf(edgeBytes)); break;
            case 6: replaceNumber(bytes, place, anyOf(edgeNumbers)); break;
            case 7: replaceNumber(bytes, place, std::to_string(anyLength())); break;
            case 8: bytes[place] += below(2) ? 1 : -1; break;
            case 9: bytes[place] = anyByte(); break;
            default: bytes[place] ^= 1 << below(8);
        }
    }

    // replace cuts the count off at the end, so 4 bytes laid on the last byte lengthen the string
    // by 3.
    static void overwrite(std::string& bytes, std::size_t place, std::string_view piece) {
        bytes.replace(place, piece.size(), piece);
    }
    // Digits before place stay: in "1234" with place 2 only 34 gives way. For a number that runs
    // to the end the count is huge, and replace cuts it off.
    static void replaceNumber(std::string& bytes, std::size_t place, std::string_view number) {
        const std::size_t first = bytes.find_first_of(digits, place);
        if (first != bytes.npos) bytes.replace(first, bytes.find_first_not_of(digits, first) - first, number);
    }

    std::size_t below(std::size_t limit) { return limit > 0 ? random_() % limit : 0; }
    char anyByte() { return static_cast<char>(random_()); }
    // The limit is 256 halved up to seven times, so short lengths are the most frequent.
    std::size_t anyLength() { return 1 + below(longestPiece >> below(8)); }
    // Headers decide the most, so they get more than their share.
    std::size_t anyPlace(std::string_view bytes) {
        return below(below(4) == 0 ? std::min(bytes.size(), headerSize) : bytes.size());
    }
    std::string anyPiece(const std::string& bytes) {
        const std::size_t place = below(bytes.size());
        return bytes.substr(place, anyLength());
    }
    template <class Range>
    std::ranges::range_value_t<Range> const& anyOf(const Range& range) {
        return range[below(std::size(range))];
    }

    std::span<const std::string> seeds_;
    std::mt19937 random_;
};

}  // namespace folioport
