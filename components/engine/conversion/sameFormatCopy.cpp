#include "components/engine/conversion/sameFormatCopy.h"

#include "components/engine/conversion/copyPage.h"
#include "platform/files/TargetFile.h"
#include "platform/files/files.h"
#include "platform/object/Failure.h"

namespace folioport::engine {

bool changesDocument(OfficeFileType type, pugi::xml_node options) {
    const bool choosesPages = !options.child("DocumentPages").first_child().empty();
    if (type == fileType::txt && options.child("TXTOptions").child("Encoding")) return true;
    if (type == fileType::epub && options.child("EpubOptions").first_child()) return true;
    if (fileType::isText(type))
        return options.child("AddObjects") || (choosesPages && options.child("LoadInCommandRenderer"));
    if (choosesPages) return true;
    if (type == fileType::jpeg && options.child("JPEGOptions")) return true;
    if (type == fileType::tiff && options.child("TIFFOptions")) return true;
    if (fileType::isPicture(type)) return options.child("WaterMarks");
    if (fileType::isPaged(type)) return options.child("WaterMarks") || options.child("PDFOptions").first_child();
    return false;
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
