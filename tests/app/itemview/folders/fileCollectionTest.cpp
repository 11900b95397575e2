/*
 * Tests what a file collection lists and how it keeps that list true: order, filters, going up a
 * level, finding items by name, odd file names and changes on disk. The tests fill a ShownFolder,
 * point the collection at it and compare captions, sorted first where the order of the listing is
 * not the question. Tests that change the folder while it is shown run the event loop before they
 * look again.
 */
#include "app/itemview/model/UcpSelectedItems.h"
#include "tests/app/itemview/folders/ShownFolder.h"

namespace folioport::itemview {
namespace {

TEST(FileCollection, OrdersFoldersFirstAndNumbersByValue) {
    ShownFolder folder({"b10", "a.txt", "B2", "b9", "z/", "A.txt", "y 1/", "\xC3\xA4.txt"});
    folder.show();
    folder.files->Sort();
    // Folders lead. Names are compared without regard to case and with digits as numbers, so B2
    // comes before b9 and b9 before b10, and the a with dots stays among the other a's, before B2.
    EXPECT_EQ(folder.names(), "y 1 z a.txt A.txt \xC3\xA4.txt B2 b9 b10");

    UcpSelectedItems* selected = folder.files->GetSelectedItems();
    // Index 6 is b9. The reversed order puts it at index 1, and the selection has to go with the
    // item instead of staying at the index.
    selected->Select(6);
    folder.files->OnFileCompare = [](auto*, const UcpItem* item1, const UcpItem* item2) {
        return UcpFileCollection::FileCompare(item2, item1);
    };
    folder.files->Sort();
    EXPECT_EQ(folder.names(), "b10 b9 B2 \xC3\xA4.txt A.txt a.txt z y 1");
    EXPECT_EQ(static_cast<UcpFileItem*>(selected->GetItem(0))->Caption(), "b9");
}

TEST(FileCollection, ShowsWhatTheFiltersLetPass) {
    const ShownFolder folder({"a.png", "b.PNG", "c.txt", "png", ".d.png", "e.png/"});
    std::filesystem::permissions(folder.path() / "b.PNG", std::filesystem::perms::owner_read);
    // The target doesn't exist, yet the link has to be listed and filtered like a file.
    std::filesystem::create_symlink("nowhere", folder.path() / "f.png");
    folder.files->SetDirectory(ShownFolder::text(folder.path()));
    EXPECT_EQ(folder.sortedNames(), ".d.png a.png b.PNG c.txt e.png f.png png");

    UcpFileFilters* filters = folder.files->GetFilters();
    const auto expect = [&](const char* names) { EXPECT_EQ(folder.sortedNames(), names); };
    // The file png goes because it has the letters but no dot, while b.PNG stays because case
    // doesn't count.
    filters->SetExtensions("*.png; *.gif");
    expect(".d.png a.png b.PNG e.png f.png");
    filters->SetShowFolders(false);
    expect(".d.png a.png b.PNG f.png");
    filters->SetShowHidden(false);
    expect("a.png b.PNG f.png");
    filters->SetShowReadOnly(false);
    expect("a.png f.png");
    // Of several pairs of description and patterns the first one counts, here *.*, which also lets
    // the name png pass without a dot. The switches set before still hold, so the folder, the
    // hidden file and the read-only file stay away.
    filters->SetExtensions("All files|*.*|Pictures|*.png");
    expect("a.png c.txt f.png png");
    filters->SetShowFiles(false);
    expect("");
}

TEST(FileCollection, ReadsLinesOfPatterns) {
    // Descriptions and later pairs fall away, and so do parts that don't begin with "*.": of
    // "*.a;b;*c;*.*" the parts b and *c are lost, and the result starts with *.*. The case of a
    // pattern is kept.
    const std::pair<const char*, const char*> cases[] = {
        {"Pictures|*.jpg; *.PNG|All|*.*", "*.jpg;*.PNG"}, {"*.a;b;*c;*.*", "*.*;*.a"}, {"", ""}, {"x|*.a", "*.a"}};
    for (const auto& [patterns, expected] : cases) EXPECT_EQ(ExtensionList(patterns).toString(), expected) << patterns;
}

TEST(FileCollection, GoesUpAndBack) {
    ShownFolder folder({"in/", "in/a", "b"});
    const QString inside = ShownFolder::text(folder.path() / "in");
    folder.files->SetDirectory(inside + '/');
    EXPECT_EQ(folder.names(), "a");
    folder.files->LevelUp();
    EXPECT_EQ(folder.sortedNames(), "b in");
    // Directory() still gives the text last set, although the parent is shown by now. Setting the
    // same text again therefore has to lead back inside. Once that folder is shown, a further call
    // with the same text must change nothing and send no notice.
    EXPECT_EQ(folder.files->Directory(), inside + '/');
    folder.files->SetDirectory(inside + '/');
    EXPECT_EQ(folder.names(), "a");

    int changes = 0;
    folder.files->OnCollectionChange = [&](auto...) { ++changes; };
    folder.files->SetDirectory(inside + '/');
    EXPECT_EQ(changes, 0);
    folder.files->SetDirectory("");
    EXPECT_EQ(folder.names(), "");
    EXPECT_FALSE(folder.files->CanLevelUp());

    folder.files->SetDirectory("MyComputer");
    // This name shows the root of the file system, where etc lies and which has no level above it.
    EXPECT_GE(folder.files->IndexOf(QString("etc")), 0);
    EXPECT_FALSE(folder.files->CanLevelUp());
    folder.files->SetDirectory("Network");
    EXPECT_EQ(folder.names(), "");
}

TEST(FileCollection, KnowsFilesByName) {
    ShownFolder folder({"A.txt", "a.txt", "b"});
    folder.show();
    for (const QString name : {"A.txt", "a.txt", "b"}) {
        EXPECT_EQ(static_cast<UcpFileItem*>(folder.files->GetItem(folder.files->IndexOf(name)))->Caption(), name);
    }
    // Neither file has exactly this name, so one that differs only in case is taken; which of the
    // two is left open. In the loop above, the exact name has to win.
    EXPECT_GE(folder.files->IndexOf(QString("a.TXT")), 0);
    EXPECT_EQ(folder.files->IndexOf(QString("c")), -1);
}

TEST(FileCollection, ShowsNamesThatAreNoTextInOneLine) {
    ShownFolder folder;
    const std::string name = "a\nb\xFF.png";
    // The line break and the byte that isn't valid UTF-8 each show as a replacement character. The
    // file must still be found by its true name, so a caption can't serve as a path.
    const QString shown = QString("a%1b%1.png").arg(QChar(QChar::ReplacementCharacter));
    folder.write(name);
    folder.show();
    ASSERT_TRUE(folder.picture(name));
    EXPECT_EQ(folder.names(), shown);
    folder.files->SetCaptionContent(UcpCaptionContentKind::cckFullPath);
    EXPECT_EQ(folder.names(), ShownFolder::text(folder.path()) + "/" + shown);
    folder.files->Refresh();
    EXPECT_EQ(folder.names(), ShownFolder::text(folder.path()) + "/" + shown);
}

TEST(FileCollection, FollowsTheFolder) {
    ShownFolder folder({"a.png", "b.txt", "c.png", "d.png"});
    ShownFolder other({"e.png", "f.png"});
    folder.files->GetFilters()->SetExtensions("*.png;*.part");
    folder.show();
    UcpSelectedItems* selected = folder.files->GetSelectedItems();
    selected->Select(folder.files->IndexOf(QString("c.png")));
    // Takes the expected names from the disk itself and waits until the collection shows the same.
    // Leaving out .txt is enough to imitate the filter, because no .tmp file is left whenever this
    // is called.
    const auto follows = [&] {
        const QString expected = [&] {
            QStringList names;
            for (const auto& file : std::filesystem::directory_iterator(folder.path())) {
                if (file.path().extension() != ".txt") names.append(ShownFolder::text(file.path().filename()));
            }
            names.sort();
            return names.join(' ');
        }();
        // When the wait fails, the right side records both lists, and the comma turns the message
        // into false.
        return becomes([&] { return folder.sortedNames() == expected; }) ||
               (ADD_FAILURE() << qPrintable(folder.names() + " in place of " + expected), false);
    };
    // An absolute path replaces the folder's path when joined to it, so this also moves files to
    // and from the other folder.
    const auto move = [&](const std::filesystem::path& from, const std::filesystem::path& to) {
        std::filesystem::rename(folder.path() / from, folder.path() / to);
    };

    // No events run until follows(), so the collection meets these changes in one go: a file
    // replaced, one renamed, one that comes to match the filter and one that no longer does.
    folder.write("a.tmp");
    move("a.tmp", "a.png");  // as programs save a file
    move("c.png", "g.png");
    move("b.txt", "b.png");
    move("d.png", "d.txt");
    EXPECT_TRUE(follows());
    EXPECT_EQ(static_cast<UcpFileItem*>(selected->GetItem(0))->Caption(), "g.png");
    EXPECT_TRUE(folder.picture("b.png"));

    folder.write("h.part");
    move("h.part", "h.png");
    // A rename onto a name that is shown, followed by moves from and to another folder, of which
    // only one half happens here. The last arrival also replaces a.png.
    move("b.png", "g.png");
    move(other.path() / "e.png", "e.png");
    move(other.path() / "f.png", "a.png");
    move("h.png", other.path() / "h.png");
    for (int number = 0; number < 300; ++number) folder.write(std::to_string(number) + ".png");
    EXPECT_TRUE(follows());
    for (int number = 0; number < 300; number += 2)
        std::filesystem::remove(folder.path() / (std::to_string(number) + ".png"));
    EXPECT_TRUE(follows());

    // Nothing of the former folder.
    folder.files->SetDirectory("/dev/null");
    folder.write("i.png");
    // That nothing comes can't be waited for, so this leaves a late event some time to do harm.
    QTest::qWait(50);
    EXPECT_EQ(folder.names(), "");
}

TEST(FileCollection, ListsAgainWhenChangesWereLost) {
    ShownFolder folder;
    folder.show();
    int most = 0;
    std::ifstream("/proc/sys/fs/inotify/max_queued_events") >> most;
    // One write more than the kernel's queue holds events, without running the event loop. The two
    // names take turns because inotify merges equal events that follow each other, which would
    // keep the queue short.
    for (int change = 0; change <= most; ++change) folder.write(change % 2 ? "a" : "b");
    folder.write("c");
    EXPECT_TRUE(becomes([&] { return folder.sortedNames() == "a b c"; }));
    // After the new listing the folder has to be followed as before.
    folder.write("d");
    EXPECT_TRUE(becomes([&] { return folder.sortedNames() == "a b c d"; }));
}

TEST(FileCollection, StaysEmptyWhenTheFolderIsGone) {
    ShownFolder folder({"in/", "in/a", "b/", "b/c"});
    const QString inside = ShownFolder::text(folder.path() / "in");
    folder.files->SetDirectory(inside);
    std::filesystem::rename(folder.path() / "in", folder.path() / "away");
    EXPECT_TRUE(becomes([&] { return folder.names().isEmpty(); }));
    folder.write("away/d");
    // The folder shown is now called away, and another one takes its old name. Files in either
    // must not appear until the directory is set again, which then finds e.
    folder.write("in/");
    folder.write("in/e");
    QTest::qWait(50);
    EXPECT_EQ(folder.names(), "");
    folder.files->SetDirectory(ShownFolder::text(folder.path() / "b"));
    EXPECT_EQ(folder.names(), "c");
    folder.files->SetDirectory(inside);
    EXPECT_EQ(folder.names(), "e");
}

TEST(FileCollection, MayEndInsideItsOwnEvents) {
    for (const int last : {0, 1, 2}) {
        ShownFolder folder({"a", "b", "c"});
        int changes = 0;
        folder.files->OnCollectionChange = [&](auto...) {
            // Ends the collection in the first, second or third notice that show() sets off, while
            // SetDirectory is still at work.
            if (changes++ == last) folder.files.reset();
        };
        folder.show();
        EXPECT_FALSE(folder.files);
    }
    ShownFolder folder({"a", "b"});
    folder.show();
    folder.files->OnCollectionChange = [&](auto...) { folder.files.reset(); };
    for (const char* name : {"c", "d", "e"}) folder.write(name);
    EXPECT_TRUE(becomes([&] { return !folder.files; }));
}

}  // namespace
}  // namespace folioport::itemview
