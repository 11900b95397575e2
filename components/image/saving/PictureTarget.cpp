#include "components/image/saving/PictureTarget.h"

#include <deque>

#include "platform/files/BufferedFileWriter.h"
#include "platform/files/TargetFile.h"

namespace folioport::image {

namespace {

class TiffTarget : public PictureTarget {
public:
    TiffTarget(const std::filesystem::path& file, graphics::TiffCompression compression)
        : file_(file), writer_(file_), compression_(compression) {}

    PixelLimits limits() const override {
        const bool isFax = compression_ == graphics::TiffCompression::fax;
        return {graphics::longestTiffSide, Picture::bilevel, isFax ? Picture::bilevel : Picture::rgb};
    }

    PageStep encode(const PaintedPage& page, const std::stop_token& stop) override {
        return [this, encoded = graphics::encodeTiffPage(page.picture, compression_, page.resolution, stop)] {
            writer_.add(encoded);
        };
    }

    void commit() override { file_.commit(); }

private:
    TargetFile file_;
    graphics::TiffWriter writer_;
    graphics::TiffCompression compression_;
};

class FileForEachPage : public PictureTarget {
public:
    FileForEachPage(const std::filesystem::path& file, std::int32_t pageCount, const PictureOptions& options)
        : name_(file), pageCount_(pageCount), options_(options) {}

    PixelLimits limits() const override {
        switch (options_.type) {
            case fileType::png: return {graphics::longestPngSide, Picture::bilevel, Picture::rgba};
            case fileType::gif: return {graphics::longestGifSide, Picture::gray, Picture::rgb};
            case fileType::tga: return {graphics::longestTgaSide, Picture::gray, Picture::rgb};
            default: return {graphics::longestJpegSide, Picture::gray, Picture::rgb};
        }
    }

    PageStep encode(const PaintedPage& page, const std::stop_token& stop) override {
        return [this, bytes = bytesOf(page, stop)] {
            BufferedFileWriter writer(files_.emplace_back(nextName()));
            writer.Write(bytes);
            writer.close();
        };
    }

    void commit() override {
        for (TargetFile& file : files_) file.commit();
    }

private:
    std::string bytesOf(const PaintedPage& page, const std::stop_token& stop) const {
        switch (options_.type) {
            case fileType::png: return graphics::encodePng(page.picture, page.resolution, stop);
            case fileType::gif: return graphics::encodeGif(page.picture, stop);
            case fileType::tga: return graphics::encodeTga(page.picture, stop);
            default: return graphics::encodeJpeg(page.picture, options_.quality, page.resolution, stop);
        }
    }

    /// Where the name is a link, the pages go to the place that it stands for.
    std::filesystem::path nextName() const {
        if (pageCount_ == 1) return name_;
        std::string number = std::to_string(files_.size() + 1);
        number.insert(0, std::to_string(pageCount_).size() - number.size(), '0');
        std::filesystem::path file = followLinks(name_);
        return file.replace_filename(file.stem().string() + "-" + number + file.extension().string());
    }

    std::filesystem::path name_;
    std::int32_t pageCount_;
    PictureOptions options_;
    std::deque<TargetFile> files_;
};

}  // namespace

std::unique_ptr<PictureTarget> PictureTarget::open(const std::filesystem::path& file, std::int32_t pageCount,
                                                   const PictureOptions& options) {
    if (options.type == fileType::tiff) return std::make_unique<TiffTarget>(file, options.compression);
    return std::make_unique<FileForEachPage>(file, pageCount, options);
}

}  // namespace folioport::image
