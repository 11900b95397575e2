#include "components/image/saving/PictureOptions.h"

#include <algorithm>

#include "components/common/formats/readOptions.h"
#include "platform/text/numbers.h"

namespace folioport::image {

namespace {

bool isOneFormat(OfficeFileType type) { return type >= fileType::jpeg && type <= fileType::png; }

}  // namespace

PictureOptions::PictureOptions(const std::string& xml, const std::filesystem::path& target) {
    const auto document = common::readOptions(xml);
    const pugi::xml_node options = document ? document->root() : pugi::xml_node();

    type = leadingNumber(textOf(options.child("FileType")));
    if (!isOneFormat(type)) type = fileType::ofExtension(target.extension().string());
    if (!isOneFormat(type)) type = fileType::jpeg;

    if (const auto number = parseNumber<int>(options.child("JPEGOptions").attribute("quality").value())) {
        quality = std::clamp(*number, 1, 100);
    }
    const std::string_view name = options.child("TIFFOptions").attribute("compression").value();
    if (name == "none") compression = graphics::TiffCompression::none;
    if (name == "fax") compression = graphics::TiffCompression::fax;
}

}  // namespace folioport::image
