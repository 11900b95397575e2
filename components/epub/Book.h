#pragma once

#include <filesystem>
#include <vector>

#include "interfaces/IOfficeHtmlFile.h"

namespace folioport::epub {

/// An unpacked book, as its package document describes it.
struct Book {
    std::filesystem::path folder;
    std::vector<BookItem> spineItems;  // in reading order
    BookDetails details;
};

}  // namespace folioport::epub
