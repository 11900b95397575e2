#pragma once

#include "tests/fakes/COfficeTxtFile.h"

namespace folioport {

/// Older spreadsheets, as a script.
class COfficeXlsFile : public COfficeTxtFile {
public:
    COfficeXlsFile() : COfficeTxtFile("COfficeXlsFile") {}
};

}  // namespace folioport
