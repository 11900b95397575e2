/*
 * Tries the file helpers on real files: reading, writing, replacing, copying, removing and naming.
 * Each test gets a temporary folder of its own from the fixture, failureOf turns an expected
 * exception into its text, and listing turns a whole tree into one string, so that leftovers show
 * up as well as missing files. Full disks and drives without rename are played by limits that hold
 * for a scope or a thread.
 */
#include <set>
#include <thread>

#include <fcntl.h>
#include <gtest/gtest.h>
#include <sys/stat.h>
#include <unistd.h>

#include "platform/files/BufferedFileWriter.h"
#include "platform/files/Descriptor.h"
#include "platform/files/TargetFile.h"
#include "platform/files/TargetNames.h"
#include "platform/files/TemporaryFolder.h"
#include "platform/files/XmlFileNames.h"
#include "platform/files/files.h"
#include "platform/object/Failure.h"
#include "platform/xml/XmlStringWriter.h"
#include "tests/FullDisk.h"
#include "tests/onOddDrive.h"

using namespace folioport;
namespace fs = std::filesystem;

namespace {

// Gives an empty text when nothing is thrown, so comparing with "" asks for any failure. The code
// is checked on the way; exceptions of other types pass through.
template <class Call>
std::string failureOf(Call&& call, HRESULT code = errorFileAccess) {
    try {
        call();
    } catch (const Failure& failure) {
        EXPECT_EQ(failure.code(), code) << failure.text();
        return failure.text();
    }
    return {};
}

/// Everything below the folder, with contents: "a/b.txt=text ".
std::string listing(const fs::path& folder) {
    // The set sorts the lines, because a folder is listed in no fixed order.
    std::set<std::string> lines;
    for (const auto& entry : fs::recursive_directory_iterator(folder)) {
        std::string line = entry.path().lexically_relative(folder).string();
        // Links are asked for first: is_regular_file follows them and would show the contents of
        // their target.
        if (entry.is_symlink()) {
            line += "->" + fs::read_symlink(entry.path()).string();
        } else if (entry.is_regular_file()) {
            line += "=" + readFile(entry.path());
        }
        lines.insert(line + " ");
    }
    std::string text;
    for (const auto& line : lines) text += line;
    return text;
}

mode_t modeOf(const fs::path& file) {
    struct stat status {};
    EXPECT_EQ(stat(file.c_str(), &status), 0);
    return status.st_mode & 07777;
}

class Files : public testing::Test {
protected:
    // Declared before root, which is initialized from it.
    const TemporaryFolder folder{{}};
    const fs::path root = folder.path();
};

}  // namespace

TEST_F(Files, OpensOnlyRegularOnes) {
    const std::string bytes = std::string(100'000, 'x') + '\0' + "end";
    writeFile(root / "a\n&\xFF", bytes);
    EXPECT_EQ(readFile(root / "a\n&\xFF"), bytes);
    EXPECT_EQ(readFileStart(root / "a\n&\xFF", 3), "xxx");
    EXPECT_FALSE(readFile("/proc/self/status").empty());  // says that it has no size

    mkfifo((root / "pipe").c_str(), 0600);
    // A plain open of a pipe without a writer would wait forever, and /dev/zero has no end, so
    // these have to be refused before anything is read.
    for (const fs::path& file : {root / "pipe", root, root / "missing", fs::path("/dev/zero"), fs::path()}) {
        EXPECT_NE(failureOf([&] { readFile(file); }), "") << file;
        EXPECT_EQ(readFileStart(file, 10), "");
    }
    EXPECT_EQ(failureOf([&] { readFile(root); }), root.string() + ": Is a directory");
}

TEST_F(Files, WritesInOrderWhateverTheSizes) {
    BufferedFileWriter writer(root / "a", 10);
    std::string expected;
    // The sizes play around the 10 given to the writer: 3 + 7 meet it exactly, 10 comes when
    // something is already waiting, and 25 goes beyond it. The position has to count bytes at
    // once, written out or not.
    for (const std::size_t size : {3, 7, 1, 0, 10, 25, 9, 1, 1}) {
        const std::string piece(size, static_cast<char>('a' + size % 26));
        writer.Write(piece);
        expected += piece;
        EXPECT_EQ(writer.GetPosition(), expected.size());
    }
    writer.close();
    EXPECT_EQ(readFile(root / "a"), expected);
    EXPECT_NE(failureOf([&] { BufferedFileWriter(root / "missing" / "a"); }), "");
}

TEST_F(Files, ReportAFullDisk) {
    const std::string large(100'000, 'x');
    writeFile(root / "large", large);
    writeFile(root / "target", "old");
    {
        // The limit of 65,536 bytes is below the 100,000 to be written. The large source has to be
        // there before the limit holds.
        const FullDisk full(64 * 1024);
        EXPECT_EQ(failureOf([&] { writeFile(root / "a", large); }), (root / "a").string() + ": File too large");
        EXPECT_EQ(failureOf([&] { copyFile(root / "large", root / "b"); }), (root / "b").string() + ": File too large");
        EXPECT_EQ(CopyFolderRecursive(root / "large", root / "target"), 1);
    }
    EXPECT_EQ(readFile(root / "target"), "old");
}

TEST_F(Files, ReplaceTheirTargetOnlyWhenComplete) {
    const fs::path target = root / "a.docx";
    // A new target gets the usual mode of a new file: 0666 without 027 is 0640. The mask belongs
    // to the whole process, hence the reset at the end.
    umask(027);
    {
        TargetFile file(target);
        EXPECT_EQ(file.path().extension(), ".docx");
        writeFile(file.path(), "first");
        EXPECT_FALSE(fs::exists(target));
        file.commit();
    }
    EXPECT_EQ(modeOf(target), 0640);
    // A mode that the mask wouldn't give, to show that a replaced file keeps its own.
    chmod(target.c_str(), 0604);
    fs::create_symlink("a.docx", root / "link");
    {
        TargetFile file(root / "link");
        writeFile(file.path(), "second");
        file.commit();
    }
    {
        // Without a commit the old contents stay and the draft goes away with its object, as the
        // listing shows.
        TargetFile abandoned(target);
        writeFile(abandoned.path(), "third");
    }
    EXPECT_EQ(modeOf(target), 0604);
    EXPECT_EQ(listing(root), "a.docx=second link->a.docx ");

    fs::create_symlink("new.docx", root / "dangling");
    // The link stays, and the file that it names is created.
    TargetFile(root / "dangling").commit();
    EXPECT_TRUE(fs::exists(root / "new.docx"));
    fs::create_symlink("circle", root / "circle");
    for (const fs::path& wrong :
         {root, root / "", root / "missing" / "a", root / "circle", fs::path("/dev/null"), fs::path()}) {
        EXPECT_NE(failureOf([&] { TargetFile file(wrong); }), "") << wrong;
    }
    umask(022);
}

TEST_F(Files, ReachDrivesThatCannotRename) {
    const std::string large(100'000, 'x');
    fs::create_directories(root / "folder" / "deep");
    writeFile(root / "folder" / "deep" / "b", "b");
    writeFile(root / "a", "old");
    // Runs in a thread of its own, because the filter can't be taken off again. When it can't be
    // set up, the work isn't done at all and the result is false.
    bool isOdd = onOddDrive([&] {
        for (const char* name : {"a", "new"}) {
            TargetFile file(root / name);
            writeFile(file.path(), large);
            // Made after the draft is written, so that only the copy within commit hits the limit.
            // The old file must survive that, and no half of a new one may stay.
            const FullDisk full(64 * 1024);  // for the copy
            EXPECT_EQ(failureOf([&] { file.commit(); }), (root / name).string() + ": File too large");
        }
        EXPECT_EQ(listing(root), "a=old folder folder/deep folder/deep/b=b ");

        for (const char* name : {"a", "new"}) {
            TargetFile file(root / name);
            writeFile(file.path(), "whole");
            file.commit();
        }
        EXPECT_EQ(CopyFolderRecursive(root / "folder" / "deep", root / "folder" / "copy"), 0);
        EXPECT_EQ(CopyFolderRecursive(root / "a", root / "folder" / "deep"), 0);
        EXPECT_EQ(listing(root), "a=whole folder folder/copy folder/copy/b=b folder/deep=whole new=whole ");
    });
    TargetFile file(root / "new");
    writeFile(file.path(), "newer");
    // The draft is made before the filter holds; only the commit runs under it. There, opening
    // with O_CREAT but without O_EXCL is refused, so the existing target has to be opened without
    // asking to create it.
    isOdd = isOdd && onOddDrive([&] { file.commit(); }, OddDrive::shared);
    if (!isOdd) GTEST_SKIP() << "this machine has no such drive to play";
    EXPECT_EQ(listing(root), "a=whole folder folder/copy folder/copy/b=b folder/deep=whole new=newer ");
}

TEST_F(Files, AreRemovedWithoutFollowingLinks) {
    fs::create_directories(root / "keep");
    writeFile(root / "keep" / "a", "a");
    fs::create_directories(root / "old" / "deep" / "er");
    writeFile(root / "old" / "deep" / "b", "b");
    fs::create_directory_symlink(root / "keep", root / "old" / "link");
    fs::create_directory_symlink(root / "keep", root / "link");
    EXPECT_EQ(RemoveFileOrFolder(root / "old" / ""), 0);
    // With a slash at its end the path would lead on to the folder behind the link; only the link
    // may go.
    EXPECT_EQ(RemoveFileOrFolder(root / "link" / ""), 0);
    EXPECT_EQ(RemoveFileOrFolder(root / "missing"), 0);
    EXPECT_EQ(RemoveFileOrFolder({}), 0);
    EXPECT_EQ(listing(root), "keep keep/a=a ");
    EXPECT_GT(RemoveFileOrFolder("/proc/self/fdinfo"), 0);
}

TEST_F(Files, AreCopiedWholeOrNotAtAll) {
    fs::create_directories(root / "a" / "sub");
    writeFile(root / "a" / "x", "x");
    writeFile(root / "a" / "sub" / "y", "y");
    fs::create_directories(root / "b");
    writeFile(root / "b" / "old", "old");
    const std::string before = listing(root);

    fs::create_directory_symlink("a", root / "same");
    // Most of these would destroy the source along with the old target, or copy a folder into
    // itself without end. Each has to be refused before anything is touched, even when a link
    // hides that both are the same.
    const std::pair<fs::path, fs::path> refused[] = {
        {root / "a", root / "a"},
        {root / "a", root / "a" / ""},
        {root / "a", root / "a" / "sub" / "new"},
        {root / "a" / "sub", root / "a"},
        {root / "same", root / "a"},
        {root / "missing", root / "b"},
        {root / "a", root / "no" / "b"},
        {root / "a" / "x", root / "a" / "x"},
        {"/dev/null", root / "b"},
    };
    for (const auto& [source, destination] : refused) {
        EXPECT_EQ(CopyFolderRecursive(source, destination), 1) << source << " " << destination;
    }
    fs::remove(root / "same");
    EXPECT_EQ(listing(root), before);
    EXPECT_NE(failureOf([&] { CopyFolderRecursive({}, root / "b"); }, E_INVALIDARG), "");

    // The old folder is replaced, not merged: its file "old" is gone afterwards.
    EXPECT_EQ(CopyFolderRecursive(root / "a" / "", root / "b" / ""), 0);
    EXPECT_EQ(CopyFolderRecursive(root / "a" / "x", root / "c"), 0);
    EXPECT_EQ(CopyFolderRecursive(root / "a" / "sub" / "y", root / "c"), 0);
    EXPECT_EQ(listing(root), "a a/sub a/sub/y=y a/x=x b b/sub b/sub/y=y b/x=x c=y ");
    // Opening the target for writing first would empty the source.
    copyFile(root / "c", root / "c");
    EXPECT_EQ(readFile(root / "c"), "y");
}

TEST_F(Files, StayInsideTheirFolder) {
    const std::pair<const char*, const char*> inside[] = {
        {"a/b.txt", "a/b.txt"}, {"/a/b.txt", "a/b.txt"}, {"//a", "a"},    {"word\\document.xml", "word/document.xml"},
        {"./a/../b", "b"},      {"..a/b..", "..a/b.."},  {"a/b/", "a/b"},
    };
    for (const auto& [name, expected] : inside) EXPECT_EQ(pathInside("/f", name), fs::path("/f") / expected) << name;
    EXPECT_EQ(pathInside("/f", "."), "/f");
    using namespace std::string_view_literals;
    // The views keep the zero inside the last name, where a C string would end after "..".
    for (const auto name : {"../evil"sv, "a/../../evil"sv, "..\\evil"sv, "/.."sv, "a\\..\\..\\b"sv, "..\0/x"sv}) {
        EXPECT_NE(failureOf([&] { pathInside("/f", name); }, errorFileFormat), "") << name;
    }
    EXPECT_EQ(numberedName("x/a.b.docx", 0), "x/a.b.docx");
    EXPECT_EQ(numberedName("x/a.b.docx", 2), "x/a.b_002.docx");
}

TEST_F(Files, GetTargetsThatReplaceOnlyWhatTheyMay) {
    using Choice = TargetNames::Choice;
    using Names = std::vector<std::string>;
    for (const char* name : {"a.pdf", "b_001.pdf", "c-2.png", "c-10.png", "c-x.png", "open.png"})
        writeFile(root / name, "");
    fs::create_directories(root / "d_files");
    struct Case {
        Choice choice;
        std::string extension;
        Names sources;
        Names targets;
    };
    // An existing a.pdf may be replaced, but the second source named a in the same run gets a
    // number. Numbering goes on past what exists: b_001.pdf is there, so b becomes b_002. A source
    // is never a target, not even when replacing, so open.png and b.rtf stay. When keeping,
    // c-2.png blocks c.png and the folder d_files blocks d.HTML.
    const Case cases[] = {
        {Choice::replacing, "pdf", {"x/a.rtf", "y/a.txt", "b.rtf"}, {"a.pdf", "a_001.pdf", "b.pdf"}},
        {Choice::keeping, "pdf", {"x/a.rtf", "y/a.txt", "b.rtf"}, {"a_001.pdf", "a_002.pdf", "b.pdf"}},
        {Choice::numbering, "pdf", {"a.rtf", "b.rtf", "c.rtf"}, {"a_001.pdf", "b_002.pdf", "c_001.pdf"}},
        {Choice::replacing, "png", {"c.rtf", "x/open.rtf"}, {"c.png", "open_001.png"}},
        {Choice::replacing, "rtf", {"b.rtf"}, {"b_001.rtf"}},
        {Choice::keeping, "png", {"c.rtf"}, {"c_001.png"}},
        {Choice::keeping, "HTML", {"d.rtf"}, {"d_001.HTML"}},
    };
    for (const Case& expected : cases) {
        std::vector<fs::path> sources{root / "open.png"};
        for (const std::string& source : expected.sources) sources.push_back(root / source);
        TargetNames names(root, expected.extension, sources, expected.choice);
        Names targets;
        for (const std::string& source : expected.sources) {
            targets.push_back(names.next(root / source, expected.extension == "png").filename());
        }
        EXPECT_EQ(targets, expected.targets);
    }
    // Most drives but Linux's own take these for one name.
    TargetNames others("/proc", "pdf", {});
    for (const char* name : {"Übersicht.pdf", "übersicht_001.pdf"})
        EXPECT_EQ(others.next(fs::path(name).replace_extension("rtf")).filename(), name);

    // Pages count only with a number, so c-x.png is left out. They come in the order of text, 10
    // before 2.
    EXPECT_EQ(existingTargets(root / "c.png", true), (std::vector{root / "c-10.png", root / "c-2.png"}));
    EXPECT_EQ(existingTargets(root / "d.html"), std::vector{root / "d_files"});
}

TEST_F(Files, HaveNamesThatFitIntoXml) {
    // Each name has its own trouble: a byte that isn't UTF-8, a percent sign that mustn't be
    // decoded on the way back, a control character that XML forbids, and a plain name that looks
    // like an address.
    for (const std::string name : {"a/b &.txt", "/caf\xE9 ü/100%25\n.txt", "line\x01", "file:a"}) {
        const std::string inXml = XmlFileNames::nameFor(name);
        EXPECT_TRUE(fitsIntoXml(inXml));
        EXPECT_EQ(XmlFileNames::fileFor(inXml), name);
    }
    EXPECT_EQ(XmlFileNames::nameFor("a/b &.txt"), "a/b &.txt");
    EXPECT_EQ(XmlFileNames::fileFor("file:///caf%E9"), "/caf\xE9");
}

TEST_F(Files, GetTemporaryNamesOfTheirOwn) {
    std::vector<std::jthread> threads;
    for (int thread = 0; thread < 4; ++thread) {
        threads.emplace_back([&] {
            for (int count = 0; count < 25; ++count) {
                EXPECT_FALSE(CreateTempWorkFolder(root / "").empty());
                EXPECT_FALSE(MakeTempFileName(root).empty());
            }
        });
    }
    // Destroying the threads joins them; counting before that could miss files.
    threads.clear();
    int folders = 0, files = 0;
    for (const auto& entry : fs::directory_iterator(root)) {
        entry.is_directory() ? ++folders : ++files;
        EXPECT_EQ(modeOf(entry.path()), entry.is_directory() ? 0700u : 0600u);
    }
    EXPECT_EQ(folders, 100);
    EXPECT_EQ(files, 100);

    EXPECT_TRUE(CreateTempWorkFolder(root / "missing").empty());
    EXPECT_TRUE(MakeTempFileName(root / "missing").empty());
    EXPECT_NE(failureOf([&] { TemporaryFolder{root / "missing"}; }), "");
    fs::path place;
    {
        TemporaryFolder first{root};
        place = first.path();
        writeFile(place / "a", "a");
        // The moved folder now belongs to second alone, so the end of first removes nothing.
        TemporaryFolder second = std::move(first);
        EXPECT_FALSE(first);
        EXPECT_TRUE(fs::exists(place / "a"));
    }
    EXPECT_FALSE(fs::exists(place));
}

TEST_F(Files, OfKilledProcessesAreRemoved) {
    const fs::path place = root / "place";
    // Only the first may go: it has the name, the sticky bit and this user as owner, and no
    // process holds it. The others each lack one of these.
    const std::pair<const char*, mode_t> folders[] = {
        {"KwTmpDll1", 01700}, {"KwTmpDll2", 0700}, {"KwTmpDll3", 01700}, {"other", 01700}};
    for (const auto& [name, mode] : folders) {
        fs::create_directories(place / name / "word");
        writeFile(place / name / "word" / "a.xml", "text");
        chmod((place / name).c_str(), mode);
    }
    // Giving a folder to another user takes special rights. Without them the folder is removed
    // here, and the check below expects it to be missing.
    const bool hasOthers = chown((place / "KwTmpDll3").c_str(), 65534, 65534) == 0;
    if (!hasOthers) fs::remove_all(place / "KwTmpDll3");
    fs::create_directory_symlink("other", place / "KwTmpDll4");
    fs::create_directory_symlink("place", root / "same");

    chmod(place.c_str(), 02755);  // its group goes on to what lies in it
    const TemporaryFolder inUse(root / "same");
    // The group bit 02000 comes from the parent, and 01000 and 0700 from the folder itself.
    EXPECT_EQ(modeOf(inUse.path()), 03700);
    EXPECT_FALSE(fs::exists(place / "KwTmpDll1"));
    writeFile(inUse.path() / "b", "b");
    const TemporaryFolder next(place);
    // Making the next folder cleans up too, but has to spare one that is still in use.
    EXPECT_TRUE(fs::exists(inUse.path() / "b"));
    EXPECT_TRUE(fs::exists(place / "KwTmpDll2" / "word" / "a.xml")) << "which has no lock";
    EXPECT_EQ(fs::exists(place / "KwTmpDll3" / "word" / "a.xml"), hasOthers);
    EXPECT_TRUE(fs::exists(place / "KwTmpDll4" / "word" / "a.xml"));
}

TEST_F(Files, LeaveDescriptorsForOthers) {
    fs::create_directory(root / "place");
    std::vector<TemporaryFolder> folders;
    for (int count = 0; count < 300; ++count) folders.emplace_back(root / "place");
    // A new descriptor gets the lowest free number, so one of at most 256 shows that the 300
    // folders don't hold one each.
    EXPECT_LE(Descriptor(open("/dev/null", O_RDONLY | O_CLOEXEC)), 256);
}
