#pragma once

#include <vector>

#include "interfaces/IKwUncompressedVideoFrame.h"

namespace folioport {

/// A picture in memory, with one plane.
class CKwUncompressedVideoFrame : public IKwUncompressedVideoFrame {
public:
    HRESULT SetDataSize(std::int32_t size) override;
    std::span<std::uint8_t> Buffer() override { return buffer_; }
    Ref<IKwMediaData> CreateDuplicate() const override;

    std::int32_t Stride(std::int32_t plane) const override { return plane == 0 ? format_.stride : 0; }
    HRESULT SetStride(std::int32_t plane, std::int32_t stride) override {
        return plane == 0 ? setLength(format_.stride, stride) : E_INVALIDARG;
    }
    std::int32_t ColorSpace() const override { return format_.colorSpace; }
    HRESULT SetColorSpace(std::int32_t colorSpace) override;
    std::int32_t Width() const override { return format_.width; }
    HRESULT SetWidth(std::int32_t width) override { return setLength(format_.width, width); }
    std::int32_t Height() const override { return format_.height; }
    HRESULT SetHeight(std::int32_t height) override { return setLength(format_.height, height); }
    std::int32_t AspectRatioX() const override { return format_.aspectRatioX; }
    HRESULT SetAspectRatioX(std::int32_t ratio) override { return setLength(format_.aspectRatioX, ratio); }
    std::int32_t AspectRatioY() const override { return format_.aspectRatioY; }
    HRESULT SetAspectRatioY(std::int32_t ratio) override { return setLength(format_.aspectRatioY, ratio); }

private:
    struct Format {
        std::int32_t colorSpace = bgra;
        std::int32_t width = 0, height = 0, stride = 0;
        std::int32_t aspectRatioX = 0, aspectRatioY = 0;
    };

    static HRESULT setLength(std::int32_t& field, std::int32_t length);

    Format format_;
    std::vector<std::uint8_t> buffer_;
};

}  // namespace folioport
