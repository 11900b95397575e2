#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "components/xps/package/Anchors.h"
#include "components/xps/package/Package.h"
#include "interfaces/IKwDocumentRenderer.h"

namespace folioport::xps {

/// What is known of a page before it is drawn.
struct Page {
    std::optional<std::string> part;  // nothing when it is missing
    std::string document;
    std::shared_ptr<const Anchors> anchors;  // of all documents
    PageSize size;
};

/// The pages of all documents, in order. One that is missing or damaged has the size of the page before. `checkpoint`
/// is called for each, and may throw. Throws Failure (errorFileFormat) when there is none, or a list can't be read.
std::vector<Page> listPages(const Package& package, const std::function<void()>& checkpoint);

}  // namespace folioport::xps
