/*
 * Lists a TIFF file's pages by following its directories from one to the next, and has a page
 * decoded by the component behind rarePictures(), which gets only its position.
 */
#include "graphics/pictures/tiff/decodeTiff.h"

#include <unordered_set>

#include "graphics/pictures/rarePictures.h"

namespace folioport::graphics {

std::vector<TiffDirectory> tiffPages(std::string_view bytes) {
    std::vector<TiffDirectory> pages;
    std::unordered_set<std::uint64_t> seen;
    std::uint64_t room = bytes.size();  // directories don't overlap
    for (auto directory = std::optional(TiffDirectory(bytes)); directory && seen.insert(directory->position()).second;
         directory = directory->next()) {
        // Listed before its size is checked, so that a damaged directory is still among the pages.
        if (directory->isPage()) pages.push_back(*directory);
        if (directory->size() > room) break;
        room -= directory->size();
    }
    // With nothing but thumbnails or masks, the first directory has to serve as the page.
    if (pages.empty()) pages.emplace_back(bytes);
    return pages;
}

Picture decodeTiffPage(std::string_view bytes, const TiffDirectory& page, const std::stop_token& stop) {
    return rarePictures()->DecodeTiffPage(bytes, page.position(), stop);
}

}  // namespace folioport::graphics
