#pragma once

#include <filesystem>
#include <optional>
#include <stop_token>
#include <string>
#include <unordered_map>

#include "components/pdfreader/content/OutputDev.h"

namespace folioport::pdfreader {

class DrawingContext;
class PdfDocument;

/// Draws nothing, but writes each image, once and without its mask, into a numbered file: "0001.jpg", "0002.bmp" …
/// Files of those names are replaced; one that can't be written throws Failure. It must not outlive the documents.
class ExtractImageOutputDev final : public OutputDev {
public:
    struct Options {
        std::filesystem::path folder;  // without one nothing is written
        std::string prefix;            // before each number
        bool copyJpeg = true;          // keeps the bytes of a JPEG in gray or RGB that is no inline image
        bool countOnly = false;
    };

    explicit ExtractImageOutputDev(Options options, std::stop_token stop = {})
        : options_(std::move(options)), stop_(std::move(stop)) {}

    int imageCount() const { return imageCount_; }

    bool isYAxisDown() const override { return false; }
    bool wantsCharByChar() const override { return false; }
    bool wantsOnlyPictures() const override { return true; }
    bool interpretsType3Glyphs() const override { return false; }

    void paintImage(const GrState&, const GrImage& image) override;
    void endPage() override { metInline_.clear(); }

private:
    /// By their identities, which the copies keep from being used again.
    using Images = std::unordered_map<const void*, PdfObject>;

    /// Counts an image; nothing when it isn't to be written.
    std::optional<std::filesystem::path> nextFile(std::string_view extension);

    Options options_;
    std::stop_token stop_;
    int imageCount_ = 0;
    Images met_;
    Images metInline_;  // they own their bytes, so they stay only for a page
};

/// Writes the images of all pages into a folder, which is made if need be. Throws Failure and Cancelled.
void extractImages(const PdfDocument& document, DrawingContext& context, const std::filesystem::path& folder,
                   const std::string& prefix, std::stop_token stop = {});

}  // namespace folioport::pdfreader
