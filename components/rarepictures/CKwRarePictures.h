/*
 * Declares the component that reads and writes GIF and TIFF behind an interface, so that callers
 * needn't include the libraries doing the work. Decoding fills a FrameBuilder or returns a
 * Picture. The class has no fields of its own, and its methods are const, so no call here leaves
 * state for the next.
 */
#pragma once

#include "interfaces/IKwRarePictures.h"

namespace folioport {

class CKwRarePictures : public virtual IKwRarePictures {
public:
    void DecodeGif(std::string_view bytes, graphics::FrameBuilder& frame) const override;
    std::string EncodeGif(const Picture& picture, const std::stop_token& stop) const override;

    void DecodeTiff(std::string_view bytes, std::uint64_t position, graphics::FrameBuilder& frame) const override;
    Picture DecodeTiffPage(std::string_view bytes, std::uint64_t position, const std::stop_token& stop) const override;
    graphics::TiffPage EncodeTiffPage(const Picture& picture, graphics::TiffCompression compression,
                                      graphics::Resolution resolution, const std::stop_token& stop) const override;
    std::unique_ptr<TiffTarget> CreateTiff(const TargetFile& target) const override;
};

}  // namespace folioport
