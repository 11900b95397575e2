#pragma once

#include "components/rtf/reader/RtfAbstractReader.h"

namespace folioport::rtf {

/// Reads a group that holds data: hexadecimal digits, or bytes as they are behind `\binN`.
class HexReader : public RtfAbstractReader {
public:
    explicit HexReader(RtfReader& reader) : RtfAbstractReader(reader, true) {}

    void executeBytes(std::string_view digits) override;
    void executeBinary(std::string_view data) override { addData(data); }

protected:
    ~HexReader() = default;

    virtual void addData(std::string_view data) = 0;

private:
    int high_ = -1;  // the first digit of a byte that isn't complete
};

}  // namespace folioport::rtf
