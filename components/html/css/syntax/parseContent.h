#pragma once

#include <optional>

#include "components/html/css/syntax/Token.h"
#include "components/html/css/values.h"

namespace folioport::html {

/// The value of "content"; null where it adds nothing that can be read, as the signs of an icon font. Nothing for a
/// wrong one.
std::optional<SharedList<ContentPart>> parseContent(Tokens value);

/// The value of "counter-reset" or "counter-increment", in which `usual` may be left out.
std::optional<SharedList<CounterChange>> parseCounters(Tokens value, std::int32_t usual);

}  // namespace folioport::html
