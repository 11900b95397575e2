#pragma once

#include "interfaces/IOfficePresentationFile.h"
#include "tests/fakes/COfficeTxtFile.h"

namespace folioport {

/// A presentation of two slides, whatever the script says.
class COfficePptFile : public COfficeTxtFile, public virtual IOfficePresentationFile {
public:
    COfficePptFile() : COfficeTxtFile("COfficePptFile") {}

    HRESULT DrawingXml(std::string& xml) override {
        xml = "first slide\nsecond slide\n";
        return S_OK;
    }
};

}  // namespace folioport
