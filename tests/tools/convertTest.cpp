#include <algorithm>
#include <chrono>
#include <thread>

#include <gtest/gtest.h>
#include <signal.h>
#include <unistd.h>

#include "platform/files/BufferedFileWriter.h"
#include "platform/files/TemporaryFolder.h"
#include "platform/files/files.h"
#include "tests/Magick.h"
#include "tests/tools/Command.h"

namespace folioport::tools {
namespace {

using namespace std::chrono_literals;

class ConvertTest : public testing::Test {
protected:
    ConvertTest() {
        setting_.folder = path("work");
        setting_.temporaryFolder = path("temporary");
        std::filesystem::create_directory(setting_.folder);
        std::filesystem::create_directory(setting_.temporaryFolder);
    }
    ~ConvertTest() override { EXPECT_TRUE(std::filesystem::is_empty(setting_.temporaryFolder)); }

    std::filesystem::path path(const std::string& name) const { return folder_.path() / name; }
    void write(const std::string& name, std::string_view content) const {
        const auto file = setting_.folder / name;
        std::filesystem::create_directories(file.parent_path());
        writeFile(file, content);
    }
    std::string read(const std::string& name) const { return readFile(setting_.folder / name); }
    bool isDocx(const std::string& name) const { return readFileStart(setting_.folder / name, 2) == "PK"; }
    /// Everything below a folder, sorted.
    std::vector<std::string> list(const std::string& folder) const {
        std::vector<std::string> names;
        for (const auto& entry : std::filesystem::directory_iterator(setting_.folder / folder)) {
            names.push_back(entry.path().filename());
        }
        std::ranges::sort(names);
        return names;
    }

    Command start(std::vector<std::string> arguments) const {
        arguments.insert(arguments.begin(), CONVERT);
        return Command(arguments, setting_);
    }
    int convert(const std::vector<std::string>& arguments) {
        Command command = start(arguments);
        const int status = command.wait();
        errors_ = command.errors();
        return status;
    }
    /// Until a document is being converted.
    void waitForWork() const {
        while (std::filesystem::is_empty(setting_.temporaryFolder)) std::this_thread::sleep_for(1ms);
    }

    TemporaryFolder folder_{std::filesystem::path()};
    Command::Setting setting_;
    std::string errors_;
};

using Names = std::vector<std::string>;

TEST_F(ConvertTest, threeForms) {
    write("a.txt", "text");
    write("bad.txt", "fail 80040304");
    EXPECT_EQ(convert({"a.txt", "b.docx"}), 0);
    EXPECT_TRUE(isDocx("b.docx"));
    EXPECT_EQ(errors_, "");

    EXPECT_EQ(convert({"--to", "docx", "--out", "new/folder", "a.txt", "bad.txt", "none.txt"}), 1);
    EXPECT_EQ(list("new/folder"), Names{"a.docx"});
    EXPECT_NE(errors_.find("bad.txt: the script ends in a failure\n"), std::string::npos);
    EXPECT_NE(errors_.find("none.txt: No such file or directory\n"), std::string::npos);
    EXPECT_EQ(std::ranges::count(errors_, '\n'), 2);

    write("task.xml", R"(<Folioport><Document><Source filename="a.txt" id="5"/><Destinations>
        <Destination filename="c.docx"/><Destination filename="c.txt"/></Destinations></Document>
        <Document><Source filename="bad.txt"/><Destinations><Destination filename="d.docx"/></Destinations></Document>
        </Folioport>)");
    EXPECT_EQ(convert({"--task", "task.xml"}), 1);
    EXPECT_TRUE(isDocx("c.docx"));
    EXPECT_EQ(read("c.txt"), "text");
    EXPECT_EQ(errors_, "bad.txt: the script ends in a failure\n");

    write("task.xml", "<Folioport><Document/></Folioport>");
    EXPECT_EQ(convert({"--task", "task.xml"}), 1);
    EXPECT_EQ(errors_.rfind("task.xml: document 1", 0), 0u) << errors_;
    EXPECT_EQ(convert({"--task", "none.xml"}), 1);
}

TEST_F(ConvertTest, wrongCalls) {
    write("a.txt", "text");
    for (const Names& arguments : {
             Names{},
             Names{"a.txt"},
             Names{"a.txt", "b"},
             Names{"a.txt", "b.xyz"},
             Names{"a.txt", "b.docx", "c.docx"},
             Names{"--to", "docx", "a.txt"},
             Names{"--to", "xyz", "--out", "out", "a.txt"},
             Names{"--to", "docx", "--out", "out"},
             Names{"--task", "a.xml", "a.txt"},
             Names{"--task", "a.xml", "--pages", "1"},
             Names{"--task", "a.xml", "--password", "x"},
             Names{"--password", "\xFF", "a.txt", "b.pdf"},
             Names{"--pages", "3-1", "a.txt", "b.pdf"},
             Names{"--pages", "0", "a.txt", "b.pdf"},
             Names{"--pages", "1,", "a.txt", "b.pdf"},
             Names{"--pages", "1-100001", "a.txt", "b.pdf"},
             Names{"--fast", "a.txt", "b.docx"},
             Names{"--to"},
         }) {
        EXPECT_EQ(convert(arguments), 2) << testing::PrintToString(arguments);
        EXPECT_EQ(list("."), Names{"a.txt"});
    }
}

TEST_F(ConvertTest, chosenPages) {
    write("a.txt", "one\ntwo\nthree\nfour\nfive\n");
    EXPECT_EQ(convert({"--pages", "4-9,2,4", "a.txt", "b.pdf"}), 0);
    EXPECT_EQ(read("b.pdf"), "%PDF-1.4\ntwo\nfour\nfive\n");
    EXPECT_EQ(convert({"--pages", "3", "a.txt", "b.txt"}), 0);
    EXPECT_EQ(read("b.txt"), "three\n");
    EXPECT_EQ(convert({"--pages", "9", "a.txt", "c.pdf"}), 1);
    EXPECT_EQ(errors_, "a.txt: there is no page to save\n");
}

TEST_F(ConvertTest, passwords) {
    write("a.pdf", "%PDF-1.4 s<ä cret\none\n");
    EXPECT_EQ(convert({"a.pdf", "b.txt"}), 1);
    EXPECT_EQ(errors_, "a.pdf: the document needs its password; give it with --password\n");
    EXPECT_EQ(convert({"--password", "s<ä cret", "a.pdf", "b.txt"}), 0);
    EXPECT_EQ(read("b.txt"), "one\n");

    write("input", "s<ä cret\r\nmore\n");
    setting_.input = setting_.folder / "input";
    EXPECT_EQ(convert({"--password", "-", "--to", "txt", "--out", "out", "a.pdf", "a.pdf"}), 0);
    EXPECT_EQ(list("out").size(), 2u);

    for (const Names& arguments : {Names{"--password", "hidden", "a.pdf", "c.txt"}, Names{"--pasword=hidden"},
                                   Names{"--password", "hidden", "-xy"}}) {
        EXPECT_NE(convert(arguments), 0);
        EXPECT_EQ(errors_.find("hidden"), std::string::npos) << errors_;
    }
}

TEST_F(ConvertTest, noTargetFallsOnAnother) {
    write("x/a.txt", "x");
    write("y/a.txt", "y");
    EXPECT_EQ(convert({"--to", "txt", "--out", "out", "x/a.txt", "y/a.txt"}), 0);
    EXPECT_EQ(read("out/a.txt"), "x");
    EXPECT_EQ(read("out/a_001.txt"), "y");

    write("both/a.txt", "text");
    write("both/a.html", "<html>");
    std::filesystem::create_symlink("both", setting_.folder / "link");
    EXPECT_EQ(convert({"--to", "html", "--out", "link", "both/a.txt", "both/a.html"}), 0);
    EXPECT_EQ(read("both/a.html"), "<html>");
    EXPECT_EQ(read("both/a_001.html"), "text\n");
}

TEST_F(ConvertTest, eachTargetOfATaskNeedsItsOwnPlace) {
    write("x/a.txt", "a");
    write("x/b.txt", "b");
    std::filesystem::create_symlink("x", setting_.folder / "link");
    const std::pair<std::vector<std::pair<std::string, std::string>>, std::string> cases[] = {
        {{{"x/a.txt", "c.txt"}, {"x/b.txt", "x/../c.txt"}}, "x/../c.txt"},
        {{{"x/a.txt", "link/b.txt"}, {"x/b.txt", "c.txt"}}, "link/b.txt"},
        {{{"x/a.txt", "c.png"}, {"x/b.txt", "c-1.png"}}, "c-1.png"},
        {{{"x/a.txt", "x/a.txt"}, {"x/b.txt", "d.txt"}}, ""},
    };
    for (const auto& [documents, refused] : cases) {
        std::string task;
        for (const auto& [source, target] : documents) {
            task += "<Document><Source filename='" + source + "'/><Destinations><Destination filename='" + target +
                    "'/></Destinations></Document>";
        }
        write("task.xml", "<Folioport>" + task + "</Folioport>");
        EXPECT_EQ(convert({"--task", "task.xml"}), refused.empty() ? 0 : 1);
        EXPECT_EQ(errors_, refused.empty() ? "" : "task.xml: " + refused + " is also another target or source\n");
        EXPECT_FALSE(std::filesystem::exists(setting_.folder / "c.txt"));
    }

    const auto picturesOf = [](const std::string& source) {
        return "<Document><Source filename='" + source +
               "'/><Destinations><Destination filename='pictures' filetype='2049'/></Destinations></Document>";
    };
    write("task.xml", "<Folioport>" + picturesOf("x/a.txt") + picturesOf("x/b.txt") + "</Folioport>");
    EXPECT_EQ(convert({"--task", "task.xml"}), 0) << errors_;
}

TEST_F(ConvertTest, emptyTextsAreExplained) {
    write("scan.pdf", "%PDF-1.4\n\n");
    write("page.pdf", "%PDF-1.4\none\n");
    write("empty.txt", "");
    EXPECT_EQ(convert({"--to", "txt", "--out", "out", "scan.pdf", "page.pdf", "empty.txt", "none.pdf"}), 1);
    EXPECT_EQ(errors_,
              "none.pdf: No such file or directory\n"
              "scan.pdf: out/scan.txt is empty: no text was found, and that in pictures isn't read\n");
    EXPECT_EQ(convert({"scan.pdf", "b.txt"}), 0);
}

TEST_F(ConvertTest, noSourceIsReplacedInItsFolder) {
    write("a.txt", "text");
    write("b.pdf", "%PDF-1.4\none\ntwo\n");
    EXPECT_EQ(convert({"--to", "pdf", "--out", ".", "a.txt", "b.pdf"}), 0);
    EXPECT_EQ(list("."), (Names{"a.pdf", "a.txt", "b.pdf"}));
    const std::string converted = read("a.pdf");
    write("a.txt", "other text");
    EXPECT_EQ(convert({"--to", "pdf", "--out", ".", "a.pdf", "a.txt", "b.pdf", "./b.pdf"}), 0);
    EXPECT_EQ(list("."), (Names{"a.pdf", "a.txt", "a_001.pdf", "b.pdf"}));
    EXPECT_EQ(read("a.pdf"), converted);

    EXPECT_EQ(convert({"--to", "pdf", "--out", ".", "--pages", "1", "b.pdf"}), 0);
    EXPECT_EQ(read("b.pdf"), "%PDF-1.4\none\ntwo\n");
    EXPECT_EQ(read("b_001.pdf"), "%PDF-1.4\none\n");
}

TEST_F(ConvertTest, noPageFallsOnAnotherFile) {
    const Magick magick;
    for (const std::string name : {"a.tif", "odd\xFF.tif"}) write(name, magick.make("rose: rose:", "a.tif"));
    for (const std::string name : {"a.jpg", "a-1.jpg"}) write(name, magick.make("rose:", "a.jpg"));
    write("4/a-2.png", magick.make("rose:", "a.png"));
    const std::pair<Names, Names> cases[] = {
        {{"1", "a.tif", "a-1.jpg"}, {"a-1.png", "a-1_001.png", "a-2.png"}},
        {{"2", "a-1.jpg", "a.tif"}, {"a-1.png", "a_001-1.png", "a_001-2.png"}},
        {{"3", "a.jpg", "a-1.jpg"}, {"a-1.png", "a.png"}},
        {{"4", "a.tif", "4/a-2.png"}, {"a-2.png", "a_001-1.png", "a_001-2.png"}},
        {{"5", "odd\xFF.tif"}, {"odd\xFF-1.png", "odd\xFF-2.png"}},
    };
    for (auto [arguments, files] : cases) {
        const std::string folder = arguments.front();
        arguments.insert(arguments.begin(), {"--to", "png", "--out"});
        EXPECT_EQ(convert(arguments), 0) << errors_;
        EXPECT_EQ(list(folder), files);
    }
}

TEST_F(ConvertTest, anyFileName) {
    const Names names{"line\nbreak", "a & <b> \"c\" 'd'", "not UTF-8 \xFF", "control \x01", "-dash", " blanks "};
    Names arguments{"--to", "docx", "--out", "out", "--"};
    for (const std::string& name : names) {
        write(name + ".txt", "text");
        arguments.push_back(name + ".txt");
    }
    arguments.push_back("missing\n\xFF.txt");
    EXPECT_EQ(convert(arguments), 1);
    EXPECT_EQ(errors_, "missing?\xFF.txt: No such file or directory\n");
    for (const std::string& name : names) EXPECT_TRUE(isDocx("out/" + name + ".docx")) << name;

    write("caf\xE9/\xE9.html", "<html>");
    write("caf\xE9/\xE9_files/a.png", "a picture");
    EXPECT_EQ(convert({"caf\xE9/\xE9.html", "caf\xE9/copy.html"}), 0);
    EXPECT_EQ(read("caf\xE9/copy_files/a.png"), "a picture");
}

TEST_F(ConvertTest, signalsStopTheBatchCleanly) {
    write("a.txt", "hold");
    write("b.txt", "text");
    write("out/a.docx", "old");
    for (const int signal : {SIGINT, SIGTERM, SIGQUIT, SIGXCPU}) {
        Command command = start({"--to", "docx", "--out", "out", "a.txt", "a.txt", "b.txt"});
        waitForWork();
        command.signal(signal);
        EXPECT_EQ(command.wait(), 128 + signal);
        EXPECT_EQ(command.errors(), "");
        EXPECT_EQ(read("out/a.docx"), "old");
        EXPECT_TRUE(std::filesystem::is_empty(setting_.temporaryFolder));
    }

    write("a.txt", "wait 30000");
    Command command = start({"a.txt", "c.docx"});
    waitForWork();
    const auto start = std::chrono::steady_clock::now();
    for (int count = 0; count < 5; ++count) {
        command.signal(SIGINT);
        std::this_thread::sleep_for(50ms);
    }
    EXPECT_EQ(command.wait(), 130);
    EXPECT_LT(std::chrono::steady_clock::now() - start, 10s);
    EXPECT_EQ(convert({"b.txt", "c.docx"}), 0);  // tidies up after a run that had no time for that
}

TEST_F(ConvertTest, killedRunsAreTidiedUpAfter) {
    write("a.txt", "hold");
    write("b.txt", "text");
    Command killed = start({"a.txt", "a.docx"});
    waitForWork();
    killed.signal(SIGKILL);
    EXPECT_EQ(killed.wait(), -SIGKILL);
    EXPECT_FALSE(std::filesystem::is_empty(setting_.temporaryFolder));
    EXPECT_EQ(convert({"b.txt", "b.docx"}), 0);
}

TEST_F(ConvertTest, fullDiskLeavesOlderTargets) {
    std::string text;
    for (int line = 0; line < 50'000; ++line) text += std::to_string(line * 7919 % 100'003) + "\n";
    write("a.txt", text);
    write("b.txt", "old");
    write("b.docx", "old");
    setting_.largestFile = 20'000;
    EXPECT_EQ(convert({"a.txt", "b.txt"}), 1);
    EXPECT_EQ(errors_, "a.txt: b.txt: File too large\n");
    EXPECT_EQ(convert({"a.txt", "b.docx"}), 1);
    EXPECT_NE(errors_.find("File too large\n"), std::string::npos) << errors_;
    write("c.tga", Magick().make("-size 200x200 plasma:", "c.tga"));
    EXPECT_EQ(convert({"c.tga", "b.docx"}), 1);
    EXPECT_EQ(errors_,
              "c.tga: no room for temporary files in " + setting_.temporaryFolder.string() + ": File too large\n");
    EXPECT_EQ(read("b.txt"), "old");
    EXPECT_EQ(read("b.docx"), "old");
    EXPECT_EQ(list("."), (Names{"a.txt", "b.docx", "b.txt", "c.tga"}));
}

TEST_F(ConvertTest, drivesWithoutRenameGetCopies) {
    write("a.txt", "text");
    write("a.html", "<html>");
    write("a_files/a.png", "a picture");
    write("b.docx", "old");
    setting_.isDriveOdd = true;
    EXPECT_EQ(convert({"a.txt", "b.docx"}), 0) << errors_;
    EXPECT_TRUE(isDocx("b.docx"));
    for (const char* picture : {"a picture", "another"}) {
        write("a_files/a.png", picture);
        EXPECT_EQ(convert({"a.html", "b.html"}), 0) << errors_;
        EXPECT_EQ(read("b_files/a.png"), picture);
    }
    EXPECT_EQ(list("."), (Names{"a.html", "a.txt", "a_files", "b.docx", "b.html", "b_files"}));
}

TEST_F(ConvertTest, failuresDontTearTheProgressBar) {
    if (access("/dev/pts/ptmx", F_OK) != 0) GTEST_SKIP() << "this machine offers no terminals";
    setting_.hasTerminal = true;
    write("a.txt", "progress 500000\nwait 250\nfail 80040304");
    write("b.txt", "progress 500000\nwait 500");
    EXPECT_EQ(convert({"--to", "docx", "--out", "out", "a.txt", "b.txt"}), 1);
    EXPECT_NE(errors_.find('['), std::string::npos) << "there is a bar";
    // What a terminal shows: each return and "clear to the end of the line" begins the line anew.
    std::string screen;
    for (std::size_t at = 0; at < errors_.size(); ++at) {
        if (errors_.compare(at, 4, "\r\033[K") == 0) {
            screen.erase(screen.rfind('\n') + 1);
            at += 3;
        } else if (errors_[at] != '\r') {
            screen += errors_[at];
        }
        EXPECT_LT(screen.size() - (screen.rfind('\n') + 1), 60u) << "the bar would wrap";
    }
    EXPECT_EQ(screen, "a.txt: the script ends in a failure\n");
}

}  // namespace
}  // namespace folioport::tools
