#pragma once

#include <string_view>

namespace folioport::pdfreader {

/// The standard font that a name such as "Arial,Bold" stands for, whatever blanks it has; any other name itself.
std::string_view withoutAlias(std::string_view name);

/// A face of Courier, Times or Helvetica.
std::string_view standardFontLike(bool fixedWidth, bool serif, bool bold, bool italic);

}  // namespace folioport::pdfreader
