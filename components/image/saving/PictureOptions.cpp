#include "components/image/saving/PictureOptions.h"

#include <algorithm>

#include "platform/text/numbers.h"

namespace folioport::image {

namespace {

bool isOneFormat(OfficeFileType type) { return type >= fileType::jpeg && type <= fileType::png; }

}  // namespace

PictureOptions::PictureOptions(const common::Options& options, const std::filesystem::path& target) {
    type = leadingNumber(textOf(options["FileType"]));
    if (!isOneFormat(type)) type = fileType::ofExtension(target.extension().string());
    if (!isOneFormat(type)) type = fileType::jpeg;

    if (const auto number = parseNumber<int>(options["JPEGOptions"].attribute("quality").value())) {
        quality = std::clamp(*number, 1, 100);
    }
    const std::string_view name = options["TIFFOptions"].attribute("compression").value();
    if (name == "none") compression = graphics::TiffCompression::none;
    if (name == "fax") compression = graphics::TiffCompression::fax;
}

}  // namespace folioport::image
