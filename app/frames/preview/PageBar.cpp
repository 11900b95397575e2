#include "app/frames/preview/PageBar.h"

#include <QActionGroup>
#include <QHBoxLayout>
#include <QLabel>
#include <QLineEdit>
#include <QMenu>
#include <QPushButton>
#include <QToolButton>
#include <algorithm>

#include "app/frames/preview/TFrameDocumentPreview.h"
#include "app/frames/preview/zoomSteps.h"
#include "app/icons/icons.h"
#include "app/languages/languages.h"

namespace folioport::window {

using Preview = TFrameDocumentPreview;

namespace {

QString zoomText(int zoom) {
    if (zoom == tagDcmPreview::fitPage) return languages::text("actZoomToPage");
    if (zoom == tagDcmPreview::fitWidth) return languages::text("actZoomToWidth");
    return QStringLiteral("%1 %").arg(zoom);
}

}  // namespace

PageBar::PageBar(QWidget* parent)
    : QWidget(parent), zoom_(tagDcmPreview::fitWidth), number_(new QLineEdit), total_(new QLabel) {
    const auto page = [this](int code) { return [this, code] { OnPage(code); }; };
    const auto zoom = [this](int code) { return [this, code] { OnZoom(code); }; };
    previous_ = addButton("btnPrevPage", "previous", page(Preview::previousPage));
    next_ = addButton("btnNextPage", "next", page(Preview::nextPage));
    zoomOut_ = addButton("btnZoomOut", "minus", zoom(Preview::zoomOut));
    zoomIn_ = addButton("btnZoomIn", "add", zoom(Preview::zoomIn));
    number_->setObjectName("edtPage");
    number_->setAlignment(Qt::AlignCenter);
    number_->setFixedWidth(48);
    total_->setObjectName("lblPages");

    zoomMenu_ = new QToolButton;
    zoomMenu_->setObjectName("btnZoom");
    zoomMenu_->setAutoRaise(true);
    zoomMenu_->setPopupMode(QToolButton::InstantPopup);
    auto* menu = new QMenu(zoomMenu_);
    auto* choices = new QActionGroup(menu);
    const auto addChoice = [&](int code) {
        QAction* choice = choices->addAction(menu->addAction(QString()));
        choice->setData(code);
        choice->setCheckable(true);
        connect(choice, &QAction::triggered, this, zoom(code));
    };
    addChoice(tagDcmPreview::fitPage);
    addChoice(tagDcmPreview::fitWidth);
    std::ranges::for_each(zoomSteps, addChoice);
    zoomMenu_->setMenu(menu);
    convert_ = new QPushButton;
    convert_->setObjectName("btnCurrConvert");

    auto* layout = new QHBoxLayout(this);
    layout->setContentsMargins(8, 8, 8, 8);
    layout->setSpacing(4);
    for (QWidget* widget : std::initializer_list<QWidget*>{previous_, number_, total_, next_})
        layout->addWidget(widget);
    layout->addStretch();
    for (QWidget* widget : {zoomOut_, zoomMenu_, zoomIn_}) layout->addWidget(widget);
    layout->addStretch();
    layout->addWidget(convert_);

    connect(number_, &QLineEdit::editingFinished, this, [this] {
        if (const int page = number_->text().toInt() - 1; page >= 0 && page != page_) OnPage(page);
        number_->setText(page_ >= 0 ? QString::number(page_ + 1) : QString());
    });
    connect(convert_, &QAbstractButton::clicked, this, [this] { OnConvert(); });
    languages::keepTranslated(this, [this] { translate(); });
    SetPage(-1, 0);
}

QToolButton* PageBar::addButton(const char* name, const char* icon, std::function<void()> click) {
    auto* button = new QToolButton;
    button->setObjectName(name);
    button->setAutoRaise(true);
    button->setIcon(icons::line(icon));
    button->setIconSize({16, 16});
    button->setAutoRepeat(true);
    connect(button, &QAbstractButton::clicked, this, click);
    return button;
}

void PageBar::translate() {
    const auto name = [](QWidget* widget, const char* key) {
        widget->setToolTip(languages::text(key));
        widget->setAccessibleName(languages::text(key));
    };
    name(previous_, "actPrevPage");
    name(next_, "actNextPage");
    name(number_, "hintPageNumber");
    name(zoomOut_, "actZoomOut");
    name(zoomIn_, "actZoomIn");
    name(zoomMenu_, "hintZoom");
    convert_->setText(languages::text("actCurrConvert"));
    int width = 0;
    for (QAction* choice : zoomMenu_->menu()->actions()) {
        choice->setText(zoomText(choice->data().toInt()));
        width = std::max(width, fontMetrics().horizontalAdvance(choice->text()));
    }
    zoomMenu_->setMinimumWidth(width + 32);
    SetZoom(zoom_);
}

void PageBar::SetPage(int page, int count) {
    const bool isShown = page >= 0;
    if (page != page_ || !number_->hasFocus()) number_->setText(isShown ? QString::number(page + 1) : QString());
    page_ = page;
    total_->setText(QStringLiteral("/ %1").arg(count));
    for (QWidget* widget : std::initializer_list<QWidget*>{number_, zoomOut_, zoomMenu_, zoomIn_})
        widget->setEnabled(isShown);
    previous_->setEnabled(page > 0);
    next_->setEnabled(isShown && page + 1 < count);
}

void PageBar::SetZoom(int zoom) {
    zoom_ = zoom;
    zoomMenu_->setText(zoomText(zoom));
    for (QAction* choice : zoomMenu_->menu()->actions()) choice->setChecked(choice->data().toInt() == zoom);
}

void PageBar::SetCanConvert(bool can) { convert_->setEnabled(can); }

}  // namespace folioport::window
