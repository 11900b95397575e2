#pragma once

#include "interfaces/IKwDocumentRenderer.h"
#include "interfaces/IKwOfficeFileTemplate.h"

namespace folioport {

/// A format component that works on pages: a load fills the renderer that it was given, a save writes the pages of it
/// (classes CPDFFile, COfficeEpubFile, COfficeDjVuFile, COfficeImageFile).
class IKwPagedFile : public virtual IKwOfficeFileTemplate {
public:
    virtual Ref<IKwDocumentRenderer> CommandRenderer() const = 0;
    virtual HRESULT SetCommandRenderer(const Ref<IKwDocumentRenderer>& renderer) = 0;
};

}  // namespace folioport
