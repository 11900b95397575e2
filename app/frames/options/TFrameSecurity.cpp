/*
 * Collects the passwords and rights for a protected PDF and writes them as XML. One check box
 * shows or hides all the rest and decides whether it counts: while it is off, GetOptionsXml gives
 * an empty string and CheckPasswords accepts, whatever the hidden fields hold. GetOptionsXml
 * checks no lengths or combinations itself, so CheckPasswords has to come first.
 */
#include "app/frames/options/TFrameSecurity.h"

#include <QCheckBox>
#include <QLabel>
#include <QLineEdit>
#include <QVBoxLayout>

#include "app/frames/dialogs/ShowMessageDlg.h"
#include "app/languages/languages.h"
#include "platform/xml/XmlStringWriter.h"

namespace folioport::window {

namespace {

constexpr int longestPassword = 32;

QCheckBox* addBox(QLayout& layout, const char* name, const char* text) {
    auto* box = new QCheckBox;
    box->setObjectName(name);
    languages::keepTranslated(box, [box, text] { box->setText(languages::text(text)); });
    layout.addWidget(box);
    return box;
}

QLineEdit* addPassword(QBoxLayout& layout, const char* name, const char* text) {
    auto* label = new QLabel;
    auto* field = new QLineEdit;
    label->setBuddy(field);
    languages::keepTranslated(label, [label, text] { label->setText(languages::text(text)); });
    field->setObjectName(name);
    field->setFixedHeight(32);
    field->setEchoMode(QLineEdit::Password);
    layout.addWidget(label);
    // Draws the field closer to its label than the layout's spacing of 8.
    layout.addSpacing(-4);
    layout.addWidget(field);
    return field;
}

}  // namespace

TFrameSecurity::TFrameSecurity(QWidget* parent) : QWidget(parent), details_(new QWidget(this)) {
    setObjectName("FrameSecurity");
    auto* layout = new QVBoxLayout(this);
    layout->setContentsMargins({});
    layout->setSpacing(8);
    protect_ = addBox(*layout, "chkProtect", "optProtect");
    layout->addWidget(details_);

    // What is added to this layout becomes a child of details_, so hiding that one widget hides it
    // all.
    auto* details = new QVBoxLayout(details_);
    details->setContentsMargins({});
    details->setSpacing(8);
    userPassword_ = addPassword(*details, "edtUserPassword", "optUserPassword");
    ownerPassword_ = addPassword(*details, "edtOwnerPassword", "optOwnerPassword");
    QCheckBox* show = addBox(*details, "chkShowPasswords", "optShowPasswords");
    details->addSpacing(8);
    print_ = addBox(*details, "chkPrint", "optAllowPrint");
    modify_ = addBox(*details, "chkModify", "optAllowModify");
    copy_ = addBox(*details, "chkCopy", "optAllowCopy");
    // All rights are granted at first, so protection without a user password is refused until one
    // of them is taken away.
    for (QCheckBox* right : {print_, modify_, copy_}) right->setChecked(true);

    // Matches protect_, which starts unchecked and sends no toggled until it changes.
    details_->hide();
    connect(protect_, &QCheckBox::toggled, details_, &QWidget::setVisible);
    connect(show, &QCheckBox::toggled, this, [this](bool isOn) {
        for (QLineEdit* field : {userPassword_, ownerPassword_})
            field->setEchoMode(isOn ? QLineEdit::Normal : QLineEdit::Password);
    });
}

// A right that isn't written would be granted, and without "UserPassword" none is.
std::string TFrameSecurity::GetOptionsXml() const {
    if (!protect_->isChecked()) return {};
    std::string xml = "<PDFOptions><Encryption>";
    if (!ownerPassword_->text().isEmpty()) {
        xml += "<OwnerPassword";
        appendAttribute(xml, "value", ownerPassword_->text().toStdString());
        xml += "/>";
    }
    // Written even when the password is empty, because it carries the rights: with only an owner
    // password and only printing allowed, value is empty, print is 1, modify 0 and copy 0.
    xml += "<UserPassword";
    appendAttribute(xml, "value", userPassword_->text().toStdString());
    appendAttribute(xml, "print", int{print_->isChecked()});
    appendAttribute(xml, "modify", int{modify_->isChecked()});
    appendAttribute(xml, "copy", int{copy_->isChecked()});
    return xml + "/></Encryption></PDFOptions>";
}

bool TFrameSecurity::CheckPasswords() {
    if (!protect_->isChecked()) return true;
    auto refuse = [this](QWidget* field, const QString& reason) {
        ShowMessageDlg(window(), reason, MessageType::warning);
        field->setFocus();
        return false;
    };
    for (QLineEdit* field : {userPassword_, ownerPassword_}) {
        // toUcs4 counts code points: an emoji outside the 16-bit range counts once, where the
        // QString's own size would say 2. The user password is looked at first and gets the focus
        // if both are too long.
        if (field->text().toUcs4().size() > longestPassword) return refuse(field, languages::text("errPasswordLength"));
    }
    // Without a user password the file opens for everyone, and with all rights granted nothing is
    // withheld. An owner password doesn't change this answer.
    const bool grantsAll = print_->isChecked() && modify_->isChecked() && copy_->isChecked();
    if (userPassword_->text().isEmpty() && grantsAll)
        return refuse(userPassword_, languages::text("errProtectNothing"));
    return true;
}

}  // namespace folioport::window
