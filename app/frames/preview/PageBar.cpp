/*
 * Shows the page number and the zoom, and passes the user's wishes on through callbacks. The arrow
 * and zoom buttons only report a code through OnPage or OnZoom; the bar shows the outcome once
 * SetPage and SetZoom are called. The callbacks are called unchecked, so all three must be set
 * before the user can reach the controls. translate fills in the texts and uses the chosenZoom_
 * that SetZoom keeps.
 */
#include "app/frames/preview/PageBar.h"

#include <QActionGroup>
#include <QHBoxLayout>
#include <QLabel>
#include <QLineEdit>
#include <QMenu>
#include <QPushButton>
#include <QToolButton>
#include <algorithm>

#include "app/frames/preview/MenuButton.h"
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
    : QWidget(parent), chosenZoom_(tagDcmPreview::fitWidth), number_(new QLineEdit), total_(new QLabel) {
    // Both make a click handler for one code. It looks up the callback at the click, so the owner
    // can set it after construction.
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

    choices_ = new QMenu(this);
    choices_->setObjectName("PopupMenuZoom");
    auto* group = new QActionGroup(choices_);
    const auto addChoice = [&](int code) {
        QAction* choice = group->addAction(choices_->addAction(QString()));
        // translate and SetZoom read the zoom back from here, the one for the text, the other for
        // the check mark.
        choice->setData(code);
        choice->setCheckable(true);
        connect(choice, &QAction::triggered, this, zoom(code));
    };
    addChoice(tagDcmPreview::fitPage);
    addChoice(tagDcmPreview::fitWidth);
    std::ranges::for_each(zoomSteps, addChoice);
    zoom_ = new MenuButton(choices_);
    zoom_->setObjectName("btnZoom");
    auto* place = new QHBoxLayout(zoomPlace_ = new QWidget);
    place->setContentsMargins({});
    place->addWidget(zoom_, 0, Qt::AlignCenter);
    convert_ = new QPushButton;
    convert_->setObjectName("btnCurrConvert");

    auto* layout = new QHBoxLayout(this);
    layout->setContentsMargins(8, 8, 8, 8);
    layout->setSpacing(4);
    for (QWidget* widget : std::initializer_list<QWidget*>{previous_, number_, total_, next_})
        layout->addWidget(widget);
    layout->addStretch();
    for (QWidget* widget : std::initializer_list<QWidget*>{zoomOut_, zoomPlace_, zoomIn_}) layout->addWidget(widget);
    layout->addStretch();
    layout->addWidget(convert_);

    connect(number_, &QLineEdit::editingFinished, this, [this] {
        // editingFinished also comes when the field merely loses the focus, hence the comparison
        // with page_. Typing 7 asks for page 6; text that is no number reads as 0, becomes −1 and
        // is ignored.
        if (const int page = number_->text().toInt() - 1; page >= 0 && page != page_) OnPage(page);
        // Puts the number of the shown page back after an entry that led nowhere.
        number_->setText(page_ >= 0 ? QString::number(page_ + 1) : QString());
    });
    connect(convert_, &QAbstractButton::clicked, this, [this] { OnConvert(); });
    languages::keepTranslated(this, [this] { translate(); });
    // Starts without a page, with the page and zoom controls disabled. It touches most widgets, so
    // they must all exist by now.
    SetPage(-1, 0);
}

QToolButton* PageBar::addButton(const char* name, const char* icon, std::function<void()> click) {
    auto* button = new QToolButton;
    button->setObjectName(name);
    button->setAutoRaise(true);
    button->setIcon(icons::line(icon));
    button->setIconSize({16, 16});
    // Holding the button down goes on paging or zooming.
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
    name(zoom_, "hintZoom");
    convert_->setText(languages::text("actCurrConvert"));
    convert_->setMinimumWidth(fontMetrics().horizontalAdvance(convert_->text()) + 32);
    // Has to come before widestSize, which measures these texts.
    for (QAction* choice : choices_->actions()) choice->setText(zoomText(choice->data().toInt()));
    zoomPlace_->setFixedWidth(zoom_->widestSize());
    // Renews the text on the zoom button, which would otherwise stay in the former language.
    SetZoom(chosenZoom_);
}

void PageBar::SetPage(int page, int count) {
    const bool isShown = page >= 0;
    // While the user types, the field is left alone unless the page really changes, so a call that
    // only brings a new count doesn't wipe the entry. The test needs the old page_ and so comes
    // before the assignment.
    if (page != page_ || !number_->hasFocus()) number_->setText(isShown ? QString::number(page + 1) : QString());
    page_ = page;
    total_->setText(QStringLiteral("/ %1").arg(count));
    for (QWidget* widget : std::initializer_list<QWidget*>{number_, zoomOut_, zoom_, zoomIn_})
        widget->setEnabled(isShown);
    previous_->setEnabled(page > 0);
    // Of 5 pages, page 4 is the last: 4 + 1 is not below 5, so there is no next one.
    next_->setEnabled(isShown && page + 1 < count);
}

void PageBar::SetZoom(int zoom) {
    chosenZoom_ = zoom;
    zoom_->setText(zoomText(zoom));
    // A zoom that is none of the choices leaves them all unchecked.
    for (QAction* choice : choices_->actions()) choice->setChecked(choice->data().toInt() == zoom);
}

void PageBar::SetCanConvert(bool can) { convert_->setEnabled(can); }

}  // namespace folioport::window
