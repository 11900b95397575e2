#pragma once

#include <QHash>
#include <QTimer>
#include <QWidget>
#include <functional>

#include "app/documents/Notices.h"
#include "app/documents/TDocumentInfo.h"
#include "app/frames/preview/PagePictures.h"
#include "app/frames/preview/TThreadWaitThumbnail.h"

class QStackedLayout;

namespace folioport::window {

class Banner;
class PageBar;
class PageStrip;
class PageView;
class StartPage;

/// The current document: a strip of its pages, one of them large, and what goes on with it. Without a document it is
/// the start page.
class TFrameDocumentPreview : public QWidget {
public:
    enum ClearMode { noDocument = 1, loading = 2 };
    enum PageCode { previousPage = -255, nextPage = -254 };
    enum ZoomCode { zoomIn = -244, zoomOut = -243 };

    explicit TFrameDocumentPreview(Notices& notices, QWidget* parent = nullptr);
    ~TFrameDocumentPreview() override;

    /// The former one's page, zoom and place are kept in its `preview`.
    void SetDocument(const Document& document);
    void ReleaseDocument();
    /// The document has another `file`: shows its pages, at the same place, and forgets those of the former one.
    void Renew(const Document& document);
    /// With noDocument the start page is shown.
    void ClearView(ClearMode mode);
    /// A PageCode, else a page number from 0.
    void GoToPage(int code);
    /// A ZoomCode, tagDcmPreview::fitPage, fitWidth or a percentage.
    void ApplyZoomCommand(int code);
    /// From 0; −1 when none is shown.
    int GetCurrentPage() const { return page_; }
    /// The banner tells when the document can't be converted to it.
    void SetTargetFormat(OfficeFileType target);
    /// During a run of the engine its button can't start another.
    void SetRunning(bool isRunning);
    /// The start page's, null while a document is shown.
    const QWidget* dropArea() const;
    /// Gives the page the keys.
    void focusPage();
    /// Joins its thread.
    void Shutdown();

    /// What its buttons and links ask for.
    std::function<void()> OnAddFiles, OnSetAvailableFormat, OnConvertCurrent;

private:
    struct Sheet {
        QSizeF size;     // in millimetres
        QString reason;  // why it stays blank
    };

    void refreshSoon();
    void refresh();
    void refreshBanner();
    void showPage(int page);
    void showPicture();
    Sheet sheetOf(int page) const;
    QSize wantedSize(const PageKey& key) const;
    void orderPictures();
    void take(const TThreadWaitThumbnail::Job& job, const QImage& picture, const QString& reason);
    PageKey key(int page, bool isThumbnail) const { return {document_->id, page, isThumbnail}; }

    Document document_;
    OfficeFileType target_ = fileType::unknown;
    bool isRunning_ = false;
    int page_ = -1;
    QHash<int, QString> failures_;  // why pages of the document can't be drawn
    bool isRefreshDue_ = false;
    PagePictures pictures_;
    QStackedLayout* layout_;
    StartPage* start_;
    PageStrip* strip_;
    Banner* banner_;
    QTimer bannerDelay_;  // short work isn't worth a banner
    bool isWorkLong_ = false;
    PageView* view_;
    PageBar* bar_;
    TThreadWaitThumbnail thread_;
};

}  // namespace folioport::window
