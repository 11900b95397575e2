#include "components/dispatch/CreateFormatComponent.h"

#include <string>
#include <string_view>

#include "platform/object/Failure.h"
#include "platform/object/create.h"

namespace folioport::dispatch {

Ref<IKwOfficeFileTemplate> CreateFormatComponent(OfficeFileType type) {
    const std::string_view className = fileType::formatOf(type).component;
    if (auto component = create<IKwOfficeFileTemplate>(className)) return component;
    throw Failure(errorFileFormat,
                  whyNotCreated(className, "there is no component for " + std::string(fileType::nameOf(type))));
}

bool HasFormatComponent(OfficeFileType type) {
    // What unpacks a spreadsheet can't read it.
    if (fileType::isSpreadsheet(type) && !isInstalled("COfficeXlsxFile")) return false;
    return isInstalled(fileType::formatOf(type).component);
}

}  // namespace folioport::dispatch
