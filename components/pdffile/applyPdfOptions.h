#pragma once

#include "components/pdffile/NewPdf.h"
#include "platform/xml/XmlDocument.h"

namespace folioport::pdffile {

/// The children "Outline" and "Encryption" of an element "PDFOptions", which may be missing.
void applyPdfOptions(const NewPdf& pdf, pugi::xml_node options);

/// That of the child "Outline", if there is one.
void addOutline(const NewPdf& pdf, pugi::xml_node parent);

}  // namespace folioport::pdffile
