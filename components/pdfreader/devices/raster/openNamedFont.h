#pragma once

#include <string_view>

#include "graphics/raster/glyphs/SFontEngine.h"

namespace folioport::pdfreader {

class EngineSettings;

/// One of the standard fonts of letters, or Symbol, with the codes of WinAnsiEncoding: for text that no font of a PDF
/// describes. Null for another name, and when its file can't be used.
std::shared_ptr<const graphics::SFontFile> openNamedFont(std::string_view name, const graphics::SFontEngine& engine,
                                                         const EngineSettings& settings);

}  // namespace folioport::pdfreader
