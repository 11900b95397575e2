#pragma once

#include "tests/fakes/COfficeTxtFile.h"

namespace folioport {

/// HTML and MHT, as a script.
class COfficeHtmlFile : public COfficeTxtFile {
public:
    COfficeHtmlFile() : COfficeTxtFile("COfficeHtmlFile") {}
};

}  // namespace folioport
