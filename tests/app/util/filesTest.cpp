/*
 * Checks the helpers for files, folders and names, mostly on a real tree that the fixture builds
 * anew for each of its tests. The links in that tree matter most: one leads back to the tree and
 * would make a careless walk endless, the other leads nowhere. Sizes, copies and deletions must
 * therefore take links as entries and not follow them. Size texts and shell folders are tested
 * without the tree.
 */
#include <gtest/gtest.h>

#include "app/util/files.h"
#include "app/util/shellFolders.h"
#include "platform/files/BufferedFileWriter.h"
#include "platform/files/TemporaryFolder.h"
#include "platform/files/files.h"

namespace folioport {
namespace {

using namespace DorvUTILS;
namespace fs = std::filesystem;

/// A folder with a file, a hidden folder with another, and links to itself and to nothing.
class Files : public testing::Test {
protected:
    Files() {
        fs::create_directories(tree / ".hidden");
        writeFile(tree / "one.txt", "12345");
        writeFile(tree / ".hidden" / "two", "1234567");
        fs::create_directory_symlink(tree, tree / "loop");
        fs::create_symlink("nowhere", tree / "dead");
    }

    // Must stay before `tree`, whose initial value uses it, since members are initialised in the
    // order of their declaration.
    TemporaryFolder folder{fs::temp_directory_path()};
    fs::path tree = folder.path() / "tree";
};

TEST_F(Files, areFoundAndCounted) {
    // The result is 2 for a folder, 1 for a file and 0 for nothing.
    EXPECT_EQ(FileExists(tree / ""), 2);
    EXPECT_EQ(FileExists(tree / "one.txt"), 1);
    EXPECT_EQ(FileExists(tree / "none"), 0);
    EXPECT_FALSE(DirectoryExists(tree / "one.txt"));
    EXPECT_EQ(FileSize(tree / "one.txt"), 5u);
    // 5 bytes in one.txt and 7 in the hidden folder; the links add nothing.
    EXPECT_EQ(DirectorySize(tree), 12u);
    EXPECT_EQ(FileCount(tree, false), 3);
    // Going into subfolders adds just the file in ".hidden", not another round through the loop.
    EXPECT_EQ(FileCount(tree, true), 4);
    EXPECT_FALSE(IsDirectoryEmpty(tree));
    // A missing folder counts as empty, a file doesn't.
    EXPECT_TRUE(IsDirectoryEmpty(tree / "none"));
    EXPECT_FALSE(IsDirectoryEmpty(tree / "one.txt"));
    EXPECT_GT(DiskFree(tree), 0);
    // A network path gets a fixed answer, 200 × 1,048,576 bytes.
    EXPECT_EQ(DiskFree("\\\\server\\share"), 209'715'200);
    EXPECT_EQ(DiskFree(""), 0);
}

TEST_F(Files, aFolderIsCopiedWhole) {
    // Neither "new" nor "copy" exists yet, so both have to be created.
    const fs::path copy = folder.path() / "new" / "copy";
    std::uint64_t lastTotal = 0, lastCopied = 0;
    ASSERT_TRUE(CopyDirectory(tree, copy, [&](std::uint64_t total, std::uint64_t copied) {
        EXPECT_GE(copied, lastCopied);
        lastTotal = total;
        lastCopied = copied;
    }));
    EXPECT_EQ(lastTotal, 12u);
    EXPECT_EQ(lastCopied, 12u);
    EXPECT_EQ(readFile(copy / ".hidden" / "two"), "1234567");
    // The link is copied as a link, with its target unresolved.
    EXPECT_EQ(fs::read_symlink(copy / "dead"), "nowhere");

    // The copy exists by now: with `keep` that makes the call fail, by default it succeeds again.
    EXPECT_FALSE(CopyDirectory(tree, copy, {}, {}, ExistingFile::keep));
    EXPECT_TRUE(CopyDirectory(tree, copy));
    // A copy into the tree itself would go on copying its own result.
    EXPECT_FALSE(CopyDirectory(tree, tree / "inside"));
    EXPECT_FALSE(CopyDirectory(tree / "none", copy));
}

TEST_F(Files, aStoppedCopyLeavesTheOlderFile) {
    writeFile(folder.path() / "old", "old");
    std::stop_source stop;
    // Asks for the stop from within the copy, so the older file must outlast a copy that has
    // already begun.
    const CopyProgress stopAtOnce = [&](std::uint64_t, std::uint64_t) { stop.request_stop(); };
    EXPECT_FALSE(CopyFileA(tree / "one.txt", folder.path() / "old", stopAtOnce, stop.get_token()));
    EXPECT_EQ(readFile(folder.path() / "old"), "old");
}

TEST_F(Files, aFolderIsDeletedButNotWhatLinksLeadTo) {
    writeFile(folder.path() / "precious", "1");
    // This link leads to the folder that holds both the tree and "precious"; following it would
    // delete them.
    fs::create_directory_symlink(folder.path(), tree / "up");
    // With true only the contents go and the folder stays. Without it the folder goes too, and
    // deleting it once more still succeeds.
    EXPECT_TRUE(DeleteDirectory(tree, true));
    EXPECT_TRUE(IsDirectoryEmpty(tree));
    EXPECT_TRUE(DirectoryExists(tree));
    EXPECT_TRUE(DeleteDirectory(tree));
    EXPECT_TRUE(DeleteDirectory(tree));
    EXPECT_FALSE(DirectoryExists(tree));
    EXPECT_FALSE(DeleteDirectory(folder.path() / "precious"));
    EXPECT_EQ(FileExists(folder.path() / "precious"), 1);
}

TEST_F(Files, names) {
    writeFile(tree / "v1.2_001.pdf", "");
    // Even a link to nothing occupies its name, so the next free number is 3.
    fs::create_symlink("nowhere", tree / "v1.2_002.pdf");
    EXPECT_EQ(GenerateFileName(tree, "v1.2", ".pdf"), tree / "v1.2_003.pdf");
    for (int number = 1; number <= 99; ++number) writeFile(numberedName(tree / "full.txt", number), "");
    // With the numbers up to 99 taken there is no name left, and the path is empty.
    EXPECT_EQ(GenerateFileName(tree, "full", ".txt"), "");

    EXPECT_TRUE(CheckFileName("report (1).pdf"));
    for (const char* name : {"a/b", "a\\b", "a:", "what?", "a*", "<a>", "a|b", "\"a\""}) {
        EXPECT_FALSE(CheckFileName(name)) << name;
    }
    // A file is already there under the new name, so the caller has to remove it.
    const fs::path temporary = GetTempFileNameA();
    EXPECT_EQ(FileExists(temporary), 1);
    EXPECT_EQ(temporary.parent_path(), GetTempPathA());
    fs::remove(temporary);
}

TEST(FileSizes, texts) {
    // Values are cut, not rounded: 1'048'575 / 1024 is 1023.999 and gives 1023 kb. Decimals begin
    // with Mb.
    const std::pair<std::int64_t, const char*> cases[] = {
        {-5, "-5 bytes"},       {1023, "1023 bytes"},   {1024, "1 kb"},       {1'048'575, "1023 kb"},
        {1'101'005, "1.05 Mb"}, {1'572'864, "1.50 Mb"}, {1 << 30, "1.00 Gb"}, {(1ll << 40) - 1, "1023.99 Gb"},
    };
    for (const auto& [bytes, expected] : cases) EXPECT_EQ(MinimizeFileSize(bytes), expected);
}

TEST_F(Files, areShownInOneLine) {
    // A line break, or a byte that is no valid UTF-8, becomes U+FFFD, so the name stays on one
    // line.
    const std::pair<fs::path, QString> cases[] = {
        {"/a/b c.txt", "b c.txt"}, {"/", "/"}, {"", "0"}, {"/a/two\nlines", "two\uFFFDlines"}, {"/a/\xE4", "\uFFFD"},
    };
    for (const auto& [path, name] : cases) EXPECT_EQ(DisplayNameABS(path), name);
    EXPECT_EQ(DisplayNameABS("/a/b", true), "/a/b");

    EXPECT_TRUE(HasChildrenFolders(tree));
    EXPECT_FALSE(HasChildrenFolders(tree / ".hidden"));
    EXPECT_FALSE(IsFolder(tree / "one.txt"));
}

TEST(ShellFolders, areFoundByName) {
    const fs::path home = std::getenv("HOME");
    EXPECT_EQ(CN_Useful::AxGetShellFolder("Desktop"), home / "Desktop");
    EXPECT_EQ(CN_Useful::AxGetShellFolder("Start Menu"), CN_Useful::AxGetShellFolder("Programs"));
    EXPECT_EQ(CN_Useful::AxGetShellFolder("Recycle"), home / ".local/share/Trash/files");
    EXPECT_EQ(CN_Useful::AxGetShellFolder("Printers"), "");
}

}  // namespace
}  // namespace folioport
