#include "components/engine/conversion/picturesFolder.h"

#include <cerrno>

#include "components/common/createOrFail.h"
#include "components/common/requireSuccess.h"
#include "components/engine/conversion/directConversion.h"
#include "interfaces/IOfficeDocxFile.h"
#include "platform/files/XmlFileNames.h"
#include "platform/files/files.h"
#include "platform/object/Failure.h"

namespace folioport::engine {

namespace {

common::Options extractTo(const std::filesystem::path& folder, common::Options options) {
    options.add("ExtractOption").append_child("Images").append_attribute("path") =
        XmlFileNames::nameFor(folder).c_str();
    return options;
}

/// A source of pages has no pivot folder before it is rebuilt as a text.
void extractFromPages(SourceDocument& source, const std::filesystem::path& folder) {
    const TemporaryFolder work = source.makeWorkFolder(errorWorkFolder);
    const std::filesystem::path docx = work.path() / "document.docx";
    const std::filesystem::path package = work.path() / "package";
    std::filesystem::create_directory(package);
    source.save({docx, fileType::docx, {}}, {});
    const auto component = common::createOrFail<IOfficeDocxFile>("COfficeDocxFile");
    const std::string options = extractTo(folder, common::Options()).xml();
    common::requireSuccess(component->LoadFromFile(docx, package, options, source.stopToken()), *component,
                           "the pictures can't be taken out");
}

void extractPictures(SourceDocument& source, const std::filesystem::path& folder) {
    if (source.type() == fileType::pdf) {
        source.progress().setWindow(0, 1);
        loadSeparately(source, extractTo(folder, source.loadOptions()));
        return;
    }
    source.load();
    if (fileType::isPaged(source.type())) {
        extractFromPages(source, folder);
    } else {
        const auto component = common::createOrFail<IOfficeDocxFile>("COfficeDocxFile");
        common::requireSuccess(component->ExtractPictures(source.pivotFolder(), folder), *component,
                               "the pictures can't be taken out");
    }
}

}  // namespace

void makePicturesFolder(SourceDocument& source, const std::filesystem::path& folder) {
    std::error_code error;
    const bool isNew = std::filesystem::create_directory(folder, error);
    if (!std::filesystem::is_directory(folder))
        throw Failure(errorImagesFolder, fileFailure(folder, error ? error.value() : ENOTDIR).text());
    try {
        extractPictures(source, folder);
    } catch (...) {
        if (isNew) RemoveFileOrFolder(folder);
        throw;
    }
}

}  // namespace folioport::engine
