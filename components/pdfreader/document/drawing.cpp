/*
 * Draws pages on an output device. PdfDocument looks up the page and hands it the catalog;
 * PdfPage::draw derives the graphics state from the view, then runs one interpreter over the
 * content and after it the annotations. The device gets its calls in a fixed order: approval,
 * default matrix, beginPage, the drawing, endPage.
 */
#include "components/pdfreader/annotations/PdfAnnotList.h"
#include "components/pdfreader/annotations/forms/CachedFieldFonts.h"
#include "components/pdfreader/content/DrawingContext.h"
#include "components/pdfreader/content/GrInterpreter.h"
#include "components/pdfreader/document/PdfDocument.h"

namespace folioport::pdfreader {
namespace {

Box boxOfRect(const PdfRect& rect) { return {rect.x1, rect.y1, rect.width(), rect.height()}; }

void drawAnnotations(GrInterpreter& interpreter, const PdfObject& array, const PdfCatalog& catalog, bool printing) {
    PdfAnnotList annotations(array);
    // Spares a page without annotations the font cache and the walk through the form fields.
    if (annotations.count() == 0) return;
    CachedFieldFonts fonts(interpreter.context().fonts());
    // Has to precede the loop, which draws the appearances built here.
    annotations.buildFieldAppearances(catalog.fields(), &fonts);
    for (const PdfAnnot& annotation : annotations) {
        annotation.drawOn(interpreter, printing);
        // Checked after each annotation, so that a stop request needn't wait for the whole list.
        interpreter.checkStop();
    }
}

}  // namespace

GrState PdfPage::initialState(const PageView& view, bool yAxisDown) const {
    const DrawingBox shown = sliceBox(view, yAxisDown);
    GrState state(view.horizontalResolution, view.verticalResolution, boxOfRect(shown.box), shown.rotation, yAxisDown);
    // The clip is the crop box itself, not the shown box, which may reach beyond it.
    if (shown.crops) state.clipTo(GrPath::rectangle(boxOfRect(cropBox())));
    return state;
}

// Taken from the same state that draw uses, so the two can't disagree.
Matrix PdfPage::defaultMatrix(const PageView& view, bool yAxisDown) const { return initialState(view, yAxisDown).ctm; }

void PdfPage::draw(OutputDev& device, const PageView& view, const PdfCatalog& catalog, DrawingContext& context,
                   std::stop_token stop) const {
    // A device that declines gets no further call for this page, not even beginPage or endPage.
    if (!device.approvePageSlice(*this)) return;
    const GrState state = initialState(view, device.isYAxisDown());
    device.setDefaultMatrix(state.ctm);
    device.beginPage(number_, state);
    GrInterpreter interpreter(device, context, attributes_.resourceDict(), state, std::move(stop));
    // Content comes first, so that the annotations lie on top of it.
    interpreter.run(contents());
    drawAnnotations(interpreter, annotations(), catalog, view.printing);
    interpreter.finish();
    device.endPage();
}

void PdfPage::visitLinks(OutputDev& device, const PdfCatalog& catalog) const {
    for (const PdfLink& link : links(catalog)) device.visitLink(link, catalog);
}

void PdfDocument::drawPage(OutputDev& device, int number, const PageView& view, DrawingContext& context,
                           std::stop_token stop) const {
    // A page comes from the catalog, so a page that was found means that catalog_ isn't null.
    if (const PdfPage* found = page(number)) found->draw(device, view, *catalog_, context, std::move(stop));
}

void PdfDocument::drawPages(OutputDev& device, int first, int last, const PageView& view, DrawingContext& context,
                            std::stop_token stop) const {
    // The range is cut to the pages there are: -3 to 1000 in a document of 10 draws 1 to 10, and a
    // document that failed to open has a count of 0.
    for (int number = std::max(first, 1); number <= std::min(last, pageCount()); ++number) {
        // `stop` is copied for each page, because drawPage moves its own away.
        drawPage(device, number, view, context, stop);
    }
}

void PdfDocument::visitLinks(OutputDev& device, int number) const {
    if (const PdfPage* found = page(number)) found->visitLinks(device, *catalog_);
}

}  // namespace folioport::pdfreader
