#include <QApplication>
#include <QScopeGuard>
#include <chrono>
#include <cstdlib>
#include <filesystem>
#include <iterator>
#include <thread>

#include <gtest/gtest.h>

#include "platform/files/BufferedFileWriter.h"
#include "platform/files/TemporaryFolder.h"

// Qt's usual screen, and a second with a ratio of 2.
constexpr std::string_view screens = R"({"screens": [
    {"name": "", "x": 0, "y": 0, "width": 800, "height": 800, "logicalDpi": 96, "logicalBaseDpi": 96, "dpr": 1},
    {"name": "fine", "x": 800, "y": 0, "width": 800, "height": 800, "logicalDpi": 96, "logicalBaseDpi": 96, "dpr": 2}
]})";

/// Qt frees what it keeps of a thread only after it has joined it; a process that ends sooner would report a leak.
void waitForEndingThreads() {
    using namespace std::chrono_literals;
    const auto threadCount = [] { return std::distance(std::filesystem::directory_iterator("/proc/self/task"), {}); };
    for (int attempt = 0; threadCount() > 1 && attempt < 1000; ++attempt) std::this_thread::sleep_for(1ms);
}

/// Runs the tests of a window room: on screens that nobody sees, in a home folder of their own.
int main(int argumentCount, char** arguments) {
    testing::InitGoogleTest(&argumentCount, arguments);
    folioport::TemporaryFolder home{std::filesystem::temp_directory_path()};
    setenv("HOME", home.path().c_str(), 1);
    for (const char* name : {"XDG_CONFIG_HOME", "XDG_DATA_HOME", "XDG_CACHE_HOME", "XDG_CONFIG_DIRS"}) unsetenv(name);
    setenv("XDG_RUNTIME_DIR", home.path().c_str(), 1);
    const std::filesystem::path configuration = home.path() / "screens.json";
    folioport::writeFile(configuration, screens);
    setenv("QT_QPA_PLATFORM", ("offscreen:configfile=" + configuration.string()).c_str(), 1);
    const auto waiting = qScopeGuard(waitForEndingThreads);
    QApplication application(argumentCount, arguments);
    // Else a test's last window would ask the event loops to end, and with them the dialogs of later tests.
    QApplication::setQuitOnLastWindowClosed(false);
    return RUN_ALL_TESTS();
}
