/*
 * Builds a message box from the parameters, runs it and returns its answer; the plain form is the
 * one without links.
 */
#include "app/frames/dialogs/ShowMessageDlg.h"

#include "app/frames/dialogs/TFormMessageDlg.h"

namespace folioport::window {

int ShowMessageDlg(QWidget* parent, const QString& text, MessageType type, MessageButtons buttons) {
    return ShowMessageDlgEx(parent, text, type, buttons, {});
}

int ShowMessageDlgEx(QWidget* parent, const QString& text, MessageType type, MessageButtons buttons,
                     const tagTDorvMsgDlgParams& parameters) {
    TFormMessageDlg dialog(parent, text, type);
    dialog.addButtons(buttons);
    // Names count from 1, answers from mrLink: the second caption is lnk2 and answers 21.
    for (int link = 0; link < parameters.captions.size(); ++link)
        dialog.addLink("lnk" + QString::number(link + 1), parameters.captions[link], mrLink + link);
    return dialog.exec();
}

}  // namespace folioport::window
