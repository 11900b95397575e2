#pragma once

#include "components/pdfreader/filters/fax/FaxRowDecoder.h"
#include "components/pdfreader/streams/FilterStream.h"

namespace folioport::pdfreader {

struct FaxParameters {
    std::int32_t k = 0;  // below 0 Group 4; 0 Group 3; above 0 Group 3 with two-dimensional rows
    bool endOfLine = false;
    bool encodedByteAlign = false;
    std::int32_t columns = 1728;
    std::int32_t rows = 0;
    bool endOfBlock = true;
    bool blackIs1 = false;
};

/// Decodes a fax of Group 3 or 4 into rows of one bit a pixel. A block is one row, so it never runs ahead of its
/// reader.
class CCITTFaxStream final : public FilterStream {
public:
    CCITTFaxStream(std::unique_ptr<Stream> source, const FaxParameters& parameters);

    StreamKind streamKind() const override { return streamCCITTFax; }
    const FaxParameters& parameters() const { return parameters_; }

private:
    Bytes nextBlock() override;
    void reset() override;

    bool findFirstRow();
    bool findNextRow();
    bool takeEndOfLine();
    bool searchEndOfLine();
    bool takeEndOfBlock();
    void readTag(bool followsEndOfLine);
    int soundRowsIf(bool hasTags);
    Bytes packRow();

    FaxParameters parameters_;
    FaxBitReader bits_;
    FaxRowDecoder decoder_;
    std::vector<std::uint8_t> row_;
    std::int64_t rowsDone_ = 0;
    bool hasNextRow_ = false;
    bool isTwoDimensional_ = false;  // the next row
    // Whether a bit before each row tells its kind. Where they write no ends of lines, some encoders leave it out and
    // make every K-th row one-dimensional.
    std::optional<bool> hasTags_;
};

}  // namespace folioport::pdfreader
