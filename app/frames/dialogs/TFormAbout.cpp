/*
 * Lays out a dialog with icon, name, version and a Close button, and keeps a tab widget hidden
 * between them. SetDocuments gives that a tab for each file that it finds and only then shows it,
 * so the dialog is complete without documents as well.
 */
#include "app/frames/dialogs/TFormAbout.h"

#include <QDialogButtonBox>
#include <QGridLayout>
#include <QGuiApplication>
#include <QLabel>
#include <QPushButton>
#include <QTabWidget>

#include "app/frames/dialogs/DocumentPages.h"
#include "app/icons/icons.h"
#include "app/languages/languages.h"
#include "app/util/versions.h"

namespace folioport::window {

namespace {

constexpr int programIcon = 64;

}  // namespace

TFormAbout::TFormAbout(QWidget* parent) : QDialog(parent), pages_(new QTabWidget(this)) {
    const QString program = DorvUTILS::GetVersionInfo("ProductName");
    setObjectName("FormAbout");
    setWindowTitle(languages::text("capAbout", QGuiApplication::applicationDisplayName()));
    auto* icon = new QLabel(this);
    icon->setPixmap(icons::program().pixmap({programIcon, programIcon}, devicePixelRatioF()));
    auto* name = new QLabel(program, this);
    QFont large = name->font();
    large.setPointSizeF(large.pointSizeF() * 1.8);
    name->setFont(large);
    auto* version = new QLabel(languages::text("aboutVersion", DorvUTILS::FileVersion()), this);
    version->setObjectName("lblVersion");
    version->setForegroundRole(QPalette::PlaceholderText);
    version->setTextInteractionFlags(Qt::TextSelectableByMouse);
    pages_->setObjectName("tabDocuments");
    // With just one document there is no tab bar.
    pages_->setTabBarAutoHide(true);
    pages_->setDocumentMode(true);
    pages_->setFixedSize(480, 240);
    pages_->hide();
    auto* buttons = new QDialogButtonBox(this);
    auto* close = new QPushButton(languages::text("btnClose"));
    close->setObjectName("btnClose");
    close->setMinimumSize(88, 32);
    close->setDefault(true);
    buttons->addButton(close, QDialogButtonBox::RejectRole);
    // The role above only places the button. The signals of the button box aren't connected, so
    // this click is what closes the dialog.
    connect(close, &QPushButton::clicked, this, &QDialog::accept);

    auto* layout = new QGridLayout(this);
    layout->setContentsMargins(24, 24, 24, 16);
    layout->setHorizontalSpacing(16);
    layout->setVerticalSpacing(0);
    // Ties the dialog to its size hint: the user can't resize it, and it grows by itself when the
    // tabs are shown.
    layout->setSizeConstraint(QLayout::SetFixedSize);
    layout->setColumnStretch(1, 1);
    layout->addWidget(icon, 0, 0, 2, 1);
    layout->addWidget(name, 0, 1, Qt::AlignBottom);
    layout->addWidget(version, 1, 1, Qt::AlignTop);
    layout->setRowMinimumHeight(2, 16);
    layout->addWidget(pages_, 3, 0, 1, 2);
    layout->setRowMinimumHeight(4, 16);
    layout->addWidget(buttons, 5, 0, 1, 2);
}

// Each call adds tabs and removes none, so a second call with the same files would show them
// twice. The order of the pairs is the order of the tabs.
void TFormAbout::SetDocuments(const std::filesystem::path& about, const std::filesystem::path& license) {
    for (const auto& [file, caption] : {std::pair(about, "aboutProgram"), std::pair(license, "aboutLicense")}) {
        std::error_code error;
        // With an error code this doesn't throw; a path that can't be examined counts as absent.
        if (!std::filesystem::is_regular_file(file, error)) continue;
        pages_->addTab(new DocumentPages(file, pages_), languages::text(caption));
        pages_->show();
    }
}

}  // namespace folioport::window
