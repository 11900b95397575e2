/*
 * Unpacks and packs documents through an Office utility component. Its result codes go through
 * requireSuccess, while its progress calls come back to OnProgress and on to the callback.
 */
#include "components/common/Archiver.h"

#include "components/common/createOrFail.h"
#include "components/common/requireSuccess.h"

namespace folioport::common {

// Members are made in the order of their declaration, so the callback is set before progress can
// arrive.
Archiver::Archiver(std::function<void(std::int32_t)> report)
    : report_(std::move(report)),
      utils_(createOrFail<IOfficeUtils>("COfficeUtils")),
      subscription_(utils_->Subscribe(*this)) {}

void Archiver::unpack(const std::filesystem::path& file, const std::filesystem::path& folder) {
    requireSuccess(utils_->ExtractToDirectory(file, folder, std::nullopt, false), *utils_,
                   "the document can't be unpacked");
}

void Archiver::pack(const std::filesystem::path& folder, const std::filesystem::path& file) {
    requireSuccess(utils_->CompressFileOrDirectory(folder, file, -1), *utils_, "the document can't be packed");
}

void Archiver::OnProgress(std::int32_t, std::int32_t percent, std::int16_t& cancel) {
    try {
        report_(percent);
    } catch (const Cancelled&) {
        // The component learns of the cancellation by this flag, not by an exception.
        cancel = 1;
    }
}

}  // namespace folioport::common
