/*
 * Shows an icon, a wrapped text and an optional link, and takes no room while there is nothing to
 * say. Each call of say sets all three anew, so nothing of the last message stays.
 */
#include "app/frames/preview/Banner.h"

#include <QHBoxLayout>
#include <QLabel>

#include "app/frames/preview/LinkButton.h"
#include "app/icons/IconView.h"
#include "app/icons/icons.h"

namespace folioport::window {

Banner::Banner(QWidget* parent)
    : QWidget(parent), icon_(new icons::IconView(16)), text_(new QLabel), link_(new LinkButton) {
    setObjectName("PanelBanner");
    setAutoFillBackground(true);
    setBackgroundRole(QPalette::Base);
    text_->setObjectName("lblBanner");
    // Shows markup in a message as it stands instead of reading it as rich text.
    text_->setTextFormat(Qt::PlainText);
    text_->setWordWrap(true);
    link_->setObjectName("btnBanner");
    auto* layout = new QHBoxLayout(this);
    layout->setContentsMargins(16, 8, 16, 8);
    layout->setSpacing(8);
    layout->addWidget(icon_);
    layout->addWidget(text_, 1);
    layout->addWidget(link_);
    connect(link_, &QAbstractButton::clicked, this, [this] {
        // Calling an empty std::function would throw.
        if (OnLink) OnLink();
    });
    hide();
}

void Banner::say(Kind kind, const QString& text, const QString& link) {
    const bool isError = kind == Kind::error;
    icon_->setIcon(icons::line(isError ? "error" : "info", isError ? QPalette::BrightText : QPalette::Link));
    text_->setText(text);
    link_->setText(link);
    link_->setVisible(!link.isEmpty());
    setVisible(!text.isEmpty());
}

}  // namespace folioport::window
