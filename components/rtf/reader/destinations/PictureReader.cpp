/*
 * Streams picture data into a temporary file and puts the finished picture into a shape. The first
 * 64 bytes are held back in start_, because they settle the type and the file header that has to
 * be written ahead of them. Words that name the type, the goal size or the scale therefore count
 * only if they come before those bytes are complete. ExitReader() starts the file for shorter
 * data, completes the size of a bitmap and hands the picture over.
 */
#include "components/rtf/reader/destinations/PictureReader.h"

#include <algorithm>
#include <fstream>

#include "components/rtf/reader/RtfReader.h"
#include "components/rtf/reader/destinations/ShapeReader.h"
#include "components/rtf/words/fields.h"
#include "platform/files/littleEndian.h"
#include "platform/object/Failure.h"

namespace folioport::rtf {
namespace {

constexpr std::size_t startSize = 64;
constexpr std::size_t bitmapHeaderSize = 14;

// The file header that a bitmap lacks inside a document. Its size is filled in when the data is complete.
std::string bitmapHeader(std::string_view bitmap) {
    constexpr std::uint32_t oldHeaderSize = 12;
    constexpr std::uint32_t bitFields = 3;
    const std::uint32_t headerSize = numberAt(bitmap, 0, 4);
    const bool isOld = headerSize == oldHeaderSize;
    // The old header has narrower fields, so the depth lies at 10 instead of 14, and its colours
    // take three bytes instead of four.
    const std::uint32_t depth = numberAt(bitmap, isOld ? 10 : 14, 2);
    std::uint32_t colors = isOld ? 0 : numberAt(bitmap, 32, 4);
    // No colour count means a full palette up to 8 bits. With a 40-byte header and 8 bits that is
    // 256 colours, and the pixels begin at 14 + 40 + 256 * 4 = 1078; with 24 bits there is no
    // palette and they begin at 54.
    if (colors == 0 && depth <= 8) colors = 1u << depth;
    std::uint32_t offset = bitmapHeaderSize + headerSize + colors * (isOld ? 3 : 4);
    // Three masks of four bytes follow a 40-byte header here, before the pixels.
    if (headerSize == 40 && numberAt(bitmap, 16, 4) == bitFields) offset += 12;

    std::string header = "BM";
    // The first zero stands at byte 2 and is the size that ExitReader() overwrites.
    appendNumber(header, 0, 4);
    appendNumber(header, 0, 4);
    appendNumber(header, offset, 4);
    return header;
}

// What makes a metafile placeable: its box, in pixels of 96 to the inch.
std::string placeableHeader(std::int64_t right, std::int64_t bottom) {
    constexpr std::uint32_t key = 0x9AC6CDD7;
    constexpr std::uint32_t unitsPerInch = 96;
    std::string header;
    appendNumber(header, key, 4);
    for (const std::int64_t field : {std::int64_t{0}, std::int64_t{0}, std::int64_t{0}, right, bottom})
        appendNumber(header, field, 2);
    appendNumber(header, unitsPerInch, 2);
    appendNumber(header, 0, 4);
    std::uint32_t checksum = 0;
    // The checksum covers the ten 16-bit words before it, so it has to be computed after all other
    // fields are in place.
    for (std::size_t i = 0; i < header.size(); i += 2) checksum ^= numberAt(header, i, 2);
    appendNumber(header, checksum, 2);
    return header;
}

}  // namespace

bool PictureReader::ExecuteCommand(const Word& word, Number parameter) {
    switch (word.id) {
        case "picprop"_word: {
            ShapeReader properties(reader_, shape_);
            return reader_.StartSubReader(properties);
        }
        case "pngblip"_word: namedType_ = RtfPicture::Png; return true;
        case "jpegblip"_word: namedType_ = RtfPicture::Jpeg; return true;
        case "emfblip"_word: namedType_ = RtfPicture::Emf; return true;
        case "wmetafile"_word: namedType_ = RtfPicture::Wmf; return true;
        case "dibitmap"_word: namedType_ = RtfPicture::Bmp; return true;
        case "picscalex"_word:
            // A scale of zero or less is ignored and the earlier one stays, so the box of a
            // metafile can't shrink to nothing through it.
            if (parameter > 0) picture_.HorizontalScale = static_cast<double>(*parameter);
            return true;
        case "picscaley"_word:
            if (parameter > 0) picture_.VerticalScale = static_cast<double>(*parameter);
            return true;
        default: return setField(picture_, word, parameter);
    }
}

void PictureReader::addData(std::string_view data) {
    if (!file_) {
        // Only what start_ still lacks goes there: with 60 bytes held and 10 arriving, 4 complete
        // it and 6 go straight to the file.
        const std::size_t count = std::min(startSize - start_.size(), data.size());
        start_ += data.substr(0, count);
        data.remove_prefix(count);
        if (start_.size() < startSize) return;
        beginFile();
    }
    file_->Write(data);
}

// The first bytes decide the kind; the word of the group counts where they can't.
void PictureReader::beginFile() {
    picture_.Type = RtfPicture::GetPictureType(std::string_view(start_));
    if (picture_.Type == RtfPicture::None) picture_.Type = namedType_;
    const std::string header = fileHeader();
    picture_.File = reader_.newDataFile();
    file_ = std::make_unique<BufferedFileWriter>(picture_.File.path(), 64 * 1024);
    file_->Write(header);
    file_->Write(start_);
}

std::string PictureReader::fileHeader() const {
    constexpr int twipsPerPixel = 15;
    if (picture_.Type == RtfPicture::Bmp && !start_.starts_with("BM")) return bitmapHeader(start_);
    // The box needs both goal sizes; without them a metafile is written as it came.
    if (picture_.Type != RtfPicture::Wmf || !picture_.GoalWidth.has_value() || !picture_.GoalHeight.has_value())
        return {};
    const auto pixels = [](Number goal, double scale) {
        return static_cast<std::int64_t>(
            std::clamp(scale / 100 * static_cast<double>(*goal) / twipsPerPixel, 0.0, 32767.0));
    };
    return placeableHeader(pixels(picture_.GoalWidth, picture_.HorizontalScale),
                           pixels(picture_.GoalHeight, picture_.VerticalScale));
}

void PictureReader::ExitReader() {
    if (start_.empty()) return;
    // Data of fewer than 64 bytes never got as far as a file in addData().
    if (!file_) beginFile();
    const std::uint64_t size = file_->GetPosition();
    // The writer buffers, so it must be closed before the file is opened a second time to change
    // it.
    file_->close();
    if (picture_.Type == RtfPicture::Bmp) {
        std::string field;
        appendNumber(field, size);
        // Opening for reading as well keeps the content; output alone would truncate the file.
        std::fstream file(picture_.File.path(), std::ios::in | std::ios::out | std::ios::binary);
        file.seekp(2).write(field.data(), static_cast<std::streamsize>(field.size()));
        if (!file.flush()) throw Failure(errorFileAccess, picture_.File.path().string() + ": can't be written");
    }
    if (picture_.IsValid()) shape_.Picture = std::make_unique<RtfPicture>(std::move(picture_));
}

bool readPicture(RtfReader& reader, RtfShape& shape) {
    PictureReader picture(reader, shape);
    // Success means that the group was read, not that shape.Picture is set; callers have to look
    // at that themselves.
    if (!reader.StartSubReader(picture)) return false;
    shape.PictureHolder = true;
    shape.InLine = 1;
    shape.ShapeType = RtfShape::PictureFrame;
    shape.Wrap = RtfShape::NoWrap;
    shape.HorizontalRelation = RtfShape::CharacterOrLine;
    shape.VerticalRelation = RtfShape::CharacterOrLine;
    shape.HorizontalPosition = RtfShape::Absolute;
    shape.VerticalPosition = RtfShape::Absolute;
    return true;
}

}  // namespace folioport::rtf
