#pragma once

#include <filesystem>

#include "document/model/Number.h"

namespace folioport::document {

/// A file that holds the data of a picture or an object. A temporary file is removed with its owner.
class DataFile {
public:
    DataFile() = default;
    explicit DataFile(std::filesystem::path path, bool temporary = false)
        : path_(std::move(path)), temporary_(temporary) {}
    DataFile(DataFile&& other) noexcept;
    DataFile& operator=(DataFile&& other) noexcept;
    ~DataFile();

    const std::filesystem::path& path() const { return path_; }
    bool empty() const { return path_.empty(); }
    /// A temporary file may be moved away; any other must be copied.
    bool isTemporary() const { return temporary_; }

private:
    std::filesystem::path path_;
    bool temporary_ = false;
};

inline constexpr std::int64_t twipsPerPixel = 15;  // at 96 dots per inch

struct RtfPicture {
    enum TypeCode { None, Png, Jpeg, Emf, Wmf, PlaceableWmf, Bmp, Gif, Tiff };

    TypeCode Type = None;
    Number Width;      // in units of the picture: 1/100 mm for metafiles, else pixels
    Number GoalWidth;  // twips, as the crops
    Number Height;
    Number GoalHeight;
    double HorizontalScale = 100;  // percent
    double VerticalScale = 100;
    Number Scaled;
    Number CropLeft;
    Number CropTop;
    Number CropRight;
    Number CropBottom;
    DataFile File;

    bool IsValid() const { return Type != None && !File.empty(); }
    /// What the first bytes of a file say. A file that can't be read is None.
    static TypeCode GetPictureType(const std::filesystem::path& file);
    static TypeCode GetPictureType(std::string_view firstBytes);
};

}  // namespace folioport::document
