#pragma once

#include "components/common/ResultKeeper.h"
#include "interfaces/IOfficeFOFile.h"

namespace folioport {

/// Writes a pivot folder as XSL-FO, in the vocabulary of docs/layout.md. The text names pictures and fonts by their
/// files in that folder.
class COfficeFOFile : public virtual IOfficeFOFile, public common::ResultKeeper {
public:
    HRESULT GetFOXml(const std::filesystem::path& pivotFolder, std::string& foXml, std::stop_token stop = {}) override;
    HRESULT WriteFOXml(const std::filesystem::path& pivotFolder,
                       const std::function<void(std::string piece, double share)>& take,
                       std::stop_token stop = {}) override;
};

}  // namespace folioport
