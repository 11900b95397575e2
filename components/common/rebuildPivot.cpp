#include "components/common/rebuildPivot.h"

#include <algorithm>

#include "components/common/createOrFail.h"
#include "components/common/requireSuccess.h"
#include "interfaces/IKwDocxRenderer.h"
#include "interfaces/ProgressListener.h"
#include "platform/files/XmlFileNames.h"
#include "platform/xml/XmlStringWriter.h"

namespace folioport::common {

namespace {

std::string rendererSettings(const std::filesystem::path& folder, std::int32_t mode) {
    XmlStringWriter xml;
    xml.writeNodeBegin("DocxRenderer", true);
    xml.writeAttribute("destinationpath", XmlFileNames::nameFor(folder).string());
    if (mode != -1) xml.writeAttribute("textformatting", mode);
    xml.writeNodeEnd("DocxRenderer", true);
    return xml.takeXmlString();
}

}  // namespace

void rebuildPivot(IKwDocumentRenderer& pages, std::vector<std::int32_t> selection, const std::filesystem::path& folder,
                  std::int32_t mode, const std::function<void(std::int32_t)>& report, std::stop_token stop) {
    const auto renderer = createOrFail<IKwDocxRenderer>("CKwDocxRenderer");
    requireSuccess(renderer->SetSettings(rendererSettings(folder, mode)), *renderer,
                   "the pages can't be turned into text");

    constexpr double dpi = 96;
    const std::int64_t count = pages.PagesCount();
    selection.erase(std::ranges::unique(selection).begin(), selection.end());
    for (const std::int32_t page : selection) {
        requireSuccess(renderer->NewPage(), *renderer, "a page can't be turned into text");
        requireSuccess(pages.DrawPage(page, *renderer, dpi, dpi, stop), pages, "a page can't be drawn");
        report(static_cast<std::int32_t>(std::int64_t{page + 1} * wholeProgress / count));
    }
    requireSuccess(renderer->Finish(), *renderer, "the pages can't be turned into text");
}

}  // namespace folioport::common
