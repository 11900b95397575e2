#pragma once

#include <gtest/gtest.h>

#include "components/docxrenderer/PageContent.h"
#include "components/docxrenderer/page/PageCollector.h"
#include "tests/components/docxrenderer/Sheet.h"

namespace folioport::docxrenderer {

/// Draws one page of 600 by 800 points, and finds its content.
class DrawnPageTest : public testing::Test {
    struct Collector : PageCollector {
        using PageCollector::closePage;
        void onNewPage() override { openPage(true); }
    };

protected:
    DrawnPageTest() { sheet.newPage(); }

    /// Ends the page, which is then `page`, and begins the next.
    PageContent content(Mode mode = Mode::pages) {
        page = *renderer->closePage();
        sheet.newPage();
        return findContent(page, mode);
    }

    Ref<Collector> renderer = make<Collector>();
    Sheet sheet{*renderer};
    DrawnPage page;
};

}  // namespace folioport::docxrenderer
