#pragma once

#include <string>

#include "interfaces/IKwAddParams.h"
#include "interfaces/IKwPagedFile.h"

namespace folioport {

/// The PDF component (class CPDFFile). A load with "CheckPassword" only looks whether the document opens; one with
/// "Display" hands its pages to the command renderer. After a load it answers the add-params "Permissions" (4 printing,
/// 8 changing, 16 copying) and "ImagesCount".
class IPDFFile : public virtual IKwPagedFile, public virtual IKwAddParams {
public:
    /// Makes a file of `<PDFEditor><Pages><Page width height><Image path x y width height/></Page></Pages><Outline/>
    /// </PDFEditor>`: JPEG files, in points from a page's upper left corner. It can't be cancelled.
    virtual HRESULT PDFFromXml(const std::filesystem::path& destinationFile, const std::string& sourceXml,
                               const std::string& xmlOptions) = 0;
};

}  // namespace folioport
