#pragma once

#include <string>
#include <string_view>

namespace folioport::html::writer {

/// A link's address without its fragment, as it may stand in `href`; empty for one that is unsafe or no address at all.
std::string linkAddress(std::string_view resource);

/// Percent-encodes what an address or its fragment can't hold. What is encoded already stays so.
std::string encodedForAddress(std::string_view text);

}  // namespace folioport::html::writer
