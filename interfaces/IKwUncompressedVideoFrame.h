#pragma once

#include <cstdint>
#include <span>

#include "platform/object/IUnknown.h"
#include "platform/object/Ref.h"
#include "platform/object/Result.h"

namespace folioport {

/// Data with a buffer of its own.
class IKwMediaData : public virtual IUnknown {
public:
    /// Sets how many bytes the buffer holds and allocates it.
    virtual HRESULT SetDataSize(std::int32_t size) = 0;
    virtual std::span<std::uint8_t> Buffer() = 0;
    virtual Ref<IKwMediaData> CreateDuplicate() const = 0;
};

/// An uncompressed picture (class CKwUncompressedVideoFrame). A pixel of 32 bits is blue, green, red and alpha. The
/// top row is always the first, whatever the high bit of the colour space says.
class IKwUncompressedVideoFrame : public virtual IKwMediaData {
public:
    static constexpr std::int32_t bgra = static_cast<std::int32_t>(0x80000040);

    /// The distance of two rows of a plane, in bytes.
    virtual std::int32_t Stride(std::int32_t plane) const = 0;
    virtual HRESULT SetStride(std::int32_t plane, std::int32_t stride) = 0;
    virtual std::int32_t ColorSpace() const = 0;
    virtual HRESULT SetColorSpace(std::int32_t colorSpace) = 0;
    virtual std::int32_t Width() const = 0;
    virtual HRESULT SetWidth(std::int32_t width) = 0;
    virtual std::int32_t Height() const = 0;
    virtual HRESULT SetHeight(std::int32_t height) = 0;
    virtual std::int32_t AspectRatioX() const = 0;
    virtual HRESULT SetAspectRatioX(std::int32_t ratio) = 0;
    virtual std::int32_t AspectRatioY() const = 0;
    virtual HRESULT SetAspectRatioY(std::int32_t ratio) = 0;
};

}  // namespace folioport
