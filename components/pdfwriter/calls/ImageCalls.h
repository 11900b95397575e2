/*
 * Loads images, and draws, inspects, masks and selects them. Loading an image makes it current,
 * and the other calls work on the current one; SetCurrentImage goes back to an earlier image by
 * its index. The error for a missing current image depends on the call: invalidObject for
 * ExecuteXObject, noCurrentImage for drawing and for reading the index, invalidImage for the
 * properties and masks.
 */
#pragma once

#include "components/pdfwriter/calls/WriterCore.h"

namespace folioport::pdfwriter {

/// The calls of IPDFWriter that load, change and draw images.
class ImageCalls : public virtual WriterCore {
public:
    /// Equal files give the same image.
    HRESULT LoadJpegFromFile(const std::filesystem::path& file) override;
    HRESULT LoadJpxFromFile(const std::filesystem::path& file, std::int32_t softMaskInData) override;
    /// The file has nothing but the samples, a byte each.
    HRESULT LoadImageFromFile(const std::filesystem::path& file, std::int32_t width, std::int32_t height,
                              std::int32_t colorSpace) override;
    /// Gray or RGB, of 1, 2, 4 or 8 bits; rows are padded to bytes.
    HRESULT LoadImageFromArray(std::span<const std::uint8_t> samples, std::int32_t width, std::int32_t height,
                               std::int32_t colorSpace, std::int32_t bitsPerComponent) override;
    HRESULT LoadImageFromInterface(const Ref<IUnknown>& frame, bool withAlpha) override;

    // Takes no position or size: the transformation in force on the page decides where the image
    // lands.
    HRESULT ExecuteXObject() override {
        return call([&] { page().ExecuteXObject(open().images.current(CPdfError::invalidObject).reference()); });
    }
    HRESULT DrawCurrentImage(double x, double y, double width, double height) override {
        return call([&] {
            const Reference current = open().images.current(CPdfError::noCurrentImage).reference();
            page().DrawImageAt(current, x, y, width, height);
        });
    }

    HRESULT GetImageBitsPerComponent(std::int32_t& bits) override {
        return call([&] { bits = image().GetBitsPerComponent(); });
    }
    HRESULT GetImageColorSpace(std::int32_t& colorSpace) override {
        return call([&] { colorSpace = static_cast<std::int32_t>(image().GetColorSpace()); });
    }
    HRESULT GetImageHeight(std::int32_t& height) override {
        return call([&] { height = image().GetHeight(); });
    }
    HRESULT GetImageWidth(std::int32_t& width) override {
        return call([&] { width = image().GetWidth(); });
    }
    // The limits are pairs of lowest and highest, each from 0 to 255. A pixel with all three
    // components in range is not painted, so 250 and 255 for each colour hide nearly white pixels.
    HRESULT SetImageColorMask(std::int32_t redMin, std::int32_t redMax, std::int32_t greenMin, std::int32_t greenMax,
                              std::int32_t blueMin, std::int32_t blueMax) override {
        return call([&] { image().SetColorMask({redMin, redMax, greenMin, greenMax, blueMin, blueMax}); });
    }
    // The mask is given by index and the current image receives it. As loading changes the current
    // image, load the mask first, keep its index, then load or select the image to be masked.
    HRESULT SetImageMaskImage(std::int32_t maskIndex) override {
        return call([&] { image().SetMaskImage(present(open().images.find(maskIndex), CPdfError::invalidImage)); });
    }

    HRESULT SetCurrentImage(std::int32_t index) override {
        return call([&] { open().images.select(index); });
    }
    HRESULT GetCurrentImageIndex(std::int32_t& index) override {
        return call([&] { open().images.readIndex(index, CPdfError::noCurrentImage); });
    }

private:
    DocumentImages& images() { return document().images(); }
    CPdfImage& image() { return open().images.current(CPdfError::invalidImage); }
    void addSamples(ImageData data, ColorSpace space);
    // addTo is called on an rvalue, so the data is spent afterwards; choose goes on with the
    // reference to the stored image.
    void add(ImageData data) { choose(std::move(data).addTo(document().objects())); }
    /// An image that was loaded before keeps its index.
    void choose(Reference image);
};

}  // namespace folioport::pdfwriter
