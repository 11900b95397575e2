/*
 * Records pages one by one while it loads and puts "EPUB" above saved pages.
 */
#pragma once

#include "interfaces/IOfficeEpubFile.h"
#include "tests/fakes/PagedFile.h"

namespace folioport {

class COfficeEpubFile : public PagedFile, public virtual IOfficeEpubFile {
public:
    COfficeEpubFile() : PagedFile("COfficeEpubFile", "EPUB", false) {}
};

}  // namespace folioport
