#include "tools/bench/samples/EnglishPages.h"

#include <algorithm>
#include <sstream>

#include "platform/files/files.h"

namespace folioport::tools {
namespace {

constexpr double englishSize = 11;
constexpr double columnLeft = 25, columnTop = 25, columnWidth = 160, lineDistance = 6;
constexpr std::size_t lettersOfPage = 3000;

graphics::ShapedRun justified(graphics::ShapedRun line, double y) {
    const double widening = (columnWidth - line.width) / std::max<int>(std::ranges::count(line.text, ' '), 1);
    double shift = columnLeft;
    for (Glyph& glyph : line.glyphs) {
        glyph.x += shift;
        glyph.y += y;
        if (line.text[glyph.textStart] == ' ') shift += widening;
    }
    return line;
}

}  // namespace

EnglishPages::EnglishPages() {
    const graphics::Font font = graphics::findFont("Liberation Serif", false, false);
    std::istringstream words(readFile(englishText));
    std::vector<graphics::ShapedRun> page;
    std::string line;
    std::size_t letters = 0;
    for (std::string word; words >> word; line += (line.empty() ? "" : " ") + word) {
        if (widthOf(shapeText(font, englishSize, line + ' ' + word)) <= columnWidth) continue;
        letters += line.size();
        page.push_back(justified(shapeText(font, englishSize, std::exchange(line, {})).at(0),
                                 columnTop + lineDistance * page.size()));
        if (letters < lettersOfPage) continue;
        pages_.push_back(std::exchange(page, {}));
        letters = 0;
    }
}

HRESULT EnglishPages::draw(std::int32_t page, IKwRenderer& renderer) const {
    renderer.SetFontSize(englishSize);
    for (const graphics::ShapedRun& line : pages_[page % pages_.size()]) {
        if (const HRESULT code = renderer.DrawGlyphs(line.view()); code != S_OK) return code;
    }
    return S_OK;
}

}  // namespace folioport::tools
