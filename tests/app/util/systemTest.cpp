/*
 * Checks version comparison, the program's own version, the shutdown request and settings kept in
 * a user file and a machine file. The shutdown test passes in a function that records the command,
 * so nothing is really shut down. The settings tests share a fixture that points XDG_CONFIG_DIRS
 * at a temporary folder and deletes the user's settings folder before each test. HOME has to be
 * set, since the user file's path is built from it.
 */
#include <cstdlib>

#include <gtest/gtest.h>

#include "app/util/DorvRegistry.h"
#include "app/util/shutdown.h"
#include "app/util/versions.h"
#include "platform/files/BufferedFileWriter.h"
#include "platform/files/TemporaryFolder.h"
#include "platform/files/files.h"

namespace folioport {
namespace {

TEST(Versions, areCompared) {
    // The sign tells which version is higher and the size tells the first differing part, counted
    // from 1: "1.9" against "1.10" gives -2, because 9 is less than 10 in the second part. Commas
    // separate like points, and missing or unreadable parts count as 0.
    const std::tuple<const char*, const char*, int> cases[] = {
        {"2.0.1", "2.0", 3},       {"1.9", "1.10", -2}, {"1.2", "1.2.0", 0}, {"1.x", "1.0", 0},
        {"1,2,0,5", "1.2.0.4", 4}, {" 3 ", "2.9", 1},   {"", "", 0},         {"", "0.1", -2},
    };
    for (const auto& [first, second, expected] : cases) {
        EXPECT_EQ(CN_Useful::CompareVersions(first, second), expected) << first << " and " << second;
    }
}

TEST(Versions, ofTheProgram) {
    using namespace DorvUTILS;
    EXPECT_EQ(GetVersionInfo("ProductName"), "Folioport");
    EXPECT_EQ(GetVersionInfo("fileversion"), "0.0.0.0");
    EXPECT_GT(CN_Useful::CompareVersions(FileVersion(), "0.0.0.0"), 0);
    EXPECT_EQ(FileVersion().count('.'), 3);
    // The argument limits the number of parts, so two parts have one point between them.
    EXPECT_EQ(FileVersion(2).count('.'), 1);
    EXPECT_TRUE(FileVersion().startsWith(FileVersion(2)));
}

TEST(Shutdown, asksTheSystem) {
    QString asked;
    // The false returned here is what ShutdownWindows has to hand on as its own result.
    const auto run = [&](const QString& program, const QStringList& arguments) {
        asked = program + ' ' + arguments.join(' ');
        return false;
    };
    EXPECT_FALSE(DorvUTILS::ShutdownWindows(true, false, run));
    EXPECT_EQ(asked, "systemctl reboot");
    DorvUTILS::ShutdownWindows(false, true, run);
    // The first flag chooses between reboot and poweroff; the second adds the option that
    // overrides inhibitors.
    EXPECT_EQ(asked, "systemctl poweroff --check-inhibitors=no");
}

class Registry : public testing::Test {
protected:
    Registry() {
        std::filesystem::create_directory(machine.path() / "Lumitra");
        setenv("XDG_CONFIG_DIRS", machine.path().c_str(), 1);
        // Values left by an earlier test would otherwise be found by the next one.
        std::filesystem::remove_all(userFile.parent_path());
    }
    ~Registry() override { unsetenv("XDG_CONFIG_DIRS"); }

    TemporaryFolder machine{std::filesystem::temp_directory_path()};
    // Initialised from the folder above, so it has to be declared after it.
    std::filesystem::path machineFile = machine.path() / "Lumitra/Folioport.conf";
    std::filesystem::path userFile = std::filesystem::path(std::getenv("HOME")) / ".config/Lumitra/Folioport.conf";
};

TEST_F(Registry, keepsValuesOfAllKinds) {
    DorvRegistry registry;
    EXPECT_EQ(registry.ReadInteger("CurSkin", 4), 4);
    // Reading a missing value gives the default and doesn't create the file.
    EXPECT_FALSE(std::filesystem::exists(userFile));

    // Non-ASCII letters, separators, quotes, the percent sign and the backslash all have to
    // survive the file format.
    const QString path = QString::fromUtf8("/home/ä, b; \"c\"=%1\\d");
    registry.WriteString("OutputPath", path);
    registry.WriteInteger("CurSkin", 7);
    registry.WriteBool("Welcome", true);
    registry.WriteFloat("Zoom", 1.25);
    DorvRegistry("Frames").WriteInteger("Quality", 90);

    // A second object has to see what the first one wrote, and further down also what it deletes
    // while both exist.
    const DorvRegistry again;
    EXPECT_EQ(again.ReadString("OutputPath"), path);
    EXPECT_EQ(again.ReadInteger("CurSkin", 4), 7);
    EXPECT_TRUE(again.ReadBool("Welcome", false));
    EXPECT_EQ(again.ReadFloat("Zoom", 1), 1.25);
    // Names come back sorted, not in the order of writing, and without the subkey "Frames".
    EXPECT_EQ(again.ReadNames(), QStringList({"CurSkin", "OutputPath", "Welcome", "Zoom"}));
    EXPECT_EQ(again.ReadSubKeys(), QStringList("Frames"));
    EXPECT_TRUE(again.KeyExists("Frames"));
    EXPECT_TRUE(registry.DeleteKey("Frames"));
    EXPECT_FALSE(again.KeyExists("Frames"));
    EXPECT_TRUE(registry.DeleteValue("CurSkin"));
    EXPECT_FALSE(registry.DeleteValue("CurSkin"));
    EXPECT_FALSE(again.ValueExists("CurSkin"));
}

TEST_F(Registry, theMachineGivesWhatTheUserLacks) {
    const std::string text = "[General]\nCurLang=3\nCurSkin=9\n";
    writeFile(machineFile, text);
    DorvRegistry registry;
    registry.WriteInteger("CurSkin", 2);
    EXPECT_EQ(registry.ReadInteger("CurLang", 0), 3);
    EXPECT_EQ(registry.ReadInteger("CurSkin", 0), 2);
    // Only the user's 2 is removed, which uncovers the machine's 9.
    EXPECT_TRUE(registry.DeleteValue("CurSkin"));
    EXPECT_EQ(registry.ReadInteger("CurSkin", 0), 9);
    // CurLang stands only in the machine file, which deletion doesn't touch, so there is nothing
    // to delete.
    EXPECT_FALSE(registry.DeleteValue("CurLang"));
    EXPECT_EQ(readFile(machineFile), text);
}

TEST_F(Registry, brokenValuesAreMissing) {
    std::filesystem::create_directories(userFile.parent_path());
    writeFile(userFile, "[General]\nCurSkin=blue\nZoom=nan\nWelcome=perhaps\nOutputPath=/home/a, b\n\0\xFF[");
    // Values that can't be converted count as absent, so each default comes back: 4 for "blue", 1
    // for "nan". The unquoted comma in OutputPath doesn't split the text.
    const DorvRegistry registry;
    EXPECT_EQ(registry.ReadInteger("CurSkin", 4), 4);
    EXPECT_EQ(registry.ReadFloat("Zoom", 1), 1);
    EXPECT_TRUE(registry.ReadBool("Welcome", true));
    EXPECT_EQ(registry.ReadString("OutputPath"), "/home/a, b");
}

TEST_F(Registry, whatCannotBeWrittenIsDropped) {
    std::filesystem::create_directories(userFile.parent_path().parent_path());
    // A plain file under the folder's name keeps the folder from being created, so the write below
    // must fail quietly.
    writeFile(userFile.parent_path(), "a file stands where the folder should be");
    DorvRegistry registry;
    registry.WriteInteger("CurSkin", 3);
    EXPECT_FALSE(std::filesystem::exists(userFile));
    std::filesystem::remove(userFile.parent_path());
}

}  // namespace
}  // namespace folioport
