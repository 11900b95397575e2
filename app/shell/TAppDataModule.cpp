/*
 * Creates the program's actions from a table, puts the saved language and skin into effect, and
 * carries out the commands that need no document and no window. The actions are children of this
 * object and are found by their object name, so makeActions() has to run before action(), on() or
 * setHasDocuments(). Other parts connect their own handlers with on(). A change of language or
 * skin takes effect first and is then written to settings_ for the next start.
 */
#include "app/shell/TAppDataModule.h"

#include <QActionGroup>
#include <QApplication>
#include <QDir>

#include "app/controls/applicationSkin.h"
#include "app/conversion/formats.h"
#include "app/frames/dialogs/DorvHelp.h"
#include "app/frames/dialogs/TFormAbout.h"
#include "app/icons/icons.h"
#include "app/languages/languages.h"
#include "app/shell/settings.h"
#include "app/util/versions.h"

namespace folioport::window {

namespace {

// Gives the bare true in the table below a name that can be read.
constexpr bool needsDocument = true;

// One row of the command table. `name` becomes the object name by which action() finds the
// command; `keys` may hold several shortcuts, parted by semicolons as
// QKeySequence::listFromString() reads them.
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

int skinCount() { return static_cast<int>(controls::SkinColors::all().size()); }

}  // namespace

TAppDataModule::TAppDataModule() : skin_(settings_.Read(settings::skin)) {
    // The saved number may lie outside the skins there are. changeSkin() and useSkin() then work
    // from a valid one.
    if (skin_ < 0 || skin_ >= skinCount()) skin_ = controls::SkinColors::usual;
    controls::useSkin(skin_);
    languages::setLanguage(settings_.Read(settings::language));
    makeActions();
    // Nothing is open yet. This needs the actions made just before.
    setHasDocuments(false);

    QString help = settings_.Read(settings::helpPage);
    // Without a page in the settings the help is the one beside the program.
    if (help.isEmpty()) help = QDir(QCoreApplication::applicationDirPath()).filePath("Folioport.html");
    DorvHelp::Initialize(help.toStdString(), DorvHelp::DorvHelpType(settings_.Read(settings::helpType)));
    on("actHelp", this, [] { DorvHelp::Show(); });
    on("actAbout", this, [this] { showAbout(); });
    on("actChangeLanguage", this, [this] { changeLanguage(); });
    on("ChangeSkin", this, [this] { changeSkin(); });
    const std::pair<const char*, settings::Text> addresses[] = {{"actHomePage", settings::homePage},
                                                                {"actSupport", settings::supportPage},
                                                                {"actEmail", settings::supportEmail}};
    // A command without an address would lead nowhere, so it is hidden rather than disabled.
    for (const auto& [command, setting] : addresses) action(command)->setVisible(site_.hasAddress(setting));
    on("actHomePage", this, [this] { site_.openPage(settings::homePage); });
    on("actSupport", this, [this] { site_.openPage(settings::supportPage); });
    on("actEmail", this, [this] { writeQuestion(); });
}

void TAppDataModule::makeActions() {
    // The text comes from a function and not as a string, so that it can be fetched anew whenever
    // the language changes.
    auto add = [this](const QString& name, const std::function<QString()>& text) {
        auto* action = new QAction(this);
        action->setObjectName(name);
        languages::keepTranslated(action, [action, text] {
            action->setText(text());
            action->setIconText(action->text());  // else buttons leave out the dots
        });
        return action;
    };
    for (const Command& command : commands) {
        // The reference to the row may be kept, since the table lasts as long as the program.
        QAction* action = add(command.name, [&command] { return languages::text(command.name); });
        if (*command.icon) action->setIcon(icons::line(command.icon));
        action->setShortcuts(QKeySequence::listFromString(command.keys));
        action->setProperty("needsDocument", command.isForDocuments);
    }
    // An action group is exclusive unless told otherwise, so checking one format takes the check
    // from the one before.
    auto* targets = new QActionGroup(this);
    for (const TargetFormat& format : targetFormats()) {
        const QString label = format.label();
        // The label makes the name: a label X gives actToX. TfrmMain puts the names together in
        // the same way to connect and trigger these actions, so both must change together.
        QAction* action = add("actTo" + label, [label] { return languages::text("actToFormat", label); });
        action->setCheckable(true);
        targets->addAction(action);
    }
}

void TAppDataModule::changeLanguage() {
    // Languages count from 1. Of three, 1 leads to 2, 2 to 3, and 3 to 3 % 3 + 1 = 1.
    const int next = languages::language() % static_cast<int>(languages::languages().size()) + 1;
    languages::setLanguage(next);
    settings_.Write(settings::language, next);
}

void TAppDataModule::changeSkin() {
    // Skins count from 0, so of three the last, 2, leads to (2 + 1) % 3 = 0.
    skin_ = (skin_ + 1) % skinCount();
    controls::useSkin(skin_);
    settings_.Write(settings::skin, skin_);
}

void TAppDataModule::writeQuestion() {
    // Goes into the subject as name and version in brackets, so that the mail tells which program
    // it is about.
    const QString product =
        '(' + DorvUTILS::GetVersionInfo("ProductName") + ' ' + DorvUTILS::GetVersionInfo("FileVersion") + ')';
    site_.writeMail("question Lumitra " + product, languages::text("IDS_8"));
}

void TAppDataModule::showAbout() {
    const std::filesystem::path folder = QCoreApplication::applicationDirPath().toStdString();
    TFormAbout box(QApplication::activeWindow());
    box.SetDocuments(folder / "About.rtf", folder / "EULA.rtf");
    box.exec();
}

QAction* TAppDataModule::action(const QString& name) const {
    auto* action = findChild<QAction*>(name);
    // A misspelt name ends the program at its first use instead of leaving a button or menu entry
    // without effect.
    if (!action) qFatal("there is no command %s", qUtf8Printable(name));
    return action;
}

void TAppDataModule::on(const QString& name, QObject* context, const std::function<void()>& handler) {
    // The connection ends with `context`, so a handler isn't called after the object it works on
    // has gone.
    connect(action(name), &QAction::triggered, context, handler);
}

void TAppDataModule::setHasDocuments(bool hasDocuments) {
    for (QAction* action : findChildren<QAction*>()) {
        // The actions of the target formats don't have the property. It reads as false for them,
        // and they stay as they are.
        if (action->property("needsDocument").toBool()) action->setEnabled(hasDocuments);
    }
}

}  // namespace folioport::window
