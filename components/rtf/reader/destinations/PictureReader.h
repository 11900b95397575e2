#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "components/rtf/modelNames.h"
#include "components/rtf/reader/destinations/HexReader.h"
#include "document/model/drawings/RtfShape.h"
#include "platform/files/BufferedFileWriter.h"

namespace folioport::rtf {

/// Reads `\pict`. The data goes to a temporary file; a shape without data or of an unknown kind gets no picture.
class PictureReader final : public HexReader {
public:
    PictureReader(RtfReader& reader, RtfShape& shape) : HexReader(reader), shape_(shape) {}

    bool ExecuteCommand(const Word& word, Number parameter) override;
    void ExitReader() override;

private:
    void addData(std::string_view data) override;
    void beginFile();
    std::string fileHeader() const;

    RtfShape& shape_;
    RtfPicture picture_;
    RtfPicture::TypeCode namedType_ = RtfPicture::None;
    std::string start_;  // the first bytes, which tell what the picture is
    std::unique_ptr<BufferedFileWriter> file_;
};

/// Reads `\pict` into a shape, which becomes the frame of a picture in the line. False when nothing was read.
bool readPicture(RtfReader& reader, RtfShape& shape);

/// Reads `\shppict`, a group round a picture.
class ShppictReader final : public RtfAbstractReader {
public:
    ShppictReader(RtfReader& reader, RtfShape& shape) : RtfAbstractReader(reader), shape_(shape) {}

    bool ExecuteCommand(const Word& word, Number) override {
        return word.id == "pict"_word && readPicture(reader_, shape_);
    }

private:
    RtfShape& shape_;
};

}  // namespace folioport::rtf
