#include "components/docxrenderer/art/findPaper.h"

#include <functional>

#include "components/docxrenderer/page/pageIndexes.h"
#include "components/docxrenderer/thresholds.h"

namespace folioport::docxrenderer {

void findPaper(DrawnPage& page) {
    const auto isWhite = [](const Mark& mark) { return mark.color == graphics::Rgba{255, 255, 255}; };
    if (std::ranges::none_of(page.marks, isWhite)) return;
    const BoxIndex colored = indexOfMarks(page, std::not_fn(isWhite));
    for (std::uint32_t number = 0; number < page.marks.size(); ++number) {
        Mark& mark = page.marks[number];
        if (isWhite(mark) && !colored.any(innerOf(mark.box, threshold::thinnestRule), BoxIndex::before(number)))
            mark.use = Mark::paper;
    }
}

}  // namespace folioport::docxrenderer
