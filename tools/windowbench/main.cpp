/*
 * Measures how fast the main window starts, shows pages, converts and closes, and how much memory
 * it takes, and prints each figure beside its aim. A missed aim is printed but doesn't change the
 * exit status. Window builds the program inside this process, wait runs its event loop and
 * PaintWatch tells when painting came to an end. Apart from the start, for which the program calls
 * itself with an option, each measurement runs through inOwnProcess and so begins with a fresh
 * application and its own peak of memory. main redirects the home folder before any of this.
 */
#include <QApplication>
#include <QDialog>
#include <QEvent>
#include <QPushButton>
#include <QTimer>
#include <algorithm>
#include <chrono>
#include <cstdio>
#include <string>
#include <vector>

#include <unistd.h>

#include "app/frames/preview/PageView.h"
#include "app/shell/TfrmMain.h"
#include "app/shell/runProgram.h"
#include "platform/files/BufferedFileWriter.h"
#include "tools/bench/measuring/CommandFolder.h"
#include "tools/bench/measuring/comparing.h"
#include "tools/bench/measuring/inOwnProcess.h"

namespace folioport::tools {
namespace {

using namespace window;
using Paths = std::vector<std::filesystem::path>;

constexpr int quiet = 400;  // milliseconds after which nothing more is painted
constexpr int mostDocuments = DocumentDesk::mostDocuments;

/// Milliseconds since the machine was started, the same in all processes.
double now() {
    return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now().time_since_epoch()).count();
}

void report(const std::string& what, double value, double limit, const char* unit = "ms") {
    std::printf("%-52s %8.1f %-2s   aim %8.1f   %s\n", what.c_str(), value, unit, limit,
                value <= limit ? "met" : "MISSED");
    // Flushed at once, so that the lines of the different processes come out in order even when
    // the output goes into a file.
    std::fflush(stdout);
}

/// In an event loop as the program has it; that of QTest sleeps in between.
void wait(const std::function<bool()>& holds) {
    // WaitForMoreEvents sleeps until something happens. The timer makes sure that something does
    // every 10 ms, so a condition that depends on time alone, as in rest, is still tested.
    QTimer waking;
    waking.start(10);
    for (const double start = now(); !holds();) {
        if (now() - start > 120'000) throw std::runtime_error("the window doesn't do what it should");
        QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents);
    }
}

void rest(double milliseconds) {
    wait([end = now() + milliseconds] { return now() >= end; });
}

/// Knows when a widget was painted last.
class PaintWatch : public QObject {
public:
    explicit PaintWatch(QWidget* widget) { widget->installEventFilter(this); }

    /// How long after `start` its content was complete.
    double settle(double start) {
        // The quiet time proves that painting is over but isn't part of the result. With a start
        // at 1000 and the last paint at 1180, the wait ends just after 1580 and the result is 180.
        // Something has to be painted after start, or last_ lies before it and the result is
        // negative.
        wait([&] { return now() - std::max(start, last_) > quiet; });
        return last_ - start;
    }

protected:
    bool eventFilter(QObject*, QEvent* event) override {
        if (event->type() == QEvent::Paint) {
            // The filter sees the event before the widget has painted. The queued call runs when
            // the event loop goes on, so the time includes the painting.
            QMetaObject::invokeMethod(
                this, [this] { last_ = now(); }, Qt::QueuedConnection);
        }
        return false;
    }

private:
    double last_ = 0;
};

/// The program in this process.
struct Window {
    // QApplication keeps references to the count and the arguments, so they are members declared
    // before it and outlive it. The name has 11 letters and its closing zero. The application in
    // turn comes before all widgets, which can't exist without it.
    int argumentCount = 1;
    char name[12] = "windowbench";
    char* arguments[2] = {name, nullptr};
    QApplication application{argumentCount, arguments};
    TAppDataModule data;
    Workspace workspace;
    TfrmMain main{data, workspace};
    PageView* view = main.findChild<PageView*>("PageView");
    PaintWatch painted{view->viewport()};

    bool isRefused = false;

    Window() {
        // Both questions are cleared and a refusal just sets a flag, so that no dialog waits for a
        // person during a measurement.
        workspace.desk().OnPassword = {};
        workspace.desk().OnPermissions = {};
        workspace.desk().OnRefused = [this](const auto&) { isRefused = true; };
        main.show();
        rest(quiet);
    }

    CDocumentList& documents() { return workspace.desk().documents(); }
    ConversionRun& run() { return workspace.run(); }
    void trigger(const char* action) { data.action(action)->trigger(); }
    void prepare(const Paths& files) {
        auto& select = workspace.desk().OnSelect;  // comes when all are open
        // A copy, because select is a reference to the handler that is replaced next. The new
        // handler refers to locals of this method, so the usual one is put back before it returns.
        const auto usual = select;
        bool isDone = false;
        select = [&](const Document& document) {
            usual(document);
            isDone = true;
        };
        main.AddFiles(files);
        // Both conditions are needed: the selection tells that the documents are open, but their
        // preparation may go on after it.
        wait([&] {
            return isDone &&
                   std::ranges::none_of(documents(), [](const Document& each) { return each->has(dsPreparing); });
        });
        select = usual;
    }
};

Paths someFiles(const std::filesystem::path& folder, const char* extension, int count) {
    Paths all;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
        if (entry.path().extension() == extension) all.push_back(entry.path());
    }
    // The order of a directory isn't defined; sorting makes each run choose the same files.
    std::ranges::sort(all);
    // Spreads the choice over the whole folder. Of 100 files, 20 are taken at 0, 5, 10 up to 95;
    // of 45 the step is 2 and the count ends the loop at 38; of 7 all are taken. The count must
    // not be zero.
    const std::size_t step = std::max<std::size_t>(1, all.size() / count);
    Paths chosen;
    for (std::size_t place = 0; place < all.size() && std::ssize(chosen) < count; place += step)
        chosen.push_back(all[place]);
    return chosen;
}

/// A book of as many pages of text.
std::filesystem::path makePdf(const CommandFolder& folder, int pages) {
    std::string text;
    // Forty lines are reckoned as a page, so 200 pages are 8,000 lines. The PDF lies in the given
    // folder, which has to live as long as it is used.
    for (int line = 0; line < 40 * pages; ++line)
        text += "This is line " + std::to_string(line) + " of a book that is long enough\n";
    const std::string name = std::to_string(pages);
    writeFile(folder.path() / (name + ".txt"), text);
    folder.run("convert " + name + ".txt " + name + ".pdf");
    return folder.path() / (name + ".pdf");
}

constexpr const char* startOption = "--start";

/// Runs the program until its window has been painted, and says how long that took.
int measureOneStart(double start) {
    // Static, because the local struct and the lambda in it can't reach the ordinary variables of
    // this function.
    static double started;
    started = start;
    struct FirstPaint : QObject {
        bool eventFilter(QObject* object, QEvent* event) override {
            if (event->type() != QEvent::Paint || object->objectName() != "frmMain") return false;
            // Waits for the next turn of the event loop, when the window has been painted. _exit
            // skips the whole shutdown, which isn't to be measured, and doesn't flush, so that is
            // done before.
            QTimer::singleShot(0, this, [] {
                std::printf("%f\n", now() - started);
                std::fflush(stdout);
                _exit(0);
            });
            return false;
        }
    };
    // There is no application to watch until runProgram makes one. A pre-routine runs while it is
    // being made, early enough to see the first paint.
    qAddPreRoutine([] { qApp->installEventFilter(new FirstPaint); });
    char name[] = "folioport";
    char* arguments[] = {name, nullptr};
    return runProgram(1, arguments);
}

void measureStart() {
    std::vector<double> times;
    const std::string program = std::filesystem::read_symlink("/proc/self/exe");
    for (int run = 0; run < 7; ++run) {
        // The time is taken here and handed over, so the figure includes the launch of the process
        // as well. That works because both processes read the same clock.
        const std::string command = "'" + program + "' " + startOption + " " + std::to_string(now());
        const std::unique_ptr<FILE, int (*)(FILE*)> output(popen(command.c_str(), "r"), pclose);
        double time = 0;
        if (std::fscanf(output.get(), "%lf", &time) != 1) throw std::runtime_error("the program doesn't start");
        times.push_back(time);
    }
    // The shortest of seven runs is the one least disturbed by other work on the machine.
    report("start, until the window stands", std::ranges::min(times), 300);
}

void measureFirstPages(const Paths& pdfs) {
    Window window;
    const CommandFolder folder;
    double ours = 0, theirs = 0;
    for (const auto& pdf : pdfs) {
        const int known = window.documents().count();
        const double start = now();
        window.main.AddFiles({pdf});
        // Either a document is added or the file is refused. The exchange clears the flag, so that
        // one refusal isn't taken for that of the next file.
        wait([&] { return window.documents().count() > known || std::exchange(window.isRefused, false); });
        if (window.documents().count() == known) continue;
        const double time = window.painted.settle(start);
        const Document document = window.documents().at(known);
        double width = 0, height = 0;
        document->file->GetPageSize(0, width, height);
        // mutool is asked for as many pixels as the window shows, so that both do comparable work.
        // The better of its two runs counts.
        const QSize size = window.view->pictureSize({width, height});
        const std::string command = "timeout 10 mutool draw -o page.ppm -w " + std::to_string(size.width()) + " -h " +
                                    std::to_string(size.height()) + " '" + pdf.string() + "' 1";
        double mutool = 0;
        try {
            mutool = std::min(folder.clockTimeOf(command), folder.clockTimeOf(command));
        } catch (const std::runtime_error&) {  // it refuses some that we show
            continue;
        }
        // Both sums grow together, after every case that is skipped, so they cover the same files.
        // If theirs comes to 900 ms, the aim for ours is 1,800.
        ours += time;
        theirs += mutool;
        if (time > 2 * mutool) report("  first page of " + pdf.filename().string(), time, 2 * mutool);
    }
    report("from drop to first page, all PDFs", ours, 2 * theirs);
}

void measureNextPage(const std::filesystem::path& pdf) {
    Window window;
    window.prepare({pdf});
    std::vector<double> times;
    for (int page = 0; page < 9; ++page) {
        const double start = now();
        window.trigger("actNextPage");
        times.push_back(window.painted.settle(start));
    }
    // The middle one of nine, at index 4 after sorting, isn't moved by a single slow page. Since
    // settle waits for the quiet time after each page, there is a pause in which the next can be
    // fetched.
    std::ranges::sort(times);
    report("a page that was fetched ahead", times[times.size() / 2], 16);
}

void measureConversion(const Paths& documents) {
    const CommandFolder folder;
    DorvRegistry().WriteString("OutputPath", QString::fromStdString(folder.path() / "ours"));
    Window window;
    window.prepare(documents);
    std::string names;
    for (const Document& document : window.documents()) {
        // Documents that couldn't be prepared are left out of the command, so that the tool isn't
        // given files that the window can't convert.
        if (!document->has(dsError)) names += " '" + document->path.string() + "'";
    }
    const double tool = folder.clockTimeOf("convert --to pdf --out theirs" + names);

    double end = 0;
    QTimer closing;
    // The dialog at the end of the run would wait for a person. The timer looks for it every
    // millisecond, notes the time before closing it, and so leaves the closing out of the figure.
    closing.callOnTimeout(&window.main, [&] {
        auto* dialog = qobject_cast<QDialog*>(QApplication::activeModalWidget());
        if (!dialog) return;
        end = now();
        dialog->reject();
    });
    closing.start(1);
    const double start = now();
    window.main.findChild<QPushButton*>("btnConvert")->click();
    wait([&] { return end > 0 && window.run().state() == ConversionRun::idle; });
    // The window has read its documents before the clock starts, while the tool still has to,
    // hence the aim of half its time.
    report("prepared documents to PDF, beside ./convert", end - start, tool / 2);
}

/// After so many turns of a page; at the last it begins again.
double memoryForLeafing(const std::filesystem::path& pdf, int turns) {
    // A variable set in the other process wouldn't change here, so the figure comes back through a
    // pipe.
    int ends[2];
    if (pipe(ends) != 0) throw std::runtime_error("no pipe");
    const bool done = inOwnProcess([&] {
        Window window;
        window.prepare({pdf});
        auto* preview = window.main.findChild<TFrameDocumentPreview*>("FrameDocumentPreview");
        const int pages = window.documents().at(0)->file->GetPageCount();
        for (int turn = 1; turn < turns; ++turn) {
            // The remainder leads back to the first page: with 200 pages, turn 200 shows page 0
            // again. Books of different length thus get the same number of turns and can be
            // compared.
            preview->GoToPage(turn % pages);
            rest(20);
            wait([&] { return window.view->isSharp(); });
        }
        const double memory = peakMemory();
        [[maybe_unused]] const auto written = write(ends[1], &memory, sizeof memory);
    });
    double memory = 0;
    // done is tested first, because this process still holds the writing end: if nothing had been
    // written, read would wait for ever.
    if (!done || read(ends[0], &memory, sizeof memory) != sizeof memory) throw std::runtime_error("no memory figure");
    close(ends[0]);
    close(ends[1]);
    return memory;
}

/// With three documents in preparation, the others waiting for it, and a run over all.
void measureClosing() {
    const CommandFolder folder;
    std::string text;
    for (int line = 0; line < 50'000; ++line) text += "Line " + std::to_string(line) + " of a long text\n";
    Paths files;
    for (int number = 0; number < mostDocuments; ++number) {
        files.push_back(folder.path() / (std::to_string(number) + ".txt"));
        writeFile(files.back(), text);
    }
    DorvRegistry().WriteString("OutputPath", QString::fromStdString(folder.path() / "out"));
    auto window = std::make_unique<Window>();
    double longest = 0, last = now();
    QTimer pulse;
    // With an interval of 0 the timer fires whenever the event loop comes round, so the gap
    // between two calls is the time the events between them took. If the last call was at 100 and
    // this one is at 130, something held up the window for 30 ms.
    pulse.callOnTimeout(&window->main, [&] {
        const double time = now();
        longest = std::max(longest, time - std::exchange(last, time));
    });
    pulse.start(0);
    window->main.AddFiles(files);
    wait([&] { return window->documents().count() == mostDocuments; });
    window->main.findChild<QPushButton*>("btnConvert")->click();
    for (int turn = 0; turn < mostDocuments; ++turn) {
        window->trigger("actNextFile");
        rest(50);
    }
    // Stopped here so that closing, which is measured by itself, doesn't count as a long event.
    pulse.stop();
    report("longest event with 20 documents in work", longest, 50);
    const double start = now();
    window->main.close();
    // The window is held by a pointer so that its destruction, with work still under way, falls
    // within the measured time.
    window.reset();
    report("closing with 20 documents in work", now() - start, 1000);
}

void measureWindow(const std::filesystem::path& documents) {
    const CommandFolder folder;
    measureStart();
    const auto inProcess = [](const std::function<void()>& work) {
        if (!inOwnProcess(work)) throw std::runtime_error("a measurement has failed");
    };
    inProcess([&] { measureFirstPages(someFiles(documents, ".pdf", mostDocuments)); });
    const auto shortBook = makePdf(folder, 200), longBook = makePdf(folder, 1000);
    inProcess([&] { measureNextPage(shortBook); });
    inProcess([&] { measureConversion(someFiles(documents, ".docx", mostDocuments)); });
    // Both books are leafed through for 1,000 turns. The long one may take 5 percent more than the
    // short one, so 100 MB there allow 105 here: memory must not grow with the number of pages.
    report("memory for leafing through 1,000 pages", memoryForLeafing(longBook, 1000),
           1.05 * memoryForLeafing(shortBook, 1000), "MB");
    inProcess([] { measureClosing(); });
}

}  // namespace
}  // namespace folioport::tools

/// Measures the window against its aims.
int main(int argumentCount, char** arguments) {
    using namespace folioport;
    // Tested first, since this is the call from measureStart. It inherits the environment that the
    // outer process has set up below.
    if (argumentCount == 3 && std::string_view(arguments[1]) == tools::startOption)
        return tools::measureOneStart(std::atof(arguments[2]));
    if (argumentCount != 2 || !std::filesystem::is_directory(arguments[1])) {
        std::fputs("windowbench DIR   measures the window with documents of DIR, without a display offscreen\n",
                   stderr);
        return 2;
    }
    // Settings and caches go into a temporary home, so that those of the user neither change nor
    // influence the figures. The XDG folders are unset so that they fall back to places under
    // HOME. All this has to be in place before the first setting is written or a window is made.
    const TemporaryFolder home{std::filesystem::path()};
    for (const char* name : {"HOME", "XDG_RUNTIME_DIR"}) setenv(name, home.path().c_str(), 1);
    for (const char* name : {"XDG_CONFIG_HOME", "XDG_DATA_HOME", "XDG_CACHE_HOME"}) unsetenv(name);
    if (!std::getenv("DISPLAY")) setenv("QT_QPA_PLATFORM", "offscreen", 1);
    tools::measureWindow(std::filesystem::absolute(arguments[1]));
}
