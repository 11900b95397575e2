#include "components/epub/reading/IsEpub.h"

#include "components/common/createOrFail.h"
#include "components/epub/ocf.h"
#include "interfaces/IOfficeUtils.h"

namespace folioport::epub {

bool IsEpub(const std::filesystem::path& file) {
    const auto utils = common::createOrFail<IOfficeUtils2>("COfficeUtils");
    std::string mediaType;
    return utils->LoadFileFromArchive(file, ocf::mediaTypeFile, mediaType) == S_OK &&
           mediaType.starts_with(ocf::bookMediaType);
}

}  // namespace folioport::epub
