#pragma once

#include <optional>
#include <string>

#include "components/common/formats/Options.h"

namespace folioport::txt {

inline constexpr int utf8Page = 65001;
inline constexpr int utf16Page = 1200;
inline constexpr int bigEndianUtf16Page = 1201;

/// The code page that the options of a load or save name, if any. Throws Failure (E_INVALIDARG) for an unknown one.
std::optional<int> chosenCodePage(const common::Options& options);

/// Its name for decodeText(); empty for an unknown one.
std::string encodingOf(int codePage);

}  // namespace folioport::txt
