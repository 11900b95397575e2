#pragma once

#include <string>

namespace folioport::epub {

/// What tells a book from all others: "urn:uuid:" and a random UUID.
std::string MakeUniqueIdentifier();

}  // namespace folioport::epub
