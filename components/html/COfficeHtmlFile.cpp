#include "components/html/COfficeHtmlFile.h"

#include "components/html/mime/packPage.h"
#include "components/html/reader/readPage.h"
#include "components/html/writer/savePage.h"
#include "interfaces/OfficeFileType.h"
#include "platform/files/XmlFileNames.h"
#include "platform/text/numbers.h"

namespace folioport {
namespace {

/// The options tell, or else the file's name.
bool isArchive(const std::filesystem::path& file, const common::Options& options) {
    const OfficeFileType type = leadingNumber(textOf(options["FileType"]));
    return (type != 0 ? type : fileType::ofExtension(file.extension().string())) == fileType::mht;
}

/// The MHT file that a load is to write instead of a pivot folder.
std::optional<std::filesystem::path> packingTargetOf(const common::Options& options) {
    const pugi::xml_node target = options["NoStandartOpen"];
    if (leadingNumber(target.attribute("destinationtype").value()) != fileType::mht) return std::nullopt;
    return XmlFileNames::fileFor(target.attribute("destinationpath").value());
}

}  // namespace

void COfficeHtmlFile::load(const std::filesystem::path& sourceFile, const std::filesystem::path& destinationFolder,
                           const common::Options& options) {
    report(0);
    if (const auto target = packingTargetOf(options)) {
        html::packPage(sourceFile, *target, [this] { checkCancelled(); });
        report(wholeProgress);
    } else {
        const auto read = isArchive(sourceFile, options) ? html::readArchive : html::readPage;
        read(sourceFile, destinationFolder, [this](std::int32_t progress) { reportOrAsk(progress); });
    }
}

HRESULT COfficeHtmlFile::LoadBook(const std::filesystem::path& bookFolder, const std::vector<BookItem>& items,
                                  const BookDetails& details, const std::filesystem::path& pivotFolder) {
    return answer(pivotFolder, [&] {
        html::readBook(bookFolder, items, details, pivotFolder,
                       [this](std::int32_t progress) { reportOrAsk(progress); });
    });
}

void COfficeHtmlFile::save(const std::filesystem::path& destinationFile, const std::filesystem::path& sourceFolder,
                           const common::Options& options) {
    const auto saveAs = isArchive(destinationFile, options) ? html::writer::saveArchive : html::writer::savePage;
    saveAs(destinationFile, sourceFolder, [this](std::int32_t progress) { reportOrAsk(progress); });
}

HRESULT COfficeHtmlFile::SaveChapter(const std::filesystem::path& chapterFile, const std::filesystem::path& pivotFolder,
                                     BookDetails& details) {
    return answer(pivotFolder, [&] {
        details = html::writer::saveChapter(chapterFile, pivotFolder,
                                            [this](std::int32_t progress) { reportOrAsk(progress); });
    });
}

}  // namespace folioport
