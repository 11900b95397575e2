#include "components/dispatch/saving/rebuildPivot.h"

#include <algorithm>

#include "components/common/createOrFail.h"
#include "components/common/requireSuccess.h"
#include "interfaces/IKwDocxRenderer.h"
#include "interfaces/ProgressListener.h"
#include "platform/xml/XmlStringWriter.h"

namespace folioport::dispatch {

namespace {

std::string settings(const std::filesystem::path& folder, std::int32_t mode) {
    XmlStringWriter xml;
    xml.writeNodeBegin("DocxRenderer", true);
    xml.writeAttribute("destinationpath", folder.string());
    if (mode != -1) xml.writeAttribute("textformatting", mode);
    xml.writeNodeEnd("DocxRenderer", true);
    return xml.takeXmlString();
}

}  // namespace

void rebuildPivot(IKwDocumentRenderer& pages, const std::vector<std::int32_t>& selection,
                  const std::filesystem::path& folder, std::int32_t mode, Operation& operation) {
    const auto renderer = common::createOrFail<IKwDocxRenderer>("CKwDocxRenderer");
    common::requireSuccess(renderer->SetSettings(settings(folder, mode)), *renderer,
                           "the pages can't be turned into text");

    constexpr double dpi = 96;
    const std::int64_t count = pages.PagesCount();
    for (std::int32_t page = 0; page < count; ++page) {
        if (!std::ranges::binary_search(selection, page)) continue;
        common::requireSuccess(renderer->NewPage(), *renderer, "a page can't be turned into text");
        common::requireSuccess(pages.DrawPage(page, *renderer, dpi, dpi), pages, "a page can't be drawn");
        operation.report(static_cast<std::int32_t>((page + 1) * wholeProgress / count));
    }
    common::requireSuccess(renderer->Finish(), *renderer, "the pages can't be turned into text");
}

}  // namespace folioport::dispatch
