#include <QApplication>
#include <cstdlib>

#include <gtest/gtest.h>

#include "platform/files/TemporaryFolder.h"

/// Runs the tests of a window room: without a screen, in a home folder of their own.
int main(int argumentCount, char** arguments) {
    testing::InitGoogleTest(&argumentCount, arguments);
    folioport::TemporaryFolder home{std::filesystem::temp_directory_path()};
    setenv("HOME", home.path().c_str(), 1);
    for (const char* name : {"XDG_CONFIG_HOME", "XDG_DATA_HOME", "XDG_CACHE_HOME", "XDG_CONFIG_DIRS"}) unsetenv(name);
    setenv("XDG_RUNTIME_DIR", home.path().c_str(), 1);
    setenv("QT_QPA_PLATFORM", "offscreen", 1);
    QApplication application(argumentCount, arguments);
    return RUN_ALL_TESTS();
}
