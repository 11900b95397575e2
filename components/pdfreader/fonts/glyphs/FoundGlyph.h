#pragma once

#include <memory>
#include <string>

#include "interfaces/drawing/FontFile.h"

namespace folioport::pdfreader {

/// How a code is drawn and what it means.
struct FoundGlyph {
    std::shared_ptr<const FontFile> file;  // null in a Type 3 font
    std::uint32_t id = 0;
    float stretch = 1;
    bool embolden = false;
    bool slant = false;
    bool hasInk = false;
    bool hasOwnText = false;  // by ToUnicode, its name or its collection
    std::string text;         // empty only when it stands at another glyph
};

}  // namespace folioport::pdfreader
