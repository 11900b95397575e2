/*
 * Tests a document object that works in two steps: OpenFile settles the format, password,
 * permissions and options, and Load then does the work, after which the inner converter can save.
 * Several threads may call Load at once; they share one run, and a waiting caller takes over if
 * the running one is cancelled. The log of component calls shows how many loads really ran.
 */
#include <algorithm>
#include <thread>

#include "interfaces/IKwOfficeFile.h"
#include "tests/components/dispatch/DispatchTest.h"

namespace folioport::dispatch {

namespace {

class CKwOfficeFileTest : public DispatchTest {
protected:
    // The member below is created before this body runs, so each test begins with a document that
    // already has its work folder.
    CKwOfficeFileTest() { document_->SetTempDirectory(workFolders()); }

    Ref<IKwOfficeFile> document_ = create<IKwOfficeFile>("CKwOfficeFile");
};

TEST_F(CKwOfficeFileTest, FormatIsForgottenUnlessTheClientSetIt) {
    EXPECT_EQ(document_->OpenFile(path("missing.txt"), {}), errorFileAccess);
    EXPECT_EQ(document_->Status(), IKwOfficeFile::closed);
    // After a failed OpenFile there is nothing to load, and Load says so with the same error.
    EXPECT_EQ(document_->Load(nullptr, {}), errorFileAccess);

    ASSERT_EQ(document_->OpenFile(file("a.txt", "one\n"), {}), S_OK);
    EXPECT_EQ(document_->FileType(), fileType::txt);
    // The type found for the first file must not stick, or this PDF would be opened as text.
    ASSERT_EQ(document_->OpenFile(file("b.pdf", "%PDF-1.4\n"), {}), S_OK);
    EXPECT_EQ(document_->FileType(), fileType::pdf);
    document_->CloseFile();
    // A type set by the client does stay, and it outranks the .txt extension of the next file.
    document_->SetFileType(fileType::html);
    ASSERT_EQ(document_->OpenFile(path("a.txt"), {}), S_OK);
    EXPECT_EQ(document_->FileType(), fileType::html);
}

TEST_F(CKwOfficeFileTest, OptionsReachTheLoad) {
    const std::string options = "<Options><FileType>70</FileType><Password>a&amp;b</Password><Own/></Options>";
    ASSERT_EQ(document_->OpenFile(file("a.txt", "one\n"), options), S_OK);
    EXPECT_EQ(document_->Permissions(), 28);
    // The options come back with the password still escaped and the unknown element kept, and the
    // component gets the very same string.
    EXPECT_EQ(document_->LoadOptions(), "<Options><FileType>70</FileType><Password>a&amp;b</Password><Own/></Options>");
    ASSERT_EQ(document_->Load(nullptr, {}), S_OK);
    EXPECT_EQ(log()->calls().back(), "COfficeHtmlFile.LoadFromFile a.txt " + document_->LoadOptions());
}

TEST_F(CKwOfficeFileTest, PdfAsksForItsPassword) {
    const auto source = file("a.pdf", "%PDF-1.4 secret\none\n");
    // The password stands on the first line of the source. Without it the document stays closed,
    // and OpenFile has to be called again once the password is set.
    EXPECT_EQ(document_->OpenFile(source, {}), errorPassword);
    EXPECT_EQ(document_->Status(), IKwOfficeFile::closed);
    document_->SetPassword("secret");
    ASSERT_EQ(document_->OpenFile(source, {}), S_OK);
    EXPECT_EQ(document_->Status(), IKwOfficeFile::opened);
    EXPECT_EQ(document_->Permissions(), 4);
    EXPECT_EQ(document_->ImagesCount(), 7);
    // Names are matched without regard to case. An unknown name isn't an error: the call returns
    // S_OK and the value reads -1.
    for (const auto& [name, expected] : {std::pair{"imagesCOUNT", 7}, {"lasterror", S_OK}, {"unknown", -1}}) {
        AddParam value = -1;
        EXPECT_EQ(document_->GetAddParam(name, value), S_OK);
        EXPECT_EQ(value, AddParam(expected)) << name;
    }
    EXPECT_EQ(document_->Load(nullptr, {}), S_OK);
    EXPECT_EQ(document_->GetInternalInterface()->SaveToFile(path("b.pdf"), {}, {}), S_OK);
    EXPECT_EQ(readFile(path("b.pdf")), "%PDF-1.4\none\n");
}

TEST_F(CKwOfficeFileTest, PasswordArrivesAsItWasSet) {
    // Trimming, unescaping the text once more or the line end rules of XML would each change this
    // password, and the file would then refuse it.
    document_->SetPassword(" <a>&amp;\r");
    EXPECT_EQ(document_->OpenFile(file("a.pdf", "%PDF-1.4  <a>&amp;\r\none\n"), {}), S_OK);
}

std::ptrdiff_t loadsIn(const std::vector<std::string>& calls) {
    return std::ranges::count_if(calls, [](const std::string& call) { return call.find("LoadFromFile") != call.npos; });
}

TEST_F(CKwOfficeFileTest, ThreadsShareOneLoad) {
    // The wait keeps the first load busy long enough for the other threads to ask for it
    // meanwhile.
    ASSERT_EQ(document_->OpenFile(file("a.txt", "wait 20\none\n"), {}), S_OK);
    std::vector<std::jthread> threads;
    for (int thread = 0; thread < 4; ++thread) {
        // The loop counter is captured by value, since it moves on while the threads run.
        threads.emplace_back([&, thread] {
            EXPECT_EQ(document_->Load(nullptr, {}), S_OK);
            const auto target = path(std::to_string(thread) + ".txt");
            EXPECT_EQ(document_->GetInternalInterface()->SaveToFile(target, {}, {}), S_OK);
            EXPECT_EQ(readFile(target), "wait 20\none\n");
        });
    }
    // Clearing the vector joins the threads, so the log is complete when it is counted.
    threads.clear();
    EXPECT_EQ(loadsIn(log()->calls()), 1);
}

TEST_F(CKwOfficeFileTest, SecondLoadsItselfWhenTheFirstIsCancelled) {
    ASSERT_EQ(document_->OpenFile(file("a.txt", "hold\n"), {}), S_OK);
    std::stop_source stopFirst, stopSecond, stopThird;
    const auto load = [&](std::stop_source& stop) {
        // The reference leads to a stop source of the test itself; these are declared before the
        // threads and so outlive them.
        return std::jthread([&] { EXPECT_EQ(document_->Load(nullptr, stop.get_token()), E_ABORT); });
    };
    std::jthread first = load(stopFirst);
    while (loadsIn(log()->calls()) < 1) std::this_thread::yield();
    std::jthread second = load(stopSecond), third = load(stopThird);
    stopThird.request_stop();  // ends the wait
    third.join();
    // The first caller's stop must not reach the second, which now begins a load of its own, the
    // second in the log.
    stopFirst.request_stop();
    first.join();
    while (loadsIn(log()->calls()) < 2) std::this_thread::yield();

    // Closing ends the load; the next document isn't touched by it.
    document_->CloseFile();
    second.join();
    ASSERT_EQ(document_->OpenFile(file("b.txt", "one\n"), {}), S_OK);
    EXPECT_EQ(document_->Load(nullptr, {}), S_OK);
    EXPECT_TRUE(document_->GetInternalInterface()->IsLoadComplete());
}

}  // namespace
}  // namespace folioport::dispatch
