#pragma once

#include <deque>
#include <filesystem>
#include <memory>
#include <stop_token>
#include <string>
#include <unordered_map>

#include "components/pdfwriter/file/Inflater.h"
#include "components/pdfwriter/pictures/CPdfImage.h"
#include "graphics/drawing/Workload.h"
#include "interfaces/drawing/Picture.h"

namespace folioport::pdfwriter {

/// The images of one document, which live as long as it does. Equal pictures and equal files give the same image. What
/// fails throws, and adds nothing.
class DocumentImages {
public:
    explicit DocumentImages(CPdfXref& objects) : objects_(objects) {}

    /// The picture isn't kept alive.
    CPdfImage& imageOf(const std::shared_ptr<const Picture>& picture, const std::stop_token& stop = {},
                       const graphics::Workload& work = {});

    CPdfImage& LoadJpegFromFile(const std::filesystem::path& file);
    CPdfImage& LoadJpxFromFile(const std::filesystem::path& file, std::int32_t softMaskInData);
    /// The file has nothing but the samples, a byte each.
    CPdfImage& LoadImageFromFile(const std::filesystem::path& file, std::int32_t width, std::int32_t height,
                                 ColorSpace space);
    /// Gray or RGB, of 1, 2, 4 or 8 bits; rows are padded to bytes.
    CPdfImage& LoadImageFromArray(std::string_view samples, std::int32_t width, std::int32_t height, ColorSpace space,
                                  std::int32_t bits);

private:
    struct KnownPicture {
        std::weak_ptr<const Picture> picture;
        CPdfImage* image = nullptr;
    };

    /// The image of a picture with the same content, or else a new one of what `make` answers.
    CPdfImage& findOrAdd(const Picture& picture, const auto& make);
    CPdfImage& addSamples(ImageData data, ColorSpace space);
    CPdfImage& add(ImageData data) { return images_.emplace_back(objects_, std::move(data)); }

    CPdfXref& objects_;
    Inflater inflater_;
    std::deque<CPdfImage> images_;
    std::unordered_map<const Picture*, KnownPicture> byPointer_;
    std::unordered_map<std::string, CPdfImage*> byDigest_;
};

}  // namespace folioport::pdfwriter
