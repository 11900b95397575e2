#pragma once

#include <functional>
#include <memory>
#include <pugixml.hpp>
#include <string>

#include "components/html/tree/rewriteTags.h"

namespace folioport::html {

/// The tree that a browser makes of UTF-8 text; what is in a template is left out. Throws Failure (errorFileFormat) for
/// markup that would take time or memory out of all proportion. `checkpoint` is called now and then, and may throw.
std::shared_ptr<pugi::xml_document> parseHtml(std::string text, EmptyTags emptyTags,
                                              const std::function<void()>& checkpoint);

}  // namespace folioport::html
