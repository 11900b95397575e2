/*
 * Asks for the password of a document in a modal dialog and returns what was typed. After a wrong
 * attempt the caller passes `wasWrong`, which puts the error above the question and makes the
 * dialog a warning. The password isn't tested here, so repeating the question is up to the caller.
 */
#include "app/frames/dialogs/AskPassword.h"

#include <QCheckBox>
#include <QLineEdit>
#include <QVBoxLayout>

#include "app/frames/dialogs/TFormMessageDlg.h"
#include "app/languages/languages.h"
#include "app/util/shellFolders.h"

namespace folioport::window {

std::optional<std::string> AskPassword(QWidget* parent, const std::filesystem::path& file, bool wasWrong) {
    const QString question = languages::text("askPassword", DorvUTILS::DisplayNameABS(file));
    TFormMessageDlg dialog(parent, wasWrong ? languages::text("errPassword") + "\n\n" + question : question,
                           wasWrong ? MessageType::warning : MessageType::confirmation);
    dialog.setObjectName("frmCheckSecurity");

    auto* content = new QWidget(&dialog);
    auto* password = new QLineEdit(content);
    password->setObjectName("edtPassword");
    password->setAccessibleName(languages::text("capPassword"));
    password->setEchoMode(QLineEdit::Password);
    password->setFixedHeight(32);
    password->setMinimumWidth(320);
    auto* show = new QCheckBox(languages::text("optShowPassword"), content);
    show->setObjectName("chkShowPassword");
    // Changes just the way the text is displayed; what has been typed stays.
    QObject::connect(show, &QCheckBox::toggled, password,
                     [password](bool on) { password->setEchoMode(on ? QLineEdit::Normal : QLineEdit::Password); });
    auto* layout = new QVBoxLayout(content);
    layout->setContentsMargins({});
    layout->setSpacing(8);
    layout->addWidget(password);
    layout->addWidget(show);
    dialog.setContent(content);
    dialog.addButtons(mbOK | mbCancel);
    password->setFocus();
    // Cancelling gives no value, while OK with an empty field gives an empty string. Callers have
    // to tell the two apart.
    if (dialog.exec() != mrOK) return std::nullopt;
    // The result is UTF-8, whatever the locale.
    return password->text().toStdString();
}

}  // namespace folioport::window
