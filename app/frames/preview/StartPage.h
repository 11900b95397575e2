#pragma once

#include <QWidget>
#include <functional>

class QLabel;
class QPushButton;

namespace folioport::window {

/// What stands in the preview's place while no document is open: where to drop documents, and what to do then.
class StartPage : public QWidget {
public:
    explicit StartPage(QWidget* parent = nullptr);

    std::function<void()> OnAddFiles;

    /// What documents are dropped on.
    const QWidget* dropArea() const { return area_; }

private:
    void translate();

    QWidget* area_;
    QLabel *welcome_, *formats_, *steps_[3];
    QPushButton* add_;
};

}  // namespace folioport::window
