#include <algorithm>
#include <cerrno>

#include "components/rarepictures/CKwRarePictures.h"
#include "components/rarepictures/tiff/TiffFile.h"
#include "graphics/pictures/encodePicture.h"
#include "graphics/pictures/encoders/requireEncodable.h"
#include "graphics/pictures/tiff/TiffWriter.h"

namespace folioport {

using namespace graphics;
using namespace rarepictures;

namespace {

std::size_t rowsPerStrip(const TiffPage& page) {
    constexpr std::size_t stripSize = 256 * 1024;
    const std::size_t height = page.shape.height;
    // Fax programs expect a page in one piece.
    if (page.compression == TiffCompression::fax) return height;
    return std::clamp<std::size_t>(stripSize / page.shape.rowSize(), 1, height);
}

int compressionCode(TiffCompression compression) {
    switch (compression) {
        case TiffCompression::lzw: return COMPRESSION_LZW;
        case TiffCompression::fax: return COMPRESSION_CCITTFAX4;
        case TiffCompression::none: break;
    }
    return COMPRESSION_NONE;
}

void setTags(TIFF* tiff, const TiffPage& page) {
    const bool isBilevel = page.shape.format == Picture::bilevel;
    const bool isRgb = page.shape.format == Picture::rgb;
    TIFFSetField(tiff, TIFFTAG_IMAGEWIDTH, page.shape.width);
    TIFFSetField(tiff, TIFFTAG_IMAGELENGTH, page.shape.height);
    TIFFSetField(tiff, TIFFTAG_BITSPERSAMPLE, isBilevel ? 1 : 8);
    TIFFSetField(tiff, TIFFTAG_SAMPLESPERPIXEL, isRgb ? 3 : 1);
    TIFFSetField(tiff, TIFFTAG_PHOTOMETRIC,
                 isBilevel ? PHOTOMETRIC_MINISWHITE
                 : isRgb   ? PHOTOMETRIC_RGB
                           : PHOTOMETRIC_MINISBLACK);
    TIFFSetField(tiff, TIFFTAG_PLANARCONFIG, PLANARCONFIG_CONTIG);
    TIFFSetField(tiff, TIFFTAG_ROWSPERSTRIP, static_cast<std::uint32_t>(rowsPerStrip(page)));
    TIFFSetField(tiff, TIFFTAG_COMPRESSION, compressionCode(page.compression));
    if (page.compression == TiffCompression::lzw && isRgb) TIFFSetField(tiff, TIFFTAG_PREDICTOR, PREDICTOR_HORIZONTAL);
    if (page.resolution.isKnown()) {
        TIFFSetField(tiff, TIFFTAG_RESOLUTIONUNIT, RESUNIT_INCH);
        TIFFSetField(tiff, TIFFTAG_XRESOLUTION, page.resolution.x);
        TIFFSetField(tiff, TIFFTAG_YRESOLUTION, page.resolution.y);
    }
}

class TiffTarget : public IKwRarePictures::TiffTarget {
public:
    explicit TiffTarget(const TargetFile& target) : name_(target.target()), file_(target.path()) {}

    void add(const TiffPage& page) override {
        errno = 0;
        setTags(file_, page);
        for (std::uint32_t index = 0; const std::string& strip : page.strips) {
            require(TIFFWriteRawStrip(file_, index++, const_cast<char*>(strip.data()), std::ssize(strip)) >= 0);
        }
        require(TIFFWriteDirectory(file_));
    }

private:
    void require(bool isWritten) const {
        // Without a reason from the system, the file has reached the 4 GB that the format takes.
        if (!isWritten) throw fileFailure(name_, errno != 0 ? errno : EFBIG);
    }

    const std::filesystem::path name_;
    const TiffFile file_;
};

}  // namespace

TiffPage CKwRarePictures::EncodeTiffPage(const Picture& picture, TiffCompression compression, Resolution resolution,
                                         const std::stop_token& stop) const {
    requireEncodable(picture, {Picture::bilevel, Picture::gray, Picture::rgb}, longestTiffSide, "TIFF");
    TiffPage page{{picture.format, picture.width, picture.height}, compression, resolution};
    std::string output;
    const TiffFile tiff(output);
    setTags(tiff, page);
    const std::size_t size = picture.rowSize() * picture.height;
    const std::size_t stripSize = picture.rowSize() * rowsPerStrip(page);
    for (std::size_t start = 0; start < size; start += stripSize) {
        if (stop.stop_requested()) throw Cancelled();
        std::string rows = picture.bytes.substr(start, std::min(stripSize, size - start));
        if (picture.format == Picture::bilevel) {
            for (char& byte : rows) byte = static_cast<char>(~byte);
        }
        const std::size_t before = output.size();
        if (TIFFWriteEncodedStrip(tiff, page.strips.size(), rows.data(), std::ssize(rows)) < 0) {
            throw Failure(errorUnexpected, "a picture can't be written as TIFF");
        }
        page.strips.push_back(output.substr(before));
    }
    return page;
}

std::unique_ptr<IKwRarePictures::TiffTarget> CKwRarePictures::CreateTiff(const TargetFile& target) const {
    return std::make_unique<folioport::TiffTarget>(target);
}

}  // namespace folioport
