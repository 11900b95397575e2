#pragma once

#include "components/pdfreader/content/ContentCache.h"
#include "components/pdfreader/content/GrInterpreter.h"

namespace folioport::pdfreader {

/// The image whose dictionary begins at `start` of the text, as a stream that owns its bytes; a null object when the
/// text ends before its data.
Content::InlineImage readInlineImage(GrInterpreter& interpreter, std::string_view text, std::int64_t start);

}  // namespace folioport::pdfreader
