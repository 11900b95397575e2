#pragma once

#include "components/pdffile/NewPdf.h"
#include "platform/xml/XmlDocument.h"

// The descriptions that IPDFFile::PDFFromXml takes.

namespace folioport::pdffile {

/// Empty for a text that is no XML, or has another root.
std::shared_ptr<XmlDocument> readDescription(const std::string& xml);

void addDescribedPage(const NewPdf& pdf, pugi::xml_node page);

}  // namespace folioport::pdffile
