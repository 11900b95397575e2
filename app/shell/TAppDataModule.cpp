#include "app/shell/TAppDataModule.h"

#include <QActionGroup>

#include "app/conversion/formats.h"
#include "app/icons/icons.h"
#include "app/languages/languages.h"

namespace folioport::window {

namespace {

constexpr bool needsDocument = true;

struct Command {
    const char* name;  // also the key of its text
    const char* icon = "";
    const char* keys = "";
    bool isForDocuments = false;
};

constexpr Command commands[] = {
    {"actAddFiles", "addFiles", "Ctrl+O"},
    {"actDeleteFiles", "", "Ctrl+W; Ctrl+F4", needsDocument},
    {"actDeleteAll", "", "", needsDocument},
    {"actPrevFile", "previous", "Ctrl+Shift+Tab", needsDocument},
    {"actNextFile", "next", "Ctrl+Tab", needsDocument},
    {"actPrevPage", "", "Ctrl+Left", needsDocument},
    {"actNextPage", "", "Ctrl+Right", needsDocument},
    {"actPrint", "print", "Ctrl+P", needsDocument},
    {"actZoomIn", "zoomIn", "Ctrl++; Ctrl+=", needsDocument},
    {"actZoomOut", "zoomOut", "Ctrl+-", needsDocument},
    {"actZoomToPage", "fitPage", "Ctrl+0", needsDocument},
    {"actZoomToWidth", "fitWidth", "Ctrl+1", needsDocument},
    {"actCurrConvert", "convert", "", needsDocument},
    {"actSetAvailableFormat", "", "", needsDocument},
    {"actFindTarget", "", "", needsDocument},
    {"actToImage"},
    {"actChangeLanguage", "", "Ctrl+Shift+F12; Alt+F12"},
    {"ChangeSkin"},
    {"actHelp", "question", "F1"},
    {"actHomePage"},
    {"actSupport"},
    {"actEmail"},
    {"actAbout", "info", "Ctrl+F1"},
    {"actAppClose"},
};

}  // namespace

TAppDataModule::TAppDataModule() {
    auto add = [this](const QString& name) {
        auto* action = new QAction(this);
        action->setObjectName(name);
        languages::keepTranslated(action, [action, name] { action->setText(languages::text(name)); });
        return action;
    };
    for (const Command& command : commands) {
        QAction* action = add(command.name);
        if (*command.icon) action->setIcon(icons::line(command.icon));
        action->setShortcuts(QKeySequence::listFromString(command.keys));
        action->setProperty("needsDocument", command.isForDocuments);
    }
    auto* targets = new QActionGroup(this);
    for (const TargetFormat& format : targetFormats()) {
        QAction* action = add("actTo" + QString(format.label));
        action->setCheckable(true);
        action->setData(format.type);
        targets->addAction(action);
    }
    setHasDocuments(false);
}

QAction* TAppDataModule::action(const QString& name) const { return findChild<QAction*>(name); }

void TAppDataModule::on(const QString& name, QObject* context, const std::function<void()>& handler) {
    connect(action(name), &QAction::triggered, context, handler);
}

void TAppDataModule::setHasDocuments(bool hasDocuments) {
    for (QAction* action : findChildren<QAction*>()) {
        if (action->property("needsDocument").toBool()) action->setEnabled(hasDocuments);
    }
}

}  // namespace folioport::window
