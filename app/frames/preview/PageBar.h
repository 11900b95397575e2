#pragma once

#include <QWidget>
#include <functional>

class QLabel;
class QLineEdit;
class QMenu;
class QPushButton;
class QToolButton;

namespace folioport::window {

class MenuButton;

/// The line below the page: its number, its size, and a button that converts its document.
class PageBar : public QWidget {
public:
    explicit PageBar(QWidget* parent = nullptr);

    /// Pages count from 0; −1 when none is shown.
    void SetPage(int page, int count);
    /// tagDcmPreview::fitPage, fitWidth or a percentage.
    void SetZoom(int zoom);
    void SetCanConvert(bool can);

    std::function<void(int code)> OnPage;  // as TFrameDocumentPreview::GoToPage takes it
    std::function<void(int code)> OnZoom;  // as ApplyZoomCommand takes it
    std::function<void()> OnConvert;

private:
    QToolButton* addButton(const char* name, const char* icon, std::function<void()> click);
    void translate();

    int page_ = -1, chosenZoom_;
    QLineEdit* number_;
    QLabel* total_;
    QToolButton *previous_, *next_, *zoomOut_, *zoomIn_;
    MenuButton* zoom_;
    QWidget* zoomPlace_;  // as wide as the longest choice, so that nothing moves
    QMenu* choices_;
    QPushButton* convert_;
};

}  // namespace folioport::window
