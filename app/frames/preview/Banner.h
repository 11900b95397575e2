#pragma once

#include <QWidget>
#include <functional>

class QLabel;

namespace folioport::icons {
class IconView;
}

namespace folioport::window {

class LinkButton;

/// A line above the page that says what goes on with its document.
class Banner : public QWidget {
public:
    enum class Kind { news, error };

    explicit Banner(QWidget* parent = nullptr);

    /// Plain text. Without one the banner takes no room.
    void say(Kind kind, const QString& text, const QString& link = {});

    std::function<void()> OnLink;

private:
    icons::IconView* icon_;
    QLabel* text_;
    LinkButton* link_;
};

}  // namespace folioport::window
