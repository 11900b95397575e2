#pragma once

#include <functional>

#include "components/layout/tree/PictureFile.h"
#include "components/layout/tree/reading/Formats.h"
#include "components/layout/tree/reading/values.h"

namespace folioport::layout {

/// What the readers of all elements of one text share.
struct FoReading {
    FoReading(Document& target, pugi::xml_node root, const std::function<void()>& checkpoint)
        : document(target),
          checkpoint(checkpoint),
          formats(target, childOf(root, "declarations")),
          rootFormat(formats.of(root, formats.initial())) {}

    Document& document;
    const std::function<void()>& checkpoint;  // called for every block
    Formats formats;
    Format rootFormat;
    std::unordered_map<std::string, std::shared_ptr<const PictureFile>> pictures;  // by their paths
    int storyDepth = 0;
    const Footnote* note = nullptr;                         // that is being read
    std::vector<std::shared_ptr<const Float>> besideFrame;  // what waits for the end of the frame round its anchor
};

}  // namespace folioport::layout
