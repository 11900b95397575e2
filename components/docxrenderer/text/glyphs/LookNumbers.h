#pragma once

#include <unordered_map>
#include <vector>

#include "components/docxrenderer/page/DrawnPage.h"

namespace folioport::docxrenderer {

/// Finds a look among those of a page, and adds it when it is new. It begins anew when it meets a page without looks.
class LookNumbers {
public:
    std::uint32_t numberOf(std::vector<Look>& looks, const Look& look);

private:
    struct Hash {
        std::size_t operator()(const Look& look) const;
    };

    std::unordered_map<Look, std::uint32_t, Hash> numbers_;
    std::size_t known_ = 0;  // how many of the page's looks are in the map
};

}  // namespace folioport::docxrenderer
