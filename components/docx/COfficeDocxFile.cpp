#include "components/docx/COfficeDocxFile.h"

#include <cerrno>
#include <cstdio>
#include <unordered_map>

#include "components/common/formats/Archiver.h"
#include "components/docx/appendObjects.h"
#include "components/docx/makePlainDocument.h"
#include "platform/files/PackageFolder.h"
#include "platform/files/TemporaryFolder.h"
#include "platform/files/XmlFileNames.h"
#include "platform/files/files.h"
#include "platform/text/utf8.h"

namespace folioport {

namespace {

/// Whether the name was free; an empty file has it then. Documents that are converted side by side may share a folder.
bool take(const std::filesystem::path& file) {
    if (std::FILE* const own = std::fopen(file.c_str(), "wx")) return std::fclose(own) == 0;
    if (errno != EEXIST) throw fileFailure(file, errno);
    return false;
}

}  // namespace

HRESULT COfficeDocxFile::AddObjects(const std::filesystem::path& pivotFolder, const std::string& xmlRequest) {
    return answer(pivotFolder, [&] { docx::appendObjects(pivotFolder, xmlRequest); });
}

HRESULT COfficeDocxFile::ExtractPictures(const std::filesystem::path& pivotFolder,
                                         const std::filesystem::path& picturesFolder) {
    return answer(pivotFolder, [&] { extractPictures(pivotFolder, picturesFolder); });
}

void COfficeDocxFile::extractPictures(const std::filesystem::path& pivotFolder,
                                      const std::filesystem::path& picturesFolder) {
    const PackageFolder package(pivotFolder);
    std::unordered_map<std::string, int> numbers;  // the last one tried for a name
    package.forEachPicture([&](const std::string& part) {
        checkCancelled();
        const std::filesystem::path file = package.fileOf(part);
        const std::filesystem::path wanted = picturesFolder / file.filename();
        int& number = numbers[wanted.filename().string()];
        while (!take(numberedName(wanted, number))) ++number;
        const std::filesystem::path copy = numberedName(wanted, number);
        try {
            copyFile(file, copy);
        } catch (...) {
            RemoveFileOrFolder(copy);  // half a picture
            throw;
        }
    });
}

void COfficeDocxFile::load(const std::filesystem::path& sourceFile, const std::filesystem::path& destinationFolder,
                           const common::Options& options) {
    common::Archiver([&](std::int32_t progress) { reportOrAsk(progress); }).unpack(sourceFile, destinationFolder);
    const auto picturesFolder =
        XmlFileNames::fileFor(options["ExtractOption"].child("Images").attribute("path").value());
    if (!picturesFolder.empty()) extractPictures(destinationFolder, picturesFolder);
}

void COfficeDocxFile::save(const std::filesystem::path& destinationFile, const std::filesystem::path& sourceFolder,
                           const common::Options&) {
    if (!std::filesystem::is_regular_file(sourceFolder / "[Content_Types].xml")) {
        throw Failure(errorFileFormat, "the package has no content types");
    }
    common::Archiver archiver([&](std::int32_t progress) { reportOrAsk(progress); });
    if (!equalIgnoringCase(destinationFile.extension().string(), ".docx") || !docx::needsOwnExtension(sourceFolder))
        return archiver.pack(sourceFolder, destinationFile);
    // The folder serves other targets too.
    const auto work = TemporaryFolder::beside(sourceFolder);
    const std::filesystem::path copy = work.path() / "document";
    if (CopyFolderRecursive(sourceFolder, copy) != 0) throw Failure(errorUnexpected, "the document can't be copied");
    docx::makePlainDocument(copy);
    archiver.pack(copy, destinationFile);
}

}  // namespace folioport
