#pragma once

#include "components/pdfreader/filters/pictures/jpeg/Coefficients.h"

namespace folioport::pdfreader::jpeg {

/// Adds the data of the scan whose header was read last to the coefficients. In a scan of one component a unit is one
/// block.
class ScanDecoder {
public:
    ScanDecoder(Input& input, const Headers& headers, Coefficients& coefficients);

    bool isDone() const { return unitY_ == unitsDown_; }
    /// Decodes the next row of units; false on damage, after which the scan can't go on.
    bool decodeMcuRow();

private:
    struct Member {
        int component;
        int across;
        int down;
        const HuffmanTable& dcTable;
        const HuffmanTable& acTable;
        std::int16_t prediction = 0;
    };

    bool beginUnit();
    bool decodeUnit(Member& member, int unitX);
    bool decodeBlock(Member& member, Block& block);
    bool decodeProgressiveBlock(Member& member, Block& block);
    bool predictFirst(Member& member);
    bool decodeBand(const HuffmanTable& table, Block& block);
    bool refineBand(const HuffmanTable& table, Block& block);
    int refineUpToZero(Block& block, int index, int zerosToPass);

    Input& input_;
    const Headers& headers_;
    const Scan& scan_;
    Coefficients& coefficients_;
    std::vector<Member> members_;
    int unitsAcross_;
    int unitsDown_;
    int unitY_ = 0;
    int unitsSinceRestart_ = 0;
    int restarts_ = 0;
    int endOfBandRun_ = 0;  // blocks that get no new coefficients
};

}  // namespace folioport::pdfreader::jpeg
