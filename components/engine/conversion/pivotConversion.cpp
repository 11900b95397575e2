#include "components/engine/conversion/pivotConversion.h"

#include "components/common/createOrFail.h"
#include "components/common/requireSuccess.h"
#include "interfaces/IOfficeDocxFile.h"
#include "platform/files/files.h"

namespace folioport::engine {

namespace {

/// The "AddObjects" element of a destination that can take paragraphs and links; empty when there is nothing to add.
std::string objectsToAdd(OfficeFileType source, const ConversionDestination& destination) {
    const bool canAdd = (fileType::isText(source) || fileType::isPicture(source)) &&
                        !fileType::isPaged(destination.type) && !fileType::isPicture(destination.type);
    const pugi::xml_node objects = destination.options.child("AddObjects");
    return canAdd && objects.first_child() ? markupOf(objects) : std::string();
}

/// The document's own pivot folder stays as it is, for the next destination.
void addObjects(const std::filesystem::path& pivotFolder, const std::filesystem::path& copy,
                const std::string& objects) {
    const auto component = common::createOrFail<IOfficeDocxFile>("COfficeDocxFile", errorAddObjects);
    if (CopyFolderRecursive(pivotFolder, copy) != 0) {
        throw Failure(errorAddObjects, "the unpacked document can't be copied");
    }
    common::requireSuccess(component->AddObjects(copy, objects), *component, "the paragraphs can't be added",
                           errorAddObjects);
}

}  // namespace

void convertFromPivot(SourceDocument& source, std::span<const ConversionDestination> destinations) {
    source.load(errorConversion);
    const std::filesystem::path pivotFolder = source.pivotFolder();
    for (const ConversionDestination& destination : destinations) {
        source.checkpoint();
        const std::string objects = pivotFolder.empty() ? "" : objectsToAdd(source.type(), destination);
        if (objects.empty()) {
            source.save(destination, pivotFolder, errorConversion);
        } else {
            const TemporaryFolder work = source.makeWorkFolder(errorAddObjects);
            addObjects(pivotFolder, work.path() / "pivot", objects);
            source.save(destination, work.path() / "pivot", errorConversion);
        }
    }
}

}  // namespace folioport::engine
