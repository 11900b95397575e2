#pragma once

#include <ft2build.h>
#include FT_FREETYPE_H

#include <memory>

#include "graphics/drawing/WorkOfThread.h"

namespace folioport::graphics {

/// FreeType wants a library, with its faces, used by one thread at a time.
using FreeTypeLibrary = std::unique_ptr<FT_LibraryRec_, int (*)(FT_LibraryRec_*)>;

FreeTypeLibrary startFreeType();

/// FT_Load_Glyph for a page that is drawn: a program of some bytes can run millions of steps.
inline FT_Error loadGlyph(FT_Face face, FT_UInt glyph, FT_Int32 flags) {
    return WorkOfThread::measure([&] { return FT_Load_Glyph(face, glyph, flags); });
}

}  // namespace folioport::graphics
