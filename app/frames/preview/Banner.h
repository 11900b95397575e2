#pragma once

#include <QWidget>
#include <functional>

class QLabel;
class QPushButton;

namespace folioport::window {

/// A line above the page that says what goes on with its document. Without a text it takes no room.
class Banner : public QWidget {
public:
    enum class Kind { news, error };

    explicit Banner(QWidget* parent = nullptr);

    /// Plain text. `link` is what stands on the button behind it, if there is one.
    void show(Kind kind, const QString& text, const QString& link = {});

    std::function<void()> OnLink;

private:
    QLabel *icon_, *text_;
    QPushButton* link_;
};

}  // namespace folioport::window
