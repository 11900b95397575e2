#include "components/docxrenderer/PageContent.h"

#include <numeric>

#include "components/docxrenderer/page/normalizePage.h"
#include "components/docxrenderer/text/glyphs/cleanGlyphs.h"
#include "components/docxrenderer/text/glyphs/linkGlyphs.h"

namespace folioport::docxrenderer {

PageContent findContent(DrawnPage& page, Mode) {
    normalizePage(page);
    cleanGlyphs(page);
    linkGlyphs(page);
    PageContent content;
    content.glyphs.resize(page.glyphs.size());
    std::iota(content.glyphs.begin(), content.glyphs.end(), 0);
    return content;
}

}  // namespace folioport::docxrenderer
