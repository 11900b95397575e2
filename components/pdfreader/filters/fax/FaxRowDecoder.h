#pragma once

#include <vector>

#include "components/pdfreader/filters/fax/FaxBitReader.h"

namespace folioport::pdfreader {

/// Decodes the rows of a fax or an MMR bitmap, one after the other. Each comes out whole, whatever its codes were.
class FaxRowDecoder {
public:
    explicit FaxRowDecoder(std::int32_t columns) : columns_(columns) {}

    /// A row that is too short ends before the code for the end of a line.
    void readOneDimensional(FaxBitReader& bits);
    void readTwoDimensional(FaxBitReader& bits);

    /// Whether the last row had right codes, for exactly its width.
    bool isSound() const { return isSound_; }
    /// Sets the bits of the last row's black pixels.
    void paint(std::span<std::uint8_t> row) const;

private:
    void beginRow();
    bool isBlack() const { return changes_.size() % 2 != 0; }
    bool countCode();
    bool readRun(FaxBitReader& bits, bool black);
    void changeAt(std::int32_t position);

    std::int32_t columns_;
    // Where the colour changes, beginning with white to black; rising, and at most the width.
    std::vector<std::int32_t> changes_;
    std::vector<std::int32_t> reference_;  // those of the row above, and the width a few times
    std::int32_t position_ = 0;            // -1 before the first code
    std::int32_t codesLeft_ = 0;
    bool isSound_ = true;
};

}  // namespace folioport::pdfreader
