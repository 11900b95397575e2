#include "components/layout/tree/readFo.h"

#include "components/layout/tree/reading/SectionReader.h"

namespace folioport::layout {

std::unique_ptr<Document> readFo(XmlWindow xml, std::function<void()> checkpoint, std::function<double()> shareKnown) {
    constexpr int deepestElement = 2'000;
    auto document = std::make_unique<Document>();
    document->source = std::make_unique<SectionReader>(
        *document, XmlWalk(std::move(xml), {.keepAll = true, .maximumDepth = deepestElement}), std::move(checkpoint),
        std::move(shareKnown));
    return document;
}

}  // namespace folioport::layout
