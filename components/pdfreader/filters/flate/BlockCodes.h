#pragma once

#include "components/pdfreader/filters/flate/bitReaders.h"

namespace folioport::pdfreader::flate {

/// The two Huffman codes of a compressed block.
struct BlockCodes {
    static constexpr int mostLiterals = 288;
    static constexpr int mostDistances = 30;

    static const BlockCodes& fixed();
    /// Reads the header of a block with codes of its own; false when it is damaged.
    bool readDynamicTables(ExactBits& bits);

    CodeTable<10, mostLiterals> literals;  // and lengths
    CodeTable<8, mostDistances> distances;
};

}  // namespace folioport::pdfreader::flate
