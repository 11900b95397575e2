#pragma once

#include <array>

#include "components/pdfreader/filters/PiecewiseFilter.h"

namespace folioport::pdfreader {

/// Decodes LZW codes of 9 to 12 bits.
class LZWStream final : public PiecewiseFilter {
public:
    /// With `earlyChange` codes grow by a bit one code sooner than they have to.
    LZWStream(std::unique_ptr<Stream> source, bool earlyChange)
        : PiecewiseFilter(std::move(source)), earlyChange_(earlyChange) {}

    StreamKind streamKind() const override { return streamLZW; }
    bool hasEarlyChange() const { return earlyChange_; }

private:
    static constexpr int clearCode = 256;
    static constexpr int endCode = 257;
    static constexpr int firstFreeCode = 258;
    static constexpr int codeLimit = 4097;
    static constexpr int noCode = -1;

    /// The sequence of another code, and one byte more.
    struct Entry {
        std::uint16_t length;
        std::uint16_t prefix;
        char last;
    };

    bool appendPiece(std::string& block) override;
    void reset() override;
    void resetDictionary();
    int takeCode();
    int lengthOf(int code) const { return code < clearCode ? 1 : entries_[code].length; }
    void expand(int code, std::string& block) const;

    bool earlyChange_;
    std::uint32_t bits_ = 0;
    int bitCount_ = 0;
    std::array<Entry, codeLimit> entries_;
    int nextCode_ = firstFreeCode;
    int previousCode_ = noCode;
};

}  // namespace folioport::pdfreader
