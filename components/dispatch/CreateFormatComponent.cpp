#include "components/dispatch/CreateFormatComponent.h"

#include <string>
#include <string_view>

#include "platform/object/Failure.h"
#include "platform/object/create.h"

namespace folioport::dispatch {

namespace {

struct FormatClass {
    OfficeFileType type;
    std::string_view className;
};

constexpr FormatClass formatClasses[] = {
    {fileType::docx, "COfficeDocxFile"}, {fileType::xlsx, "COfficeDocxFile"},  // unpacked as it is
    {fileType::doc, "COfficeDocFile"},   {fileType::odt, "COfficeOdtFile"},   {fileType::rtf, "CRtfFile"},
    {fileType::txt, "COfficeTxtFile"},   {fileType::html, "COfficeHtmlFile"}, {fileType::mht, "COfficeHtmlFile"},
    {fileType::epub, "COfficeEpubFile"}, {fileType::fb2, "CFB2File"},         {fileType::pptx, "COfficePptxFile"},
    {fileType::ppt, "COfficePptFile"},   {fileType::odp, "COfficeOdpFile"},   {fileType::xls, "COfficeXlsFile"},
    {fileType::pdf, "CPDFFile"},         {fileType::djvu, "COfficeDjVuFile"}, {fileType::xps, "CXPSFile"},
};

std::string_view classOf(OfficeFileType type) {
    if (fileType::isPicture(type)) return "COfficeImageFile";
    for (const FormatClass& format : formatClasses) {
        if (format.type == type) return format.className;
    }
    return {};
}

}  // namespace

Ref<IKwOfficeFileTemplate> CreateFormatComponent(OfficeFileType type) {
    const std::string_view className = classOf(type);
    if (auto component = create<IKwOfficeFileTemplate>(className)) return component;
    throw Failure(errorFileFormat,
                  whyNotCreated(className, "there is no component for " + std::string(fileType::nameOf(type))));
}

bool HasFormatComponent(OfficeFileType type) {
    // What unpacks a spreadsheet can't read it.
    if (fileType::isSpreadsheet(type) && !isInstalled("COfficeXlsxFile")) return false;
    return isInstalled(classOf(type));
}

}  // namespace folioport::dispatch
