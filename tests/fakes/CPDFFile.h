#pragma once

#include "interfaces/IPDFFile.h"
#include "tests/fakes/PagedFile.h"

namespace folioport {

/// A file that begins with "%PDF-1.4 secret" opens with that password.
class CPDFFile : public PagedFile, public virtual IPDFFile {
public:
    CPDFFile() : PagedFile("CPDFFile", "%PDF-1.4", true) {}

    HRESULT PDFFromXml(const std::filesystem::path&, const std::string&, const std::string&) override {
        return errorUnexpected;
    }
    /// Printing is allowed; there are seven pictures.
    HRESULT GetAddParam(const std::string& name, AddParam& value) override;

protected:
    void load(const std::filesystem::path& sourceFile, const std::filesystem::path& destinationFolder,
              const common::Options& options) override;
};

}  // namespace folioport
