#include "components/engine/conversion/sameFormatCopy.h"

#include "platform/files/TargetFile.h"
#include "platform/files/files.h"
#include "platform/object/Failure.h"
#include "platform/xml/XmlDocument.h"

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

bool changesDocument(OfficeFileType type, const std::string& options) {
    if (options.empty()) return false;
    const auto document = XmlDocument::parse("<Options>" + options + "</Options>");
    const pugi::xml_node root = document->root();
    const bool choosesPages = !root.child("DocumentPages").first_child().empty();
    if (type == fileType::txt && root.child("TXTOptions").child("Encoding")) return true;
    if (type == fileType::epub && root.child("EpubOptions").first_child()) return true;
    if (fileType::isText(type))
        return root.child("AddObjects") || (choosesPages && root.child("LoadInCommandRenderer"));
    if (choosesPages) return true;
    if (type == fileType::jpeg && root.child("JPEGOptions")) return true;
    if (type == fileType::tiff && root.child("TIFFOptions")) return true;
    if (fileType::isPicture(type)) return root.child("WaterMarks");
    if (fileType::isPaged(type)) return root.child("WaterMarks") || root.child("PDFOptions").first_child();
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
