#pragma once

#include <QDialog>
#include <map>

#include "app/frames/dialogs/ShowMessageDlg.h"

class QDialogButtonBox;
class QGridLayout;
class QHBoxLayout;
class QPushButton;

namespace folioport::window {

/// A message or question: an icon, a text, perhaps more below it, and buttons. exec() answers with the number of the
/// button.
class TFormMessageDlg : public QDialog {
public:
    TFormMessageDlg(QWidget* parent, const QString& text, MessageType type);

    void setContent(QWidget* content);
    void addButtons(MessageButtons buttons);
    /// `text` is a key. The first button with a role to accept is the default.
    QPushButton* addButton(const char* name, const char* text, int answer);
    void addLink(const QString& name, const QString& caption, int answer);

    void reject() override;

protected:
    void keyPressEvent(QKeyEvent* event) override;

private:
    const QString text_;
    QGridLayout* layout_;
    QHBoxLayout* links_;
    QDialogButtonBox* buttons_;
    std::map<int, QPushButton*> answers_;
};

}  // namespace folioport::window
