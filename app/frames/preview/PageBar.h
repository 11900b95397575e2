#pragma once

#include <QWidget>
#include <functional>

class QComboBox;
class QLabel;
class QLineEdit;
class QPushButton;
class QToolButton;

namespace folioport::window {

/// The line below the page: its number, its size, and a button that converts its document.
class PageBar : public QWidget {
public:
    explicit PageBar(QWidget* parent = nullptr);

    /// Pages count from 0; −1 when none is shown.
    void SetPage(int page, int count);
    /// `percentage` is the present size of the page, whatever the zoom.
    void SetZoom(int zoom, int percentage);
    void SetCanConvert(bool can);

    std::function<void(int page)> OnPage;  // or -255 for the previous one and -254 for the next
    std::function<void(int code)> OnZoom;  // a percentage, or a code of TFrameDocumentPreview::ApplyZoomCommand
    std::function<void()> OnConvertCurrent;

private:
    void translate();

    int page_ = -1, count_ = 0;
    QToolButton *previous_, *next_, *zoomOut_, *zoomIn_;
    QLineEdit* number_;
    QLabel* total_;
    QComboBox* zoom_;
    QPushButton* convert_;
};

}  // namespace folioport::window
