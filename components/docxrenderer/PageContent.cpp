#include "components/docxrenderer/PageContent.h"

#include "components/docxrenderer/art/completeFigures.h"
#include "components/docxrenderer/art/findCovers.h"
#include "components/docxrenderer/art/findIllustrations.h"
#include "components/docxrenderer/art/findPaper.h"
#include "components/docxrenderer/art/makeSlantedTextArt.h"
#include "components/docxrenderer/page/normalizePage.h"
#include "components/docxrenderer/tables/findTables.h"
#include "components/docxrenderer/text/glyphs/alignRecognizedWords.h"
#include "components/docxrenderer/text/glyphs/cleanGlyphs.h"
#include "components/docxrenderer/text/glyphs/colorOutlinedText.h"
#include "components/docxrenderer/text/glyphs/decorateGlyphs.h"
#include "components/docxrenderer/text/glyphs/linkGlyphs.h"
#include "components/docxrenderer/text/glyphs/readDrawnBullets.h"
#include "components/docxrenderer/text/glyphs/shrinkDropCapitals.h"

namespace folioport::docxrenderer {

PageContent findContent(DrawnPage& page, Mode mode) {
    normalizePage(page);
    alignRecognizedWords(page);
    cleanGlyphs(page);
    if (mode == Mode::pages) makeSlantedTextArt(page);
    linkGlyphs(page);
    findPaper(page);
    colorOutlinedText(page);
    std::vector<Illustration> covers = findCovers(page);
    shrinkDropCapitals(page);
    readDrawnBullets(page);
    auto [tables, glyphs, tablesBesideText] = findTables(page);
    decorateGlyphs(page);

    PageContent content{std::move(glyphs), std::move(tables), std::move(tablesBesideText)};
    if (mode == Mode::textOnly) return content;
    content.illustrations = findIllustrations(page);
    if (mode == Mode::flow) completeFigures(page, content);
    std::ranges::move(covers, std::back_inserter(content.illustrations));
    return content;
}

}  // namespace folioport::docxrenderer
