#pragma once

#include <string>

namespace folioport::epub {

/// What tells a book from all others: a random UUID.
struct UniqueIdentifier {
    std::string bytes;
    std::string text;  // "urn:uuid:" and the bytes
};

UniqueIdentifier MakeUniqueIdentifier();

}  // namespace folioport::epub
