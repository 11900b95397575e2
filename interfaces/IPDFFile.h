#pragma once

#include <string>

#include "interfaces/AddParam.h"
#include "interfaces/IKwPagedFile.h"

namespace folioport {

/// The PDF component (class CPDFFile). A load with "CheckPassword" only looks whether the document opens; one with
/// "Display" hands its pages to the command renderer.
class IPDFFile : public virtual IKwPagedFile {
public:
    /// Makes a file of `<PDFEditor><Pages><Page width height><Image path x y width height/></Page></Pages><Outline/>
    /// </PDFEditor>`: JPEG files, in points from a page's upper left corner. It can't be cancelled.
    virtual HRESULT PDFFromXml(const std::filesystem::path& destinationFile, const std::string& sourceXml,
                               const std::string& xmlOptions) = 0;

    virtual HRESULT SetAddParam(const std::string& name, const AddParam& value) = 0;
    /// "Permissions" (4 printing, 8 changing, 16 copying) and "ImagesCount", both known after a load.
    virtual HRESULT GetAddParam(const std::string& name, AddParam& value) = 0;
};

}  // namespace folioport
