#pragma once

#include <QWidget>

class QSlider;

namespace folioport::window {

/// How well JPEG pictures keep what they show.
class QualityFrame : public QWidget {
public:
    static constexpr int usualQuality = 90;

    explicit QualityFrame(QWidget* parent = nullptr);

    /// 1 to 100.
    int quality() const;

private:
    QSlider* slider_;
};

}  // namespace folioport::window
