#pragma once

#include <string>

#include "interfaces/IKwOfficeFileTemplate.h"

namespace folioport {

/// A presentation component (classes COfficePptxFile, COfficePptFile, COfficeOdpFile).
class IOfficePresentationFile : public virtual IKwOfficeFileTemplate {
public:
    /// The slides of the last load, ready for the page holder.
    virtual HRESULT DrawingXml(std::string& xml) = 0;
};

}  // namespace folioport
