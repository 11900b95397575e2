/*
 * Runs the program from start to exit status: it sets up Qt, builds the data module, the workspace
 * and the window in that order, and then stays in the event loop until the window's OnClose ends
 * it. The window keeps references to the other two, so they are declared first and destroyed after
 * it. Without a ready workspace, a message takes the window's place and the status is
 * EXIT_FAILURE.
 */
#include "app/shell/runProgram.h"

#include <QApplication>
#include <QSocketNotifier>
#include <csignal>
#include <cstdio>

#include <unistd.h>

#include "app/frames/dialogs/ShowMessageDlg.h"
#include "app/frames/dialogs/splash.h"
#include "app/icons/icons.h"
#include "app/languages/languages.h"
#include "app/shell/CommandLine.h"
#include "app/shell/TfrmMain.h"
#include "app/util/convertCommand.h"
#include "app/util/versions.h"

namespace folioport::window {

namespace {

/// Qt ends the process when it finds no display. What it says until then is of no use to anybody else.
void hearStart(QtMsgType type, const QMessageLogContext&, const QString&) {
    if (type != QtFatalMsg) return;
    std::fprintf(stderr, "Folioport needs a display for its window. Without one, %s converts documents.\n",
                 convertCommand().c_str());
    // Returning would let Qt abort the process; _Exit ends it with a plain failure status and runs
    // no destructors or exit handlers.
    std::_Exit(EXIT_FAILURE);
}

/// Ctrl+C and SIGTERM close the window as its user would. A second signal ends the process at once.
class SignalNotifier {
public:
    explicit SignalNotifier(const std::function<void()>& close) {
        if (pipe(ends) != 0) return;
        auto* notifier = new QSocketNotifier(ends[0], QSocketNotifier::Read, &context_);
        QObject::connect(notifier, &QSocketNotifier::activated, &context_, [notifier, close] {
            // The byte in the pipe is never read, so an enabled notifier would fire again and
            // again.
            notifier->setEnabled(false);
            close();
        });
        struct sigaction action = {};
        // A signal handler may call little more than functions such as write(), so it only puts
        // one byte into the pipe, and the event loop does the closing.
        action.sa_handler = [](int) { [[maybe_unused]] const auto written = write(ends[1], "", 1); };
        // SA_RESETHAND gives a signal back its default action once it has arrived.
        action.sa_flags = static_cast<int>(SA_RESTART | SA_RESETHAND);
        for (const int signal : {SIGINT, SIGTERM, SIGHUP, SIGQUIT, SIGXCPU}) sigaction(signal, &action, nullptr);
    }

private:
    static inline int ends[2];
    QObject context_;
};

int tellMissingModules(TAppDataModule& data) {
    QString text = languages::text("errModules");
    const bool canAsk = data.site().hasAddress(settings::supportEmail);
    if (canAsk) text += ' ' + languages::text("askModulesMail");
    if (ShowMessageDlg(nullptr, text, MessageType::error, canAsk ? mbYes | mbNo : mbOK) == mrYes)
        data.site().writeMail(DorvUTILS::GetVersionInfo("ProductName"), {});
    return EXIT_FAILURE;
}

}  // namespace

int runProgram(int argumentCount, char** arguments) {
    const QtMessageHandler usual = qInstallMessageHandler(&hearStart);
    QApplication application(argumentCount, arguments);
    qInstallMessageHandler(usual);
    QApplication::setApplicationDisplayName("Lumitra Folio Port");
    QApplication::setDesktopFileName("folioport");
    QApplication::setWindowIcon(icons::program());

    ShowSplash();
    TAppDataModule data;
    SetSplashProgress(30);
    Workspace workspace;
    if (!workspace.isReady()) {
        HideSplash();
        return tellMissingModules(data);
    }
    TfrmMain main(data, workspace);
    HideSplash();
    main.OnClose = [] { QApplication::exit(); };
    const SignalNotifier signalNotifier([&] { main.close(); });
    main.show();

    // By now QApplication has taken its own options out of the arguments and lowered the count;
    // subspan(1) drops the program's name.
    const auto line =
        CommandLine::ReadCommandLine(std::span(arguments, static_cast<std::size_t>(argumentCount)).subspan(1));
    if (!line.files.empty()) main.AddFiles(line.files);
    main.SelectTargetFormat(line.target);
    data.site().checkVersion([&](const QString& version) {
        ShowMessageDlg(&main, languages::text("newVersion") + " - " + version, MessageType::information);
    });
    return QApplication::exec();
}

}  // namespace folioport::window
