#pragma once

#include <memory>

#include "graphics/raster/glyphs/SFont.h"
#include "graphics/raster/glyphs/SFontFileID.h"

namespace folioport::graphics {

/// A font program with the way from character codes to its glyphs. The fonts that are made of it share it.
class SFontFile : public std::enable_shared_from_this<SFontFile> {
public:
    virtual ~SFontFile() = default;

    const SFontFileID& id() const { return *id_; }
    virtual std::unique_ptr<SFont> createSizedFont(const SFontMatrix& glyphMatrix,
                                                   const SFontMatrix& fontMatrix) const = 0;

protected:
    explicit SFontFile(std::unique_ptr<SFontFileID> id) : id_(std::move(id)) {}

private:
    std::unique_ptr<SFontFileID> id_;
};

}  // namespace folioport::graphics
