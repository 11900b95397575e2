#include "components/html/COfficeHtmlFile.h"

#include "components/common/formats/readOptions.h"
#include "components/html/mime/packPage.h"
#include "components/html/reader/readPage.h"
#include "components/html/writer/savePage.h"
#include "interfaces/OfficeFileType.h"
#include "platform/text/numbers.h"

namespace folioport {
namespace {

/// The options tell, or else the file's name.
bool isArchive(const std::filesystem::path& file, const std::string& xmlOptions) {
    const auto options = common::readOptions(xmlOptions);
    const OfficeFileType type = options ? leadingNumber(textOf(options->root().child("FileType"))) : 0;
    return (type != 0 ? type : fileType::ofExtension(file.extension().string())) == fileType::mht;
}

/// The MHT file that a load is to write instead of a pivot folder.
std::optional<std::filesystem::path> packingTargetOf(const std::string& xmlOptions) {
    const auto options = common::readOptions(xmlOptions);
    const pugi::xml_node target = options ? options->root().child("NoStandartOpen") : pugi::xml_node();
    if (leadingNumber(target.attribute("destinationtype").value()) != fileType::mht) return std::nullopt;
    return target.attribute("destinationpath").value();
}

}  // namespace

void COfficeHtmlFile::load(const std::filesystem::path& sourceFile, const std::filesystem::path& destinationFolder,
                           const std::string& xmlOptions) {
    report(0);
    if (const auto target = packingTargetOf(xmlOptions)) {
        html::packPage(sourceFile, *target, [this] { checkCancelled(); });
        report(wholeProgress);
    } else {
        const auto read = isArchive(sourceFile, xmlOptions) ? html::readArchive : html::readPage;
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
                           const std::string& xmlOptions) {
    const auto saveAs = isArchive(destinationFile, xmlOptions) ? html::writer::saveArchive : html::writer::savePage;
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
