#include "components/docxrenderer/page/normalizePage.h"

#include "components/docxrenderer/text/glyphs/glyphGeometry.h"
#include "components/docxrenderer/thresholds.h"

namespace folioport::docxrenderer {
namespace {

using graphics::Matrix;

/// Exact, as that from sine and cosine isn't.
Matrix turnBy(int degrees) {
    constexpr Matrix quarterTurn{0, 1, -1, 0};
    Matrix turn;
    for (; degrees > 0; degrees -= 90) turn = turn.then(quarterTurn);
    return turn;
}

void transformMarks(DrawnPage& page, const Matrix& matrix) {
    const bool swapsAxes = matrix.a == 0;
    for (Mark& mark : page.marks) {
        mark.box = matrix.around(mark.box);
        if (swapsAxes && mark.isRule()) mark.kind = mark.kind == Mark::levelRule ? Mark::uprightRule : Mark::levelRule;
    }
    for (PlacedPicture& picture : page.pictures) picture.place = picture.place.then(matrix);
    page.fromTape = page.fromTape.then(matrix);
}

}  // namespace

void normalizePage(DrawnPage& page) {
    const double scale = std::min(1.0, threshold::longestPageSide / std::max(page.width, page.height));
    const Matrix turnAndScale = turnBy(uprightTurn(page)).then(Matrix::scaling(scale, scale));
    const graphics::Box paper = turnAndScale.around(page.box());
    page.width = std::max(paper.width, threshold::shortestPageSide);
    page.height = std::max(paper.height, threshold::shortestPageSide);
    if (turnAndScale == Matrix()) return;

    const Matrix matrix = turnAndScale.then(Matrix::translation(-paper.x, -paper.y));
    transformGlyphs(page, matrix);
    transformMarks(page, matrix);
    for (Link& link : page.links) link.area = matrix.around(link.area);
    for (Anchor& anchor : page.anchors) anchor.place = matrix(anchor.place);
}

}  // namespace folioport::docxrenderer
