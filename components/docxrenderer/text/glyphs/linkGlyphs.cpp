#include "components/docxrenderer/text/glyphs/linkGlyphs.h"

#include <unordered_map>

#include "components/docxrenderer/text/glyphs/GlyphGrid.h"
#include "platform/text/utf8.h"

namespace folioport::docxrenderer {
namespace {

bool isKeptTarget(std::string_view target) {
    constexpr std::string_view beginnings[] = {"#", "http:", "https:", "ftp:", "mailto:"};
    return std::ranges::any_of(beginnings, [&](std::string_view beginning) {
        return target.size() > beginning.size() && equalIgnoringCase(target.substr(0, beginning.size()), beginning);
    });
}

}  // namespace

void linkGlyphs(DrawnPage& page) {
    std::erase_if(page.links, [](const Link& link) { return !isKeptTarget(link.target); });
    if (page.links.empty()) return;

    GlyphGrid grid(page);
    std::unordered_map<std::string_view, std::int32_t> numbers;
    for (std::size_t i = 0; i < page.links.size(); ++i) {
        const std::int32_t link = numbers.try_emplace(page.links[i].target, i).first->second;
        grid.forEachIn(page.links[i].area, [&](std::uint32_t glyph) { page.glyphs[glyph].link = link; });
    }
}

}  // namespace folioport::docxrenderer
