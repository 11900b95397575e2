/*
 * Shows a start window with a progress bar, but just for a start that takes long. No timer runs:
 * the window appears within the first SetSplashProgress call that comes after the wait, and
 * without such a call it stays unseen. Before ShowSplash and after HideSplash, progress is
 * ignored.
 */
#include "app/frames/dialogs/splash.h"

#include <QCoreApplication>
#include <QElapsedTimer>
#include <QLabel>
#include <QProgressBar>
#include <QVBoxLayout>
#include <algorithm>
#include <memory>

#include "app/icons/icons.h"
#include "app/util/versions.h"

namespace folioport::window {

namespace {

constexpr int patience = 500;  // ms

class SplashForm : public QWidget {
public:
    SplashForm() : QWidget(nullptr, Qt::SplashScreen) {
        setObjectName("frmSplash");
        auto* icon = new QLabel(this);
        icon->setPixmap(icons::program().pixmap({64, 64}, devicePixelRatioF()));
        auto* name = new QLabel(DorvUTILS::GetVersionInfo("ProductName"), this);
        QFont large = name->font();
        large.setPointSizeF(large.pointSizeF() * 1.8);
        name->setFont(large);
        gauge_ = new QProgressBar(this);
        gauge_->setObjectName("prgSplash");
        gauge_->setTextVisible(false);
        gauge_->setFixedSize(240, 8);
        auto* layout = new QVBoxLayout(this);
        layout->setContentsMargins(48, 40, 48, 40);
        layout->setSpacing(16);
        layout->addWidget(icon, 0, Qt::AlignHCenter);
        layout->addWidget(name, 0, Qt::AlignHCenter);
        layout->addWidget(gauge_);
        start_.start();
    }

    void setProgress(int value) {
        // QProgressBar ignores a value above its maximum, 100 by default: at 95, a relative 10
        // leaves it at 95.
        gauge_->setValue(std::max(value, gauge_->value()));
        if (!isVisible() && start_.elapsed() < patience) return;
        show();
        // Paints the window while the caller keeps the thread busy. User input is held back, so
        // that no click or key is handled in the midst of the start.
        QCoreApplication::processEvents(QEventLoop::ExcludeUserInputEvents);
    }
    int progress() const { return gauge_->value(); }

private:
    QProgressBar* gauge_;
    QElapsedTimer start_;
};

// A widget must be gone before the application object is, so HideSplash has to be called by then.
std::unique_ptr<SplashForm> splash;

}  // namespace

void ShowSplash() {
    if (!splash) splash = std::make_unique<SplashForm>();
}

void SetSplashProgress(int value, bool isRelative) {
    if (splash) splash->setProgress(isRelative ? splash->progress() + value : value);
}

void HideSplash() { splash.reset(); }

}  // namespace folioport::window
