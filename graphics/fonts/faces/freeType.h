#pragma once

#include <ft2build.h>
#include FT_FREETYPE_H

#include <memory>
#include <new>

namespace folioport::graphics {

/// FreeType wants a library, with its faces, used by one thread at a time.
using FreeTypeLibrary = std::unique_ptr<FT_LibraryRec_, decltype(&FT_Done_FreeType)>;

inline FreeTypeLibrary startFreeType() {
    FT_Library library = nullptr;
    if (FT_Init_FreeType(&library) != 0) throw std::bad_alloc();
    return {library, FT_Done_FreeType};
}

}  // namespace folioport::graphics
