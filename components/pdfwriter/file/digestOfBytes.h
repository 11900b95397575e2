#pragma once

#include <string>
#include <string_view>

namespace folioport::pdfwriter {

/// Equal only for equal bytes: by it, what a document has already is found again.
std::string digestOfBytes(std::string_view bytes);

}  // namespace folioport::pdfwriter
