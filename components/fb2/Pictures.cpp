#include "components/fb2/Pictures.h"

#include <algorithm>
#include <utility>

#include "graphics/pictures/PictureInfo.h"
#include "platform/text/base64.h"
#include "platform/text/utf8.h"
#include "platform/xml/XmlDocument.h"

namespace folioport::fb2 {

const Picture* Pictures::find(std::string_view address) {
    if (!address.starts_with('#')) return nullptr;
    const auto found = pictures_.find(trim(address.substr(1)));
    if (found == pictures_.end()) return nullptr;
    Entry& entry = found->second;
    if (entry.binary) entry.picture = read(std::exchange(entry.binary, {}));
    return entry.picture ? &*entry.picture : nullptr;
}

std::optional<Picture> Pictures::read(pugi::xml_node binary) {
    const pugi::xml_node text = binary.first_child();
    const std::string bytes = text.next_sibling() ? decodeBase64(textOf(binary)) : decodeBase64(text.value());
    const std::optional<graphics::PictureInfo> info = graphics::pictureInfo(bytes);
    if (!info || info->width <= 0 || info->height <= 0) return std::nullopt;
    if (info->format != graphics::PictureFormat::jpeg && info->format != graphics::PictureFormat::png &&
        info->format != graphics::PictureFormat::gif) {
        return std::nullopt;
    }
    const std::string file =
        "Image" + std::to_string(++files_) + "." + std::string(graphics::extensionOf(info->format));
    writeFile(wordFolder_ / "media" / file, bytes);
    Picture picture{relationships_.AddImageRelationship(file), 0, 0};
    fitPictureSize(info->width, info->height, picture.width, picture.height);
    return picture;
}

void fitPictureSize(std::int32_t pixelWidth, std::int32_t pixelHeight, std::int32_t& width, std::int32_t& height) {
    // The text area, 16.5 cm by 25.7 cm, at 96 pixels to the inch.
    const double ratio = std::max(pixelHeight / 971.3385826771653, pixelWidth / 623.6220472440945);
    const double scale = ratio >= 1 ? ratio : 1;
    // These steps in this order: their rounding is part of the result.
    const auto extent = [&](std::int32_t pixels) {
        return static_cast<std::int32_t>(pixels / scale * 2.54 * 72 * 100 * 1000 / 20 / 96);
    };
    width = extent(pixelWidth);
    height = extent(pixelHeight);
}

}  // namespace folioport::fb2
