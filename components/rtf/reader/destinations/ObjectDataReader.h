#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "components/rtf/modelNames.h"
#include "components/rtf/reader/destinations/HexReader.h"
#include "document/model/drawings/RtfPicture.h"
#include "platform/files/BufferedFileWriter.h"

namespace folioport::rtf {

/// Reads `\objdata`, the record of an embedded object, and makes a compound file of its data.
class ObjectDataReader final : public HexReader {
public:
    using HexReader::HexReader;

    void ExitReader() override;

    /// Empty when the record is damaged or a link.
    DataFile takeFile() { return std::move(file_); }
    const std::string& className() const { return className_; }

private:
    void addData(std::string_view data) override;
    bool parseHeader();
    void writeData(std::string_view data);

    std::string buffer_;  // the record up to its data; then data that isn't a compound file
    bool inHeader_ = true;
    std::string className_;
    std::uint64_t dataLeft_ = 0;
    std::unique_ptr<BufferedFileWriter> writer_;  // for data that is a compound file
    DataFile file_;
};

}  // namespace folioport::rtf
