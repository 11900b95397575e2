#include "components/html/COfficeHtmlFile.h"

#include "components/common/readOptions.h"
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

}  // namespace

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
