/*
 * Translates the drawing of a page into commands for a renderer: paths, pictures, glyph runs,
 * links and anchors. Clip, transform, brush and pen go through taker_, which runs_ shares, so
 * neither repeats or misses what the other has set. Parts of a page may come as snapshots, painted
 * by another run of the page and matched to this one by their order. Inside one, only text is
 * still wanted. beginPage has to come first, since it stores the page size that places the pixels
 * of snapshots.
 */
#include "components/pdfreader/devices/commands/RendererOutputDev.h"

#include "components/common/requireSuccess.h"
#include "components/pdfreader/annotations/links/PdfLinkList.h"
#include "components/pdfreader/content/DrawingContext.h"
#include "components/pdfreader/content/forms/drawAnnotation.h"
#include "components/pdfreader/document/PdfCatalog.h"
#include "components/pdfreader/images/GrImage.h"
#include "components/pdfreader/text/paintGlyphs.h"
#include "graphics/drawing/commands.h"
#include "interfaces/IKwDocxRenderer.h"

namespace folioport::pdfreader {
namespace {

/// Whether it turns circles into circles.
bool keepsShapes(const Matrix& m) {
    const double noise = 1e-6 * m.scale();
    // The first sum vanishes for a turn with even scaling, the second for one that also mirrors.
    // {2, 0, 0, -2} gives 4 and 0 and passes; {2, 0, 0, 1} gives 1 and 3 and fails.
    return std::abs(m.a - m.d) + std::abs(m.b + m.c) <= noise || std::abs(m.a + m.d) + std::abs(m.b - m.c) <= noise;
}

constexpr double costOfCommand = 500;  // nanoseconds

bool wantsNoPictures(IKwRenderer& renderer) {
    AddParam answer;
    renderer.GetAddParam(IKwDocxRenderer::withoutPictures, answer);
    // An answer of another type counts as no, just like a zero.
    const auto* flag = std::get_if<std::int32_t>(&answer);
    return flag && *flag;
}

std::shared_ptr<const Picture> blackPixel() {
    return std::make_shared<const Picture>(Picture::rgb, 1, 1, std::string(3, 0));
}

bool isRule(const GrState& state, const GrImage& image) {
    constexpr double thickest = 1;  // millimetre
    // The box is in millimetres because the page is drawn at `dpi`. A line of 170 by 0.5 passes,
    // whether it lies or stands.
    const Box place = state.ctm.around({0, 0, 1, 1});
    return std::min(place.width, place.height) <= thickest && image.isPaintedPixel();
}

// beginPage and targetOfLink must both use this name, or links inside the document would lead
// nowhere.
std::string anchorOfPage(int pageNumber) { return "page-" + std::to_string(pageNumber); }

/// Empty for an action that isn't kept.
std::string targetOfLink(const LinkAction& action, const PdfCatalog& catalog) {
    // A URI that begins with '#' would be taken for an anchor of a page, so it is dropped.
    if (const auto* link = action.as<LinkURI>()) return link->uri.starts_with('#') ? "" : link->uri;
    const auto* jump = action.as<LinkGoTo>();
    if (!jump) return "";
    const auto place = jump->destination ? jump->destination : catalog.namedDestination(jump->namedDestination);
    // Zero stands for a destination that isn't found. Page 3 gives "#page-3".
    const int pageNumber = !place ? 0 : place->pageRef ? catalog.pageNumberOf(*place->pageRef) : place->pageNumber;
    return pageNumber > 0 ? '#' + anchorOfPage(pageNumber) : "";
}

}  // namespace

RendererOutputDev::RendererOutputDev(IKwRenderer& renderer, DrawingContext& context, SnapshotSource paintSnapshots)
    : renderer_(renderer),
      keeper_(dynamic_cast<IKwDrawingKeeper*>(&renderer)),
      taker_(renderer),
      runs_(renderer, taker_, context.fontFiles()),
      withoutPictures_(wantsNoPictures(renderer)),
      work_(context.work()),
      paintSnapshots_(std::move(paintSnapshots)) {}

void RendererOutputDev::beginPage(int pageNumber, const GrState& state) {
    pageSize_ = state.pageSize;
    renderer_.SetWidth(pageSize_.x);
    renderer_.SetHeight(pageSize_.y);
    useWholePage();
    renderer_.AddAnchor(anchorOfPage(pageNumber), 0, 0);
}

void RendererOutputDev::endPage() { useWholePage(); }

void RendererOutputDev::visitLink(const PdfLink& link, const PdfCatalog& catalog) {
    const std::string target = targetOfLink(link.action, catalog);
    if (target.empty()) return;
    const Box box =
        Box::between(userToDevice({link.rect.x1, link.rect.y1}), userToDevice({link.rect.x2, link.rect.y2}));
    // The box is already in places on the page, so a transform left by earlier content would move
    // it.
    useWholePage();
    std::int32_t frame = IKwRenderer::noFrame;
    if (link.frame && link.frame->width() > 0) {
        frame =
            link.frame->type() == AnnotBorderStyle::Type::underlined ? IKwRenderer::lineBelow : IKwRenderer::wholeFrame;
        if (link.isPrinted) frame |= IKwRenderer::printedFrame;
        // The frame's lengths are in the page's default user space, not in that of any content
        // drawn before.
        taker_.usePen(paintOf(*link.frame), lineOf(*link.frame), defaultMatrix().scale());
    }
    renderer_.AddLink(target, box.x, box.y, box.width, box.height, static_cast<IKwRenderer::LinkFrame>(frame));
}

void RendererOutputDev::paintImage(const GrState& state, const GrImage& image) {
    if (!state.showsUnitSquare()) return;
    // Tables are found by paths. Elsewhere a rule stays a picture, which is never painted thinner than a pixel.
    if (renderer_.Type() == IKwRenderer::docxRenderer && isRule(state, image))
        return sendPath(state, GrPath::rectangle({0, 0, 1, 1}), FillRule::nonZero, false);
    const bool makesPdf = renderer_.Type() == IKwRenderer::pdfWriter;
    const std::shared_ptr<const Picture> picture = withoutPictures_ ? blackPixel()
                                                   : makesPdf       ? image.pictureForPdf()
                                                                    : image.picture();
    if (!picture) return;
    work_.count(costOfCommand);
    const Matrix m = state.pictureMatrix();
    const bool isUpright = m.b == 0 && m.c == 0;
    // An upright picture is placed by its box alone. Otherwise the box has the lengths of the
    // sides, and the transform takes it back to the unit square before applying m. For {0, 30,
    // -40, 0, 50, 60} the box is 30 by 40 and the transform {0, 1, -1, 0, 50, 60}.
    const Box box = isUpright ? Box{m.e, m.f, m.a, m.d} : Box{0, 0, std::hypot(m.a, m.b), std::hypot(m.c, m.d)};
    taker_.useClip(state.clip.paths);
    taker_.useTransform(isUpright ? Matrix() : Matrix::scaling(1 / box.width, 1 / box.height).then(m));
    taker_.useBrush(state.fill);
    renderer_.DrawPicture(picture, box.x, box.y, box.width, box.height);
}

void RendererOutputDev::drawGlyphs(const GrState& state, ShownGlyphs glyphs, GlyphRun::Paint paint) {
    // The picture of a snapshot shows its text; without one the text must show itself.
    if (inSnapshot_) paint = withoutPictures_ ? GlyphRun::fill : GlyphRun::invisible;
    runs_.send(state, glyphs, paint);
}

void RendererOutputDev::drawTextString(const GrState& state, Point start, std::string_view bytes) {
    std::vector<ShownGlyph> glyphs;
    placeGlyphs(state.text, bytes, start, glyphs);
    // Going through drawGlyphs keeps the rule for text in snapshots in one place.
    drawGlyphs(state, glyphs, paintOfText(state));
}

void RendererOutputDev::beginSnapshot() {
    // Such a taker gets no pixels, so the page isn't painted again; the flag alone holds back what
    // isn't text.
    if (withoutPictures_) inSnapshot_ = true;
    if (withoutPictures_ || inTheRest_) return;
    if (!snapshots_) snapshots_ = paintSnapshots_(snapshots());
    // Counted before the check, so that hasRightSnapshots notices a surplus: with 2 painted, a
    // third makes the count 3. Its content then goes out as commands.
    const std::size_t index = metSnapshots_++;
    if (index >= snapshots_->size()) return;
    // Each entry is used once, so moving it out lets go of its picture as soon as this call is
    // done with it.
    const Snapshot snapshot = std::move((*snapshots_)[index]);
    if (snapshot.picture) sendPixels(snapshot.picture, snapshot.place);
    inSnapshot_ = true;
    inTheRest_ = snapshot.holdsTheRest;
    expectedPaintings_ = snapshot.paintings;
}

void RendererOutputDev::endSnapshot(std::int64_t paintings) {
    // A snapshot that holds the rest never ends: inSnapshot_ stays set, and later snapshots return
    // early from beginSnapshot.
    inSnapshot_ = inTheRest_;
    areAlike_ = areAlike_ && (inTheRest_ || paintings == expectedPaintings_);
}

void RendererOutputDev::endKept() {
    // This needs a keeper, so it may be called only where keepsDrawings has said yes.
    common::requireSuccess(keeper_->EndKept(), renderer_, "a drawing that pages share was refused");
}

void RendererOutputDev::sendPixels(const std::shared_ptr<const Picture>& picture, const Box& place) {
    // On a page of 210 by 297, the place {0.5, 0, 0.5, 1} becomes {105, 0, 105, 297}.
    const Box box = Matrix::scaling(pageSize_.x, pageSize_.y).around(place);
    useWholePage();
    // The default paint keeps the opacity of earlier content away from these pixels.
    taker_.useBrush({});
    common::requireSuccess(renderer_.DrawPicture(picture, box.x, box.y, box.width, box.height), renderer_,
                           "the page's pixels were refused");
}

/// Points go out as places on the page. Only a pen that isn't round needs a transform, which has no scale of its own.
void RendererOutputDev::sendPath(const GrState& state, const GrPath& path, std::optional<FillRule> fill, bool stroke) {
    const double scale = state.ctm.scale();
    // Written this way, the test also stops a scale that is not a number.
    if (!(scale > 0)) return;
    const bool needsTransform = stroke && !keepsShapes(state.ctm);
    placedPath_.clear();
    // Points and transform together always make up ctm. If its scale is 2, {4, 0, 0, 1} leaves the
    // transform {2, 0, 0, 0.5}, and the point (1, 1) goes out as (2, 2) to land on (4, 1).
    placedPath_.append(path, needsTransform ? Matrix::scaling(scale, scale) : state.ctm);
    work_.count(costOfCommand);
    taker_.useClip(state.clip.paths);
    taker_.useTransform(needsTransform ? Matrix::scaling(1 / scale, 1 / scale).then(state.ctm) : Matrix());
    if (fill) taker_.useBrush(state.fill);
    if (stroke) taker_.usePen(state.stroke, state.line, scale);
    const std::int32_t filling = !fill                        ? 0
                                 : *fill == FillRule::evenOdd ? IKwRenderer::fillEvenOdd
                                                              : IKwRenderer::fillNonZero;
    graphics::drawPath(renderer_, placedPath_, filling + (stroke ? IKwRenderer::stroke : 0));
}

void RendererOutputDev::useWholePage() {
    // The clip comes first because setting it may change the transform.
    taker_.useClip(nullptr);
    taker_.useTransform({});
}

}  // namespace folioport::pdfreader
