#pragma once

#include <QAction>
#include <QObject>
#include <functional>

namespace folioport::window {

/// The commands of the program. Each is one QAction with its text, icon and keys; menus, buttons and the keyboard all
/// use the same one. Whoever can carry a command out connects itself to it.
class TAppDataModule : public QObject {
public:
    TAppDataModule();

    QAction* action(const QString& name) const;
    void on(const QString& name, QObject* context, const std::function<void()>& handler);

    /// Commands that need a document are disabled without one.
    void setHasDocuments(bool hasDocuments);
};

}  // namespace folioport::window
