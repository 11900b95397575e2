#pragma once

#include "interfaces/IOfficeFOFile.h"

namespace folioport {

/// Its "XSL-FO" is the text of the pivot folder, one paragraph a line.
class COfficeFOFile : public IOfficeFOFile {
public:
    HRESULT GetFOXml(const std::filesystem::path& pivotFolder, std::string& foXml, std::stop_token stop) override;
};

}  // namespace folioport
