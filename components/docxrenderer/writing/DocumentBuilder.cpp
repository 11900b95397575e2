#include "components/docxrenderer/writing/DocumentBuilder.h"

#include "components/docxrenderer/writing/flow/FlowBuilder.h"
#include "components/docxrenderer/writing/pages/PagesBuilder.h"

namespace folioport::docxrenderer {

std::unique_ptr<DocumentBuilder> DocumentBuilder::make(const std::filesystem::path& folder, Mode mode) {
    if (mode == Mode::pages) return std::make_unique<PagesBuilder>(folder);
    return std::make_unique<FlowBuilder>(folder);
}

}  // namespace folioport::docxrenderer
