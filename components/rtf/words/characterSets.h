#pragma once

#include "components/rtf/modelNames.h"
#include "document/model/Number.h"
#include "platform/text/characterSets.h"

namespace folioport::rtf {

/// A font without a character set has the Western one.
inline int CharsetToCodepage(Number charset) { return codePageOfCharacterSet(charset.value_or(0)); }

}  // namespace folioport::rtf
