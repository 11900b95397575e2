#pragma once

#include <string_view>

namespace folioport::html {

/// Whether a list of media is empty, or has one that a window on a screen meets. It is about as wide as paper.
bool isForScreen(std::string_view media);

/// Whether what stands behind "@supports" holds for this reader.
bool isSupported(std::string_view condition);

}  // namespace folioport::html
