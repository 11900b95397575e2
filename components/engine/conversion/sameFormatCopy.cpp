#include "components/engine/conversion/sameFormatCopy.h"

#include "components/engine/conversion/copyPage.h"
#include "platform/files/TargetFile.h"
#include "platform/files/files.h"
#include "platform/object/Failure.h"

namespace folioport::engine {

bool changesDocument(OfficeFileType type, pugi::xml_node options) {
    const pugi::xml_node own = options.child(fileType::formatOf(type).options);
    if (own.first_child() || own.first_attribute()) return true;
    const bool choosesPages = !options.child("DocumentPages").first_child().empty();
    if (fileType::isText(type))
        return options.child("AddObjects") || (choosesPages && options.child("LoadInCommandRenderer"));
    return choosesPages || options.child("WaterMarks");
}

void copyDocument(const std::filesystem::path& source, const std::filesystem::path& destination, OfficeFileType type,
                  const std::function<void()>& checkpoint) {
    std::error_code error;
    if (std::filesystem::equivalent(source, destination, error)) return;
    withCode(errorCopy, [&] {
        if (type == fileType::html) return copyPage(source, destination, checkpoint);
        TargetFile target(destination);
        copyFile(source, target, checkpoint);
        target.commit();
    });
}

}  // namespace folioport::engine
