#pragma once

#include <QPropertyAnimation>
#include <QToolButton>
#include <QWidget>
#include <functional>

namespace folioport::window {

/// A caption that shows and hides what lies below it.
class RollUpPanel : public QWidget {
public:
    /// The caption is the text of `name`.
    RollUpPanel(const QString& name, QWidget* content, QWidget* parent);

    bool isRolledOut() const { return isRolledOut_; }
    void setRolledOut(bool isRolledOut);
    /// What it takes when it has finished moving.
    int wantedHeight() const;

    /// The user has rolled it out.
    std::function<void()> OnRollOut;

protected:
    void resizeEvent(QResizeEvent* event) override;
    bool eventFilter(QObject* object, QEvent* event) override;

private:
    void fit();

    QToolButton* caption_;
    QWidget* window_;  // through which the content is seen
    QWidget* content_;
    QVariantAnimation movement_;
    bool isRolledOut_ = false;
};

}  // namespace folioport::window
