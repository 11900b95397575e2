/*
 * Records pages while it loads and puts "GIF89a" above saved pages.
 */
#pragma once

#include "tests/fakes/PagedFile.h"

namespace folioport {

class COfficeImageFile : public PagedFile {
public:
    COfficeImageFile() : PagedFile("COfficeImageFile", "GIF89a", false) {}
};

}  // namespace folioport
