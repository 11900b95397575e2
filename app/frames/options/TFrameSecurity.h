#pragma once

#include <QWidget>
#include <string>

class QCheckBox;
class QLineEdit;

namespace folioport::window {

/// The passwords and rights of a PDF. They are kept nowhere else.
class TFrameSecurity : public QWidget {
public:
    explicit TFrameSecurity(QWidget* parent = nullptr);

    /// The "PDFOptions" element; empty without protection.
    std::string GetOptionsXml() const;
    /// False, after a message, when a password is too long or nothing would be protected.
    bool CheckPasswords();

private:
    QCheckBox* protect_;
    QWidget* details_;
    QLineEdit *userPassword_, *ownerPassword_;
    QCheckBox *print_, *modify_, *copy_;
};

}  // namespace folioport::window
