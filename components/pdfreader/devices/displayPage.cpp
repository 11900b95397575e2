/*
 * Sends one page of a document to a renderer by one of two routes. A renderer of the painter type
 * gets the page rasterised at its own resolution, either straight into its frame or as one
 * picture. Any other renderer gets drawing commands, and a callback lets the command device ask
 * for snapshots, for which the same page is drawn again by a SnapshotPainter. If that device still
 * reports the wrong snapshots, the whole page follows as a picture. The passes share one
 * DrawingContext, whose workload adds up their cost, and one stop token.
 */
#include "components/pdfreader/devices/displayPage.h"

#include "components/pdfreader/content/DrawingContext.h"
#include "components/pdfreader/devices/commands/RendererOutputDev.h"
#include "components/pdfreader/document/PdfDocument.h"
#include "graphics/drawing/RendererBase.h"
#include "graphics/drawing/WorkOfThread.h"
#include "interfaces/IKwDocumentPainter.h"
#include "platform/object/Failure.h"

namespace folioport::pdfreader {
namespace {

constexpr double dpiOfSnapshots = 200;
constexpr double dpiOfSnapshotsBehindLetters = 150;  // as fine as the other drawings of an editable document
constexpr double mostPixelsOfPage = 100'000'000;
constexpr double mostPixelsBehindLetters = 35'000'000;  // A0 at 150 dpi
constexpr double longestSideOfPage = 1'000'000;
constexpr double costOfFramePixel = 15;  // nanoseconds, for white paper before and a packed picture after

/// A page that would have too many pixels gets a lower resolution.
PageView viewForPixels(const PdfPage& page, double dpiX, double dpiY, double mostPixels = mostPixelsOfPage) {
    // The area falls with the square of the reduction, hence the root. 20000 x 10000 pixels are
    // twice the bound of 100 million, so both resolutions are multiplied by 0.707 and about 14142
    // x 7071 remain. The last term is for long strips: 2000000 x 10 pixels are few enough, but the
    // long side halves the resolution.
    const Point size = page.initialState({dpiX, dpiY}, true).pageSize;
    const double reduction =
        std::min({1.0, std::sqrt(mostPixels / size.x / size.y), longestSideOfPage / std::max(size.x, size.y)});
    return {dpiX * reduction, dpiY * reduction};
}

/// Where the page can be painted without a copy of its pixels.
Ref<IKwUncompressedVideoFrame> frameForPage(IKwRenderer& renderer, Point pageSize) {
    // The cast gives null for a renderer without this interface, and then the pixels travel as a
    // picture.
    const auto* painter = dynamic_cast<const IKwDocumentPainter*>(&renderer);
    auto frame = painter ? painter->WholeFrame() : nullptr;
    // The frame must match the rounded page size exactly, since the bitmap is laid over its memory
    // without scaling.
    const bool fits =
        frame && SImageOutputDev::pixelsOfPage(pageSize) == graphics::PixelBox{0, 0, frame->Width(), frame->Height()};
    return fits ? frame : nullptr;
}

std::shared_ptr<const Picture> pictureOfPage(const graphics::SBitmap& bitmap) {
    // Copies the bitmap as one block from row 0, which needs rows that run downwards without gaps.
    // The default PageBitmapFormat of sendOnePicture gives this, with a row padding of 1 and RGB
    // pixels.
    const auto* pixels = reinterpret_cast<const char*>(bitmap.row(0));
    return std::make_shared<const Picture>(Picture::rgb, bitmap.width(), bitmap.height(),
                                           std::string(pixels, bitmap.rowSize() * bitmap.height()));
}

/// What a taker does belongs to the work for the page, such as the drawings that the DOCX renderer paints at its end.
class WorkOfTaker {
public:
    WorkOfTaker(IKwRenderer& taker, const graphics::Workload& work)
        : taker_(dynamic_cast<graphics::RendererBase*>(&taker)) {
        if (taker_) taker_->setWorkload(work);
    }
    WorkOfTaker(const WorkOfTaker&) = delete;
    WorkOfTaker& operator=(const WorkOfTaker&) = delete;
    ~WorkOfTaker() {
        // Runs on exceptions too, so that the renderer doesn't go on counting towards a page that
        // has ended.
        if (taker_) taker_->setWorkload({});
    }

private:
    graphics::RendererBase* taker_;
};

}  // namespace

void displayPage(const PdfDocument& document, int pageNumber, DrawingContext& context, IKwRenderer& renderer,
                 std::stop_token stop) {
    const PdfPage* page = document.page(pageNumber);
    // Checked before anything is begun, so a wrong number leaves context and renderer as they
    // were.
    if (!page) throw Failure(E_INVALIDARG, "there is no page " + std::to_string(pageNumber));
    const bool isForPixels = renderer.Type() == IKwRenderer::painter;
    context.beginPage(pageNumber,
                      isForPixels ? graphics::WorkOfPages::fineness(renderer.DpiX(), renderer.DpiY()) : 1.0);
    const WorkOfTaker counted(renderer, context.work());
    const graphics::WorkOfThread workHere(context.work());

    const PageView inMillimetres{RendererOutputDev::dpi, RendererOutputDev::dpi};
    RendererOutputDev commands(renderer, context, [&](OutputDev::Snapshots kind) {
        // Draws the whole page once more and returns its snapshots, or nothing if letters were
        // left out that a later snapshot turned out to need.
        const auto paint = [&](SnapshotPainter::Letters letters) -> std::optional<std::vector<Snapshot>> {
            const double dpi =
                letters == SnapshotPainter::Letters::leftOut ? dpiOfSnapshotsBehindLetters : dpiOfSnapshots;
            const double mostPixels =
                kind == OutputDev::Snapshots::notForLetters ? mostPixelsBehindLetters : mostPixelsOfPage;
            SnapshotPainter painter(context, kind, letters, stop);
            try {
                document.drawPage(painter, pageNumber, viewForPixels(*page, dpi, dpi, mostPixels), context, stop);
            } catch (const Cancelled&) {
                // SnapshotPainter throws Cancelled itself to break off early. Only that case leads
                // to a second attempt; a real stop request goes on to the caller.
                if (!painter.missesLetters()) throw;
                return std::nullopt;
            }
            return painter.takeSnapshots();
        };
        if (kind == OutputDev::Snapshots::notForLetters) {
            if (auto snapshots = paint(SnapshotPainter::Letters::leftOut)) return std::move(*snapshots);
        }
        // The optional is filled here: with painted letters none are left out, so the painter has
        // no reason to break off. The bound of pixels still follows the kind, while the resolution
        // rises from 150 to 200 dpi.
        return *paint(SnapshotPainter::Letters::painted);
    });
    const auto sendOnePicture = [&](double dpiX, double dpiY) {
        const PageView view = viewForPixels(*page, dpiX, dpiY);
        const Point pageSize = page->initialState(view, true).pageSize;
        const auto frame = frameForPage(renderer, pageSize);
        if (frame) context.work().count(costOfFramePixel * pageSize.x * pageSize.y);
        SImageOutputDev painter(context, {}, stop);
        // Must come before drawPage, because the bitmap is made when the page begins. A null frame
        // makes the painter use memory of its own.
        painter.setFrame(frame);
        document.drawPage(painter, pageNumber, view, context, stop);
        if (!frame) commands.sendPixels(pictureOfPage(painter.bitmap()), {0, 0, 1, 1});
    };
    if (isForPixels) {
        // drawPage goes to the raster painter on this route, so the command device has to be told
        // of the page by hand.
        commands.beginPage(pageNumber, page->initialState(inMillimetres, true));
        sendOnePicture(renderer.DpiX(), renderer.DpiY());
    } else {
        document.drawPage(commands, pageNumber, inMillimetres, context, stop);
        if (!commands.hasRightSnapshots()) sendOnePicture(dpiOfSnapshots, dpiOfSnapshots);
        document.visitLinks(commands, pageNumber);
    }
    // Still within the life of `counted`, so what the renderer does at its end counts for this
    // page.
    renderer.EndCommand(IKwRenderer::page);
    context.work().count(0);  // throws when the taker's end was too much
    context.endPage(pageNumber);
}

}  // namespace folioport::pdfreader
