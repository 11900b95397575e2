/*
 * Gives QTimer a single handler, and leaves a running wait alone when the same interval or state
 * is set again.
 */
#include "app/itemview/animation/UcpThreadTimer.h"

namespace folioport::itemview {

UcpThreadTimer::UcpThreadTimer(QObject* parent) : QTimer(parent) {
    setInterval(1000);
    connect(this, &QTimer::timeout, this, [this] { DoTimer(); });
}

void UcpThreadTimer::SetInterval(int milliseconds) {
    if (milliseconds > 0 && milliseconds != interval()) setInterval(milliseconds);
}

void UcpThreadTimer::SetEnabled(bool enabled) {
    if (enabled == isActive()) return;
    if (enabled)
        start();
    else
        stop();
}

void UcpThreadTimer::DoTimer() {
    // Called through a copy, so that a handler that replaces OnTimer doesn't destroy itself while
    // it runs.
    if (auto handler = OnTimer) handler(this);
}

}  // namespace folioport::itemview
