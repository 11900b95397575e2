#pragma once

#include "tests/fakes/COfficeTxtFile.h"

namespace folioport {

/// Spreadsheets as HTML, as a script.
class COfficeXlsxFile : public COfficeTxtFile {
public:
    COfficeXlsxFile() : COfficeTxtFile("COfficeXlsxFile") {}
};

}  // namespace folioport
