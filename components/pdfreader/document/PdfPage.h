#pragma once

#include "components/pdfreader/annotations/links/PdfLinkList.h"
#include "components/pdfreader/document/PageAttributes.h"
#include "graphics/drawing/geometry.h"

namespace folioport::pdfreader {

class DrawingContext;
class OutputDev;
class PdfCatalog;
struct GrState;

/// How a page is looked at.
struct PageView {
    /// A part of the page in pixels of the device.
    struct Slice {
        int x = 0;
        int y = 0;
        int width = 0;
        int height = 0;
    };

    double horizontalResolution = 72;  // dots per inch
    double verticalResolution = 72;
    int rotation = 0;  // in addition to the page's own
    bool useMediaBox = false;
    bool crop = true;
    bool printing = false;
    std::optional<Slice> slice;
};

/// What a view shows of a page.
struct DrawingBox {
    PdfRect box;
    int rotation = 0;    // the page's and the view's together, 0 to 359
    bool crops = false;  // whether drawing must still be clipped to the crop box
};

/// One page of a document. It never changes, so any thread may use it.
class PdfPage {
public:
    PdfPage(int number, PageAttributes attributes) : number_(number), attributes_(std::move(attributes)) {}

    /// From 1 on.
    int number() const { return number_; }
    const PageAttributes& attributes() const { return attributes_; }
    const PdfRect& mediaBox() const { return attributes_.mediaBox(); }
    const PdfRect& cropBox() const { return attributes_.cropBox(); }
    double cropBoxWidth() const { return cropBox().width(); }
    double cropBoxHeight() const { return cropBox().height(); }
    int rotation() const { return attributes_.rotation(); }

    /// A stream, an array or null.
    const PdfObject& contents() const;
    /// An array or null.
    const PdfObject& annotations() const;
    PdfLinkList links(const PdfCatalog& catalog) const;

    DrawingBox sliceBox(const PageView& view, bool yAxisDown) const;
    GrState initialState(const PageView& view, bool yAxisDown) const;
    /// From the page's default user space to the device.
    graphics::Matrix defaultMatrix(const PageView& view, bool yAxisDown) const;

    /// The content and the annotations, of the view's slice if it has one. Throws as GrInterpreter does.
    void draw(OutputDev& device, const PageView& view, const PdfCatalog& catalog, DrawingContext& context,
              std::stop_token stop = {}) const;
    void visitLinks(OutputDev& device, const PdfCatalog& catalog) const;

private:
    int number_;
    PageAttributes attributes_;
};

}  // namespace folioport::pdfreader
