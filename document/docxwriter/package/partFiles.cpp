#include "document/docxwriter/package/partFiles.h"

#include "platform/files/BufferedFileWriter.h"
#include "platform/files/files.h"
#include "platform/object/Failure.h"

namespace folioport::document {

void makeFolder(const std::filesystem::path& folder) {
    std::error_code error;
    std::filesystem::create_directory(folder, error);
    if (error) throw fileFailure(folder, error.value());
}

void writePart(const std::filesystem::path& file, std::string_view text) {
    BufferedFileWriter writer(file);
    writer.Write(xmlDeclaration);
    writer.Write(text);
    writer.close();
}

void storeFile(const DataFile& source, const std::filesystem::path& target) {
    std::error_code error;
    std::filesystem::remove(target, error);
    if (source.isTemporary()) {
        // A second name moves the file without a copy, since its owner soon removes the first. Until then the file can
        // be stored again: pages may share a header.
        std::filesystem::create_hard_link(source.path(), target, error);
        if (!error) return;
    }
    copyFile(source.path(), target);
}

}  // namespace folioport::document
