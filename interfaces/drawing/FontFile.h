#pragma once

#include <cstdint>
#include <filesystem>
#include <memory>
#include <string_view>

#include "platform/object/Lazy.h"

namespace folioport {

/// One face of a font program. It is immutable and shared; the same pointer is the same face.
struct FontFile {
    std::string_view bytes;             // any program that FreeType opens
    std::shared_ptr<const void> owner;  // keeps `bytes` alive
    std::int32_t faceIndex = 0;
    std::filesystem::path exportedPath;  // only of a PDF's font: where its reader wrote it; lives as long as this

    struct Opened {
        virtual ~Opened() = default;
    };
    Lazy<Opened> opened;  // what graphics/fonts has read of the program; it ends with the file
};

}  // namespace folioport
