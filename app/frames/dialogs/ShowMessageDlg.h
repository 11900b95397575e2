#pragma once

#include <QStringList>

class QWidget;

namespace folioport::window {

enum class MessageType { warning, error, information, confirmation };

/// The buttons of a message box; several are joined with "|".
enum MessageButtons : unsigned {
    mbYes = 1 << 0,
    mbNo = 1 << 1,
    mbOK = 1 << 2,
    mbCancel = 1 << 3,
    mbYesToAll = 1 << 9,
    mbOpenFolder = 1 << 16,
};
constexpr MessageButtons operator|(MessageButtons one, MessageButtons other) {
    return static_cast<MessageButtons>(static_cast<unsigned>(one) | other);
}

/// What a message box answers. Closing it is the same as Cancel, or No, or the only button that there is.
enum MessageResult { mrOK = 1, mrCancel = 2, mrYes = 6, mrNo = 7, mrYesToAll = 10, mrOpenFolder = 17, mrLink = 20 };

struct tagTDorvMsgDlgParams {
    QStringList captions;  // of links beside the buttons; they answer mrLink, mrLink + 1 and so on
};

/// Shows a text, letter for letter, and waits for a button. The user can copy the text.
int ShowMessageDlg(QWidget* parent, const QString& text, MessageType type, MessageButtons buttons = mbOK);
int ShowMessageDlgEx(QWidget* parent, const QString& text, MessageType type, MessageButtons buttons,
                     const tagTDorvMsgDlgParams& parameters);

}  // namespace folioport::window
