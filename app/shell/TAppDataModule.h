#pragma once

#include <QAction>
#include <QObject>
#include <functional>

#include "app/shell/Site.h"
#include "app/util/DorvRegistry.h"

namespace folioport::window {

/// The commands and the settings of the program. Each command is one QAction with its text, icon and keys; menus,
/// buttons and the keyboard all use the same one. Those that need no document are carried out here, the others by who
/// connects itself to them.
class TAppDataModule : public QObject {
public:
    /// Gives the program its language and its skin.
    TAppDataModule();

    /// The program ends when there is none of that name.
    QAction* action(const QString& name) const;
    void on(const QString& name, QObject* context, const std::function<void()>& handler);
    /// Commands that need a document are disabled without one.
    void setHasDocuments(bool hasDocuments);

    DorvRegistry& settings() { return settings_; }
    Site& site() { return site_; }

private:
    void makeActions();
    void changeLanguage();
    void changeSkin();
    void writeQuestion();
    void showAbout();

    DorvRegistry settings_;
    Site site_{settings_};
    int skin_;
};

}  // namespace folioport::window
