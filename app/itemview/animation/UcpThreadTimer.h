#pragma once

#include <QTimer>
#include <functional>

namespace folioport::itemview {

/// Ticks on the thread of the window. While a tick is late, no others pile up behind it.
class UcpThreadTimer : public QTimer {
public:
    explicit UcpThreadTimer(QObject* parent = nullptr);

    std::function<void(UcpThreadTimer* sender)> OnTimer;

    int Interval() const { return interval(); }
    /// Milliseconds; 0 and less are ignored.
    void SetInterval(int milliseconds);
    bool Enabled() const { return isActive(); }
    void SetEnabled(bool enabled);

    void DoTimer();
};

}  // namespace folioport::itemview
