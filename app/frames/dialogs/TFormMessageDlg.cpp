/*
 * Builds a dialog in three rows: icon and text, optional content, then links and buttons. Each
 * button and link ends the dialog with the number it was added with, which exec() returns. Buttons
 * are also entered in answers_, from which reject() works out what Escape or closing the window
 * means. Links aren't entered there, so closing can't answer one.
 */
#include "app/frames/dialogs/TFormMessageDlg.h"

#include <QClipboard>
#include <QDialogButtonBox>
#include <QGridLayout>
#include <QGuiApplication>
#include <QKeyEvent>
#include <QLabel>
#include <QPushButton>
#include <algorithm>

#include "app/frames/dialogs/TextView.h"
#include "app/frames/preview/LinkButton.h"
#include "app/icons/icons.h"
#include "app/languages/languages.h"

namespace folioport::window {

namespace {

constexpr int messageIcon = 32;

struct Look {
    const char* icon;
    QPalette::ColorRole color;
};
// Indexed by MessageType, so the order must stay that of the enum: warning, error, information,
// confirmation.
constexpr Look looks[] = {
    {"warning", QPalette::BrightText},
    {"error", QPalette::BrightText},
    {"info", QPalette::Link},
    {"question", QPalette::Link},
};

struct KnownButton {
    MessageButtons button;
    const char *name, *text;
    int answer;
};
// Buttons are added in this order, whatever the order of the flags, and the first one added
// becomes the default: Yes for mbYes | mbNo, but No for mbNo | mbCancel.
constexpr KnownButton knownButtons[] = {
    {mbYes, "btnYes", "IDS_2", mrYes}, {mbYesToAll, "btnYesToAll", "btnYesToAll", mrYesToAll},
    {mbOK, "btnOK", "IDS_1", mrOK},    {mbOpenFolder, "btnOpenFolder", "IDS_23", mrOpenFolder},
    {mbNo, "btnNo", "IDS_4", mrNo},    {mbCancel, "btnCancel", "IDS_6", mrCancel},
};

// The role lets the button box place a button as the desktop does; the number that the dialog
// answers doesn't depend on it.
QDialogButtonBox::ButtonRole roleOf(int answer) {
    switch (answer) {
        case mrCancel: return QDialogButtonBox::RejectRole;
        case mrNo: return QDialogButtonBox::NoRole;
        case mrYes:
        case mrYesToAll: return QDialogButtonBox::YesRole;
        default: return QDialogButtonBox::AcceptRole;
    }
}

}  // namespace

TFormMessageDlg::TFormMessageDlg(QWidget* parent, const QString& text, MessageType type)
    : QDialog(parent),
      text_(text),
      layout_(new QGridLayout(this)),
      links_(new QHBoxLayout),
      buttons_(new QDialogButtonBox(this)) {
    setObjectName("FormMessageDlg");
    setWindowTitle(QGuiApplication::applicationDisplayName());
    const Look& look = looks[static_cast<int>(type)];
    auto* icon = new QLabel(this);
    icon->setPixmap(icons::line(look.icon, look.color).pixmap({messageIcon, messageIcon}, devicePixelRatioF()));
    auto* message = new TextView(this);
    message->setObjectName("lblMessage");
    message->showText(text);

    layout_->setContentsMargins(24, 24, 24, 16);
    layout_->setHorizontalSpacing(16);
    layout_->setVerticalSpacing(16);
    // Lets the dialog grow with what setContent and addButton put in after the constructor.
    layout_->setSizeConstraint(QLayout::SetFixedSize);
    layout_->setColumnStretch(1, 1);
    layout_->addWidget(icon, 0, 0, Qt::AlignTop);
    layout_->addWidget(message, 0, 1, Qt::AlignLeft | Qt::AlignVCenter);
    auto* bottom = new QHBoxLayout;
    bottom->addLayout(links_);
    bottom->addSpacing(8);
    bottom->addStretch();
    bottom->addWidget(buttons_);
    layout_->addLayout(bottom, 2, 0, 1, 2);
}

void TFormMessageDlg::setContent(QWidget* content) { layout_->addWidget(content, 1, 1); }

void TFormMessageDlg::addButtons(MessageButtons buttons) {
    for (const KnownButton& known : knownButtons) {
        if (buttons & known.button) addButton(known.name, known.text, known.answer);
    }
}

QPushButton* TFormMessageDlg::addButton(const char* name, const char* text, int answer) {
    auto* button = new QPushButton(languages::text(text));
    button->setObjectName(name);
    // At least 88 wide, and 32 wider than the text: a text of 40 gets 88, one of 70 gets 102.
    button->setMinimumSize(std::max(88, button->fontMetrics().horizontalAdvance(button->text()) + 32), 32);
    buttons_->addButton(button, roleOf(answer));
    connect(button, &QPushButton::clicked, this, [this, answer] { done(answer); });
    // Empty only for the first button, so this has to come before the answer is stored.
    if (answers_.empty()) {
        button->setDefault(true);
        button->setFocus();
    }
    answers_[answer] = button;
    return button;
}

void TFormMessageDlg::addLink(const QString& name, const QString& caption, int answer) {
    auto* link = new LinkButton(this);
    link->setObjectName(name);
    link->setText(caption);
    links_->addWidget(link);
    connect(link, &LinkButton::clicked, this, [this, answer] { done(answer); });
}

void TFormMessageDlg::reject() {
    // Cancel goes before No if both are there. Without either, the lowest number is taken, which
    // for a single button is its own: a box with just OK answers mrOK.
    for (const int answer : {mrCancel, mrNo}) {
        if (answers_.contains(answer)) return done(answer);
    }
    done(answers_.empty() ? mrCancel : answers_.begin()->first);
}

void TFormMessageDlg::keyPressEvent(QKeyEvent* event) {
    // A focused button has no use for these keys and leaves them to the dialog, so the whole
    // message is copied without selecting it first.
    if (event->matches(QKeySequence::Copy))
        QGuiApplication::clipboard()->setText(text_);
    else
        QDialog::keyPressEvent(event);
}

}  // namespace folioport::window
