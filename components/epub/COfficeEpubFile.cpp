#include "components/epub/COfficeEpubFile.h"

#include "components/common/formats/Archiver.h"
#include "components/epub/HtmlComponent.h"
#include "components/epub/reading/IsEpub.h"
#include "components/epub/reading/ReadContainer.h"
#include "components/epub/writing/ChapterWriter.h"
#include "components/epub/writing/RenderCoverPicture.h"
#include "components/epub/writing/completeDetails.h"
#include "platform/files/TemporaryFolder.h"

namespace folioport {

HRESULT COfficeEpubFile::SetCommandRenderer(const Ref<IKwDocumentRenderer>& renderer) {
    pages_ = renderer;
    return S_OK;
}

void COfficeEpubFile::load(const std::filesystem::path& sourceFile, const std::filesystem::path& destinationFolder,
                           const common::Options&) {
    if (!epub::IsEpub(sourceFile)) throw Failure(errorFileFormat, "the file is no EPUB book");
    const auto unpacked = TemporaryFolder::beside(destinationFolder);
    unpack(sourceFile, unpacked.path());
    const epub::Book book = epub::ReadContainer(unpacked.path());
    epub::HtmlComponent([&](std::int32_t progress) { reportOrAsk(progress); }).loadBook(book, destinationFolder);
}

void COfficeEpubFile::unpack(const std::filesystem::path& file, const std::filesystem::path& folder) try {
    common::Archiver([&](std::int32_t) { checkCancelled(); }).unpack(file, folder);
} catch (const Failure& failure) {
    if (failure.code() == errorFileAccess) throw;
    throw Failure(errorUnexpected, failure.text());  // it is a book, if a damaged one
}

void COfficeEpubFile::save(const std::filesystem::path& destinationFile, const std::filesystem::path& sourceFolder,
                           const common::Options& options) {
    const epub::EpubOptions wanted(options);
    const auto staging = TemporaryFolder::beside(sourceFolder);
    epub::EpubPackage package(staging.path(), wanted);

    const auto progress = [&](std::int32_t done) { reportOrAsk(done); };
    epub::ChapterWriter chapters(package, progress, stop());
    const BookDetails details = pages_ && wanted.fromPages
                                    ? chapters.writePages(*pages_, wanted.chapterForEachPage, sourceFolder)
                                    : chapters.writePivot(sourceFolder);
    const auto cover = pages_ && wanted.savesCover ? epub::RenderCoverPicture(*pages_, stop()) : std::nullopt;
    package.WritePackageFiles(epub::completeDetails(details, destinationFile), cover);
    common::Archiver([&](std::int32_t) { checkCancelled(); }).pack(staging.path(), destinationFile);
}

}  // namespace folioport
