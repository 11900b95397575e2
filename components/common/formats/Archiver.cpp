#include "components/common/formats/Archiver.h"

#include "components/common/createOrFail.h"
#include "components/common/requireSuccess.h"

namespace folioport::common {

Archiver::Archiver(std::function<void(std::int32_t)> report)
    : relay_(std::move(report)),
      utils_(createOrFail<IOfficeUtils>("COfficeUtils")),
      subscription_(utils_->Subscribe(relay_)) {}

void Archiver::unpack(const std::filesystem::path& file, const std::filesystem::path& folder) {
    requireSuccess(utils_->ExtractToDirectory(file, folder, std::nullopt, false), *utils_,
                   "the document can't be unpacked");
}

void Archiver::pack(const std::filesystem::path& folder, const std::filesystem::path& file) {
    requireSuccess(utils_->CompressFileOrDirectory(folder, file, -1), *utils_, "the document can't be packed");
}

}  // namespace folioport::common
