#include "components/pdffile/addDescribedPage.h"

#include "platform/object/Failure.h"
#include "platform/text/numbers.h"

namespace folioport::pdffile {

namespace {

double lengthIn(pugi::xml_node element, const char* attribute) {
    return leadingReal(element.attribute(attribute).value());
}

}  // namespace

std::shared_ptr<XmlDocument> readDescription(const std::string& xml) try {
    const auto description = XmlDocument::parse(xml);
    const std::string_view root = description->root().name();
    return root.find("PDFEditor") != std::string_view::npos ? description : nullptr;
} catch (const Failure&) {
    return nullptr;
}

void addDescribedPage(const NewPdf& pdf, pugi::xml_node page) {
    const double pageHeight = lengthIn(page, "height");
    pdf.check(pdf->AddNewPage());
    pdf.check(pdf->SetPageHeight(pageHeight));
    pdf.check(pdf->SetPageWidth(lengthIn(page, "width")));
    for (const pugi::xml_node image : page.children("Image")) {
        const double height = lengthIn(image, "height"), bottom = pageHeight - lengthIn(image, "y") - height;
        pdf.check(pdf->LoadJpegFromFile(image.attribute("path").value()));
        pdf.check(pdf->DrawCurrentImage(lengthIn(image, "x"), bottom, lengthIn(image, "width"), height));
    }
}

}  // namespace folioport::pdffile
