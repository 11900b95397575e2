#pragma once

#include <filesystem>

#include "components/epub/Book.h"

namespace folioport::epub {

/// The first package of an unpacked book. Throws Failure (errorUnexpected) when there is none, when it has no item to
/// read, or when one of them is encrypted.
Book ReadContainer(const std::filesystem::path& bookFolder);

}  // namespace folioport::epub
