/*
 * Previews one document at a time by joining the strip, the page view, the bar and the banner to a
 * thread that draws. Notices and changes of size end in refreshSoon, which gathers them into one
 * refresh; that picks the page, updates the bar and banner and orders the missing pictures.
 * Results arrive in take, which stores them in the cache and shows them. page_ is -1 while no page
 * is shown, and a page of 0 or more implies a document_. A document is released before another is
 * set, which saves its page, zoom and scroll position.
 */
#include "app/frames/preview/TFrameDocumentPreview.h"

#include <QHBoxLayout>
#include <QStackedLayout>
#include <algorithm>

#include "app/conversion/formats.h"
#include "app/frames/preview/Banner.h"
#include "app/frames/preview/PageBar.h"
#include "app/frames/preview/PageStrip.h"
#include "app/frames/preview/PageView.h"
#include "app/frames/preview/StartPage.h"
#include "app/languages/languages.h"
#include "app/util/convertCommand.h"

namespace folioport::window {

namespace {

constexpr QSizeF blankSheet(210, 297);
constexpr double leastSide = 0.1, mostSide = 50'000;  // millimetres
// Work that ends within this many milliseconds shows no banner, which would just flicker.
constexpr int bannerDelay = 300;

}  // namespace

TFrameDocumentPreview::TFrameDocumentPreview(Notices& notices, QWidget* parent)
    : QWidget(parent),
      layout_(new QStackedLayout(this)),
      start_(new StartPage),
      strip_(new PageStrip),
      banner_(new Banner),
      view_(new PageView),
      bar_(new PageBar) {
    setObjectName("FrameDocumentPreview");
    auto* pages = new QWidget;
    auto* across = new QHBoxLayout(pages);
    auto* column = new QVBoxLayout;
    for (QLayout* layout : std::initializer_list<QLayout*>{across, column}) {
        layout->setContentsMargins(0, 0, 0, 0);
        layout->setSpacing(0);
    }
    across->addWidget(strip_);
    across->addLayout(column, 1);
    column->addWidget(banner_);
    column->addWidget(view_, 1);
    column->addWidget(bar_);
    layout_->addWidget(start_);
    layout_->addWidget(pages);

    const auto ask = [](const std::function<void()>& handler) {
        // Calls a copy, so that a handler that is replaced while it runs isn't destroyed under
        // itself.
        if (const auto copy = handler) copy();
    };
    start_->OnAddFiles = [=, this] { ask(OnAddFiles); };
    banner_->OnLink = [=, this] { ask(OnSetAvailableFormat); };
    bar_->OnConvert = [=, this] { ask(OnConvertCurrent); };
    bar_->OnPage = [this](int code) { GoToPage(code); };
    bar_->OnZoom = [this](int code) { ApplyZoomCommand(code); };
    view_->OnZoomChange = [this] { bar_->SetZoom(view_->zoom()); };
    view_->OnResize = [this] { refreshSoon(); };
    view_->OnTurn = [this](int step, PageView::Edge edge) {
        // The step may be far larger than the document, as Home and End send one; the clamp makes
        // it the first or last page.
        const int page = std::clamp(page_ + step, 0, strip_->pageCount() - 1);
        if (page == page_) return;
        showPage(page);
        // After showPage, which scrolls to the top, so that turning back can end at the bottom.
        view_->scrollTo(edge);
    };
    strip_->sizeOf = [this](int page) { return sheetOf(page).size; };
    strip_->thumbnailOf = [this](int page) { return pictures_.find(key(page, true)); };
    strip_->OnChoose = [this](int page) { showPage(page); };
    strip_->OnSight = [this] { refreshSoon(); };
    thread_.OnPicture = [this](const auto& job, const QImage& picture, const QString& reason) {
        take(job, picture, reason);
    };

    bannerDelay_.setSingleShot(true);
    bannerDelay_.setInterval(bannerDelay);
    connect(&bannerDelay_, &QTimer::timeout, this, [this] {
        isWorkLong_ = true;
        refreshBanner();
    });
    notices.listen(this,
                   {Notice::parseProgress, Notice::pagesReady, Notice::convertProgress, Notice::convertReason,
                    Notice::stateChanged},
                   [this](const Notice& notice) {
                       if (document_ && notice.document == document_->id) refreshSoon();
                   });
    languages::keepTranslated(this, [this] {
        strip_->setAccessibleName(languages::text("hintThumbnails"));
        view_->setAccessibleName(languages::text("hintPageNumber"));
        // The reason on the page is text in the former language, so the page is set anew.
        if (page_ >= 0 && !sheetOf(page_).reason.isEmpty()) showPage(page_);
        refreshSoon();
    });
}

TFrameDocumentPreview::~TFrameDocumentPreview() { Shutdown(); }

const QWidget* TFrameDocumentPreview::dropArea() const {
    return layout_->currentWidget() == start_ ? start_->dropArea() : nullptr;
}

void TFrameDocumentPreview::focusPage() { view_->setFocus(); }

void TFrameDocumentPreview::Shutdown() {
    ReleaseDocument();
    thread_.Shutdown();
}

void TFrameDocumentPreview::SetDocument(const Document& document) {
    if (document == document_) return;
    ReleaseDocument();
    if (!document) return;
    document_ = document;
    document_->include(dsCurrent);
    // The thread needs the file before refresh() orders pictures from it.
    thread_.SetOfficeFile(document_->file);
    // Set before the page is shown, as the saved scroll position holds for this zoom.
    view_->SetZoom(document_->preview.zoom);
    layout_->setCurrentIndex(1);
    refresh();
}

void TFrameDocumentPreview::ReleaseDocument() {
    if (!document_) return;
    // A document whose pages haven't come yet keeps the place it was saved with.
    if (page_ >= 0) {
        // Read before ClearPage, which leaves nothing to scroll and so sets both bars to 0.
        const QPoint place = view_->place();
        document_->preview = {page_, view_->zoom(), place.x(), place.y()};
    }
    document_->exclude(dsCurrent);
    thread_.SetOfficeFile({});
    // From here on a refresh that is still queued finds no document and does nothing. The pictures
    // stay in the cache for a return to this document.
    document_ = nullptr;
    failures_.clear();
    page_ = -1;
    strip_->SetPageCount(0);
    view_->ClearPage();
    bar_->SetPage(-1, 0);
    banner_->say({}, {});
    isWorkLong_ = false;
    bannerDelay_.stop();
}

void TFrameDocumentPreview::Renew(const Document& document) {
    pictures_.forget(document->id);
    if (document != document_) return;
    // Released first, because SetDocument returns at once for the document that is already set.
    ReleaseDocument();
    SetDocument(document);
}

void TFrameDocumentPreview::ClearView(ClearMode mode) {
    ReleaseDocument();
    // With another mode the cache stays, and the empty preview is shown instead of the start page.
    if (mode == noDocument) pictures_.clear();
    layout_->setCurrentIndex(mode == noDocument ? 0 : 1);
}

// What is shown.

void TFrameDocumentPreview::refreshSoon() {
    // One queued call serves all requests until it runs, so a burst of progress notices costs a
    // single refresh.
    if (std::exchange(isRefreshDue_, true)) return;
    QMetaObject::invokeMethod(
        this, [this] { refresh(); }, Qt::QueuedConnection);
}

/// Brings all in line with the document, and orders the pictures that are missing.
void TFrameDocumentPreview::refresh() {
    // Cleared first, so that a request made during this refresh, as by showPage, queues another
    // one.
    isRefreshDue_ = false;
    if (!document_) return;
    const int count = document_->file->GetPageCount();
    strip_->SetPageCount(count);
    const tagDcmPreview& kept = document_->preview;
    // While a document is being prepared its pages come bit by bit. If page index 7 was kept and 5
    // pages are there, nothing is shown yet; it appears once there are 8. If preparation ends with
    // 5, the last one, index 4, is shown instead.
    const bool hasKeptPage = count > kept.page || (count > 0 && !document_->has(dsPreparing));
    if (page_ < 0 && hasKeptPage) {
        showPage(std::min(kept.page, count - 1));
        // After showPage, which has scrolled to the top.
        view_->SetPlace({kept.scrollX, kept.scrollY});
    } else if (page_ >= count) {  // a failed preparation has dropped its pages
        page_ = -1;
        view_->ClearPage();
    }
    bar_->SetPage(page_, count);
    refreshBanner();
    orderPictures();
}

void TFrameDocumentPreview::refreshBanner() {
    if (!document_) return;
    using languages::text;
    // A progress of 1'000'000 is 100 percent, so 455'000 reads as 45.
    const auto percent = [this] { return document_->progress / 10'000; };
    const bool canConvert = acceptsSource(target_, document_->sourceFormat);
    bar_->SetCanConvert(canConvert && !isRunning_ && !document_->has(dsError));

    QString work;
    // The last state that applies wins: converting goes before queued, then preparing, then
    // printing. An error goes before them all.
    if (document_->has(dsPrinting)) work = text("stPrinting");
    if (document_->has(dsPreparing)) work = text("stPreparing", percent());
    if (document_->has(dsQueued)) work = text("stQueued");
    if (document_->has(dsConverting)) work = text("stConverting", percent());
    if (document_->has(dsError)) {
        banner_->say(Banner::Kind::error, text(document_->has(dsOpenError) ? "stError" : "stConvertError",
                                               languages::reason(document_->reason)));
    } else if (!work.isEmpty()) {
        // News of work replaces a banner in sight at once; otherwise it waits for the delay. The
        // timer isn't started again while it runs, or steady progress notices would put the banner
        // off for ever. Both returns skip the reset below.
        if (isWorkLong_ || !banner_->isHidden()) return banner_->say(Banner::Kind::news, work);
        if (!bannerDelay_.isActive()) bannerDelay_.start();
        return;
    } else if (document_->has(dsOutdated)) {
        banner_->say(Banner::Kind::error, text("stOutdated", languages::reason(document_->outdatedReason)));
    } else if (target_ != fileType::unknown && !canConvert) {
        const OfficeFileType source = document_->sourceFormat;
        const char* reason = source == target_               ? "stAlready"
                             : isForCommand(target_, source) ? "stForCommand"
                                                             : "stNotAvailable";
        banner_->say(Banner::Kind::news, text(reason, fileType::nameOf(target_), convertCommand()),
                     text("stSetAvailable"));
    } else {
        banner_->say(Banner::Kind::news, {});
    }
    // The work is over, so the next one has to wait out the delay again.
    isWorkLong_ = false;
    bannerDelay_.stop();
}

void TFrameDocumentPreview::SetTargetFormat(OfficeFileType target) {
    target_ = target;
    refreshBanner();
}

void TFrameDocumentPreview::SetRunning(bool isRunning) {
    if (std::exchange(isRunning_, isRunning) != isRunning) refreshBanner();
}

/// A page without a sound size is a blank sheet.
TFrameDocumentPreview::Sheet TFrameDocumentPreview::sheetOf(int page) const {
    double width = 0, height = 0;
    const auto isSound = [](double side) { return side >= leastSide && side <= mostSide; };
    // The side limits also turn away a NaN, for which both comparisons fail. A failure noted by
    // take() comes along with the sound size.
    if (document_->file->GetPageSize(page, width, height) == S_OK && isSound(width) && isSound(height))
        return {{width, height}, failures_.value(page)};
    return {blankSheet, languages::text("errPageSize")};
}

void TFrameDocumentPreview::showPage(int page) {
    // Set first, as the calls below can lead back to handlers that read it. The page must lie
    // within the document.
    page_ = page;
    const auto [size, reason] = sheetOf(page);
    view_->SetPage(size, reason.isEmpty() ? QString() : languages::text("stPageError", languages::reason(reason)));
    view_->scrollTo(PageView::Edge::top);
    showPicture();
    strip_->SetCurrentPage(page);
    bar_->SetPage(page, strip_->pageCount());
    // Another page needs its own picture and those of its neighbours.
    refreshSoon();
}

/// The page's own picture, or what can stand in for it.
void TFrameDocumentPreview::showPicture() {
    const QImage picture = pictures_.find(key(page_, false));
    // The key holds no size, so after a zoom the former picture is found and stretched until the
    // new one comes. Without either picture the page stays white.
    view_->SetPicture(picture.isNull() ? pictures_.find(key(page_, true)) : picture);
}

void TFrameDocumentPreview::GoToPage(int code) {
    if (!document_ || page_ < 0) return;
    // The two codes are tested before page numbers, so they must not be equal to the index of a
    // page.
    const int page = code == previousPage ? page_ - 1 : code == nextPage ? page_ + 1 : code;
    const int shown = std::clamp(page, 0, strip_->pageCount() - 1);
    if (shown != page_) showPage(shown);
    // Told even when the page stays the same, so that the bar returns to the real page after a
    // number out of range: 40 in a document of 12 pages gives index 11.
    bar_->SetPage(page_, strip_->pageCount());
}

void TFrameDocumentPreview::ApplyZoomCommand(int code) {
    if (page_ < 0) return;
    code == zoomIn || code == zoomOut ? view_->zoomStep(code == zoomIn) : view_->SetZoom(code);
}

// Pictures.

/// Empty for a page that stays blank.
QSize TFrameDocumentPreview::wantedSize(const PageKey& key) const {
    const Sheet sheet = sheetOf(key.page);
    // A page with a reason gets no order, so one that failed isn't drawn again and again.
    if (!sheet.reason.isEmpty()) return {};
    return key.isThumbnail ? strip_->thumbnailSize(sheet.size) : view_->pictureSize(sheet.size);
}

void TFrameDocumentPreview::orderPictures() {
    std::vector<TThreadWaitThumbnail::Job> jobs;
    const auto order = [&](int page, bool isThumbnail) {
        if (page < 0 || page >= strip_->pageCount()) return;
        const TThreadWaitThumbnail::Job job{key(page, isThumbnail), wantedSize(key(page, isThumbnail))};
        // Compares sizes, so a missing picture, whose size is 0 x 0, and one of a former zoom are
        // both ordered.
        if (!job.size.isEmpty() && pictures_.find(job.key).size() != job.size) jobs.push_back(job);
    };
    if (page_ >= 0) {
        // The page in view is listed first, then the next and the previous one, so that turning
        // finds a picture ready; thumbnails come last.
        for (const int page : {page_, page_ + 1, page_ - 1}) order(page, false);
    }
    const auto [first, end] = strip_->visiblePages();
    for (int page = first; page < end; ++page) order(page, true);
    thread_.setJobs(std::move(jobs));
}

void TFrameDocumentPreview::take(const TThreadWaitThumbnail::Job& job, const QImage& picture, const QString& reason) {
    // Results can be late: the document, the zoom or the pixel ratio may have changed since the
    // order. Those that no longer fit are dropped, as refresh orders the right ones.
    if (!document_ || job.key.document != document_->id || job.size != wantedSize(job.key)) return;
    const int page = job.key.page;
    if (picture.isNull()) {
        // Noted before showPage, which reads it through sheetOf to write the reason on the page.
        failures_[page] = reason;
        if (page == page_) showPage(page);
        return;
    }
    if (page_ >= 0) pictures_.find(key(page_, false));  // so that it is the last to go
    pictures_.insert(job.key, picture);
    // Also for a thumbnail, which may stand in for the page's own picture.
    if (page == page_) showPicture();
    if (job.key.isThumbnail) strip_->repaintPage(page);
}

}  // namespace folioport::window
