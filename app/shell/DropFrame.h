#pragma once

#include <QWidget>
#include <filesystem>
#include <functional>
#include <vector>

namespace folioport::window {

/// Lets files be dropped anywhere on a window. Meanwhile a part of it has a frame in the accent colour.
class DropFrame : public QWidget {
public:
    explicit DropFrame(QWidget* window);

    /// The part that answers. It must be set.
    std::function<const QWidget*()> field;
    std::function<void(std::vector<std::filesystem::path>)> OnDrop;

protected:
    bool eventFilter(QObject* window, QEvent* event) override;
    void paintEvent(QPaintEvent* event) override;
};

}  // namespace folioport::window
