#pragma once

#include <QWidget>
#include <filesystem>
#include <functional>
#include <vector>

namespace folioport::window {

/// Lets files be dropped anywhere on a window, which has a frame in the accent colour meanwhile.
class DropFrame : public QWidget {
public:
    explicit DropFrame(QWidget* window);

    std::function<void(std::vector<std::filesystem::path>)> OnDrop;

protected:
    bool eventFilter(QObject* window, QEvent* event) override;
    void paintEvent(QPaintEvent* event) override;
};

}  // namespace folioport::window
