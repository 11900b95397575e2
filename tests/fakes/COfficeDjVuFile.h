/*
 * Records pages while it loads and puts "AT&TFORM" above saved pages.
 */
#pragma once

#include "tests/fakes/PagedFile.h"

namespace folioport {

class COfficeDjVuFile : public PagedFile {
public:
    COfficeDjVuFile() : PagedFile("COfficeDjVuFile", "AT&TFORM", false) {}
};

}  // namespace folioport
