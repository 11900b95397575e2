#include "components/engine/conversion/sameFormatCopy.h"

#include "platform/files/TargetFile.h"
#include "platform/files/files.h"
#include "platform/object/Failure.h"

namespace folioport::engine {

namespace {

std::filesystem::path companionFolder(const std::filesystem::path& file) {
    return file.parent_path() / (file.stem().string() + "_files");
}

void copyCompanionFolder(const std::filesystem::path& source, const std::filesystem::path& destination) {
    std::error_code error;
    if (!std::filesystem::is_directory(source, error) || std::filesystem::equivalent(source, destination, error))
        return;
    if (CopyFolderRecursive(source, destination) != 0) {
        throw Failure(errorCopy, destination.string() + ": the folder can't be copied");
    }
}

}  // namespace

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
        TargetFile target(destination);
        copyFile(source, target, checkpoint);
        if (type == fileType::html) copyCompanionFolder(companionFolder(source), companionFolder(destination));
        target.commit();
    });
}

}  // namespace folioport::engine
