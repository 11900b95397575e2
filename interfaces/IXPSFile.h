#pragma once

#include "interfaces/IKwDocumentRenderer.h"
#include "interfaces/IKwOfficeFileTemplate.h"

namespace folioport {

/// The XPS component (class CXPSFile): a load hands all pages to the document renderer and lets go of it.
class IXPSFile : public virtual IKwOfficeFileTemplate {
public:
    virtual HRESULT SetDocumentRenderer(const Ref<IKwDocumentRenderer>& renderer) = 0;
};

}  // namespace folioport
