#pragma once

#include "components/docxrenderer/art/PictureStore.h"
#include "components/docxrenderer/writing/TextWriter.h"
#include "document/docxwriter/OOXWriter.h"

namespace folioport::docxrenderer {

/// What both ways of building a document write with.
struct Writers {
    explicit Writers(const std::filesystem::path& folder) : pictures(folder), body(document, folder) {
        constexpr int currentRules = 15;  // a table's indent is that of its edge
        document.Property.CompatibilityMode = currentRules;
    }

    document::RtfDocument document;
    Joints joints;
    TextWriter text{document, joints};
    PictureStore pictures;
    document::OOXWriter body;
};

}  // namespace folioport::docxrenderer
