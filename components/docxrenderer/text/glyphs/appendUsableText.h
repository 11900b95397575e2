#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "platform/text/symbolFonts.h"

namespace folioport::docxrenderer {

/// Appends what a cluster's characters are in a document: letters for ligatures and presentation forms, a blank for all
/// white space, and nothing that XML forbids or that has no meaning outside its font.
void appendUsableText(std::string& text, std::string_view cluster, std::optional<SymbolFont> symbols);

}  // namespace folioport::docxrenderer
