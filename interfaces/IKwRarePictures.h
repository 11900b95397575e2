#pragma once

#include <cstdint>
#include <memory>
#include <stop_token>
#include <string>
#include <string_view>

#include "interfaces/drawing/Picture.h"
#include "platform/files/TargetFile.h"
#include "platform/object/IUnknown.h"

namespace folioport {

namespace graphics {
class FrameBuilder;
enum class TiffCompression;
struct Resolution;
struct TiffPage;
}  // namespace graphics

/// GIF and TIFF files (class CKwRarePictures), for the functions of `graphics/pictures`, which tell what each does and
/// throws. It is a component, since both libraries bring seven more, which few documents need.
class IKwRarePictures : public virtual IUnknown {
public:
    class TiffTarget {
    public:
        virtual ~TiffTarget() = default;
        virtual void add(const graphics::TiffPage& page) = 0;
    };

    virtual void DecodeGif(std::string_view bytes, graphics::FrameBuilder& frame) const = 0;
    virtual std::string EncodeGif(const Picture& picture, const std::stop_token& stop) const = 0;

    /// The picture whose directory stands at `position`.
    virtual void DecodeTiff(std::string_view bytes, std::uint64_t position, graphics::FrameBuilder& frame) const = 0;
    virtual Picture DecodeTiffPage(std::string_view bytes, std::uint64_t position,
                                   const std::stop_token& stop) const = 0;
    virtual graphics::TiffPage EncodeTiffPage(const Picture& picture, graphics::TiffCompression compression,
                                              graphics::Resolution resolution, const std::stop_token& stop) const = 0;
    virtual std::unique_ptr<TiffTarget> CreateTiff(const TargetFile& target) const = 0;
};

}  // namespace folioport
