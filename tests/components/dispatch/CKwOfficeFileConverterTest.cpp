/*
 * Puts one converter through loads, saves, stops and changes of folder, and checks the result
 * codes, its status, the files left behind and the log of component calls. A load has to come
 * before a normal save, since a save with nothing loaded returns errorNothingToSave. Pages are
 * laid out at the first save that needs them and kept for later ones. Lines in the small source
 * files, such as "stuck", "hold" or "broken page", steer how the components behave.
 */
#include <algorithm>
#include <thread>

#include <sys/stat.h>

#include "interfaces/IKwDocumentRenderer.h"
#include "interfaces/IKwLastError.h"
#include "tests/components/dispatch/DispatchTest.h"

namespace folioport::dispatch {

namespace {

class CKwOfficeFileConverterTest : public DispatchTest {
protected:
    std::string lastError() const { return converter_.as<IKwLastError>()->LastError(); }
    std::int32_t pagesCount() const { return converter_->CommandRenderer().as<IKwDocumentRenderer>()->PagesCount(); }

    // GoogleTest builds a new fixture object for each test, so no test sees the converter of
    // another.
    Ref<IKwOfficeFileConverter> converter_ = makeConverter();
};

TEST_F(CKwOfficeFileConverterTest, FailedLoadLeavesNothingToSave) {
    ASSERT_EQ(converter_->LoadFromFile(file("a.txt", "one\n"), {}, {}), S_OK);

    // What isn't a readable file doesn't touch the document that is loaded.
    const auto pipe = path("pipe.txt");
    // Opening a pipe for reading blocks until a writer comes, so a load that simply tried it would
    // hang here instead of returning errorFileAccess.
    ASSERT_EQ(mkfifo(pipe.c_str(), 0600), 0);
    for (const auto& source : {path("missing.txt"), workFolders(), pipe}) {
        EXPECT_EQ(converter_->LoadFromFile(source, {}, {}), errorFileAccess);
        EXPECT_NE(lastError().find(source.string()), std::string::npos);
    }
    EXPECT_EQ(converter_->SaveToFile(path("b.txt"), {}, {}), S_OK);

    // The number behind "fail" picks the failure: 80040305 comes back as errorPassword, 00000001
    // as the general errorFileFormat. The last row has a readable .txt, so it is the FileType in
    // its options that makes it fail.
    const struct {
        std::string name, content, options;
        HRESULT result;
    } failures[] = {
        {"a.txt", "one\nfail 80040305\n", "", errorPassword},
        {"a.txt", "one\nfail 00000001\n", "", errorFileFormat},
        {"a.bin", "one\n", "", errorFileFormat},
        {"a.txt", "one\n", "<Options><FileType>2049</FileType></Options>", errorFileFormat},
    };
    for (const auto& [name, content, options, result] : failures) {
        EXPECT_EQ(converter_->LoadFromFile(file(name, content), {}, options), result);
        EXPECT_NE(lastError(), "");
        EXPECT_EQ(converter_->Status(), IKwOfficeFileConverter::idle);
        EXPECT_TRUE(std::filesystem::is_empty(workFolders()));
        // The first row follows a successful load, so a failed load drops the document held
        // before, unlike the unreadable sources above. A text and a PDF target are both tried, as
        // they are saved on different roads.
        for (const char* target : {"c.txt", "c.pdf"}) {
            EXPECT_EQ(converter_->SaveToFile(path(target), {}, {}), errorNothingToSave);
            EXPECT_FALSE(std::filesystem::exists(path(target)));
            EXPECT_FALSE(converter_->IsLoadComplete());
        }
    }
}

TEST_F(CKwOfficeFileConverterTest, TargetsExtensionDecidesNotItsContent) {
    ASSERT_EQ(converter_->LoadFromFile(file("a.txt", "one\n"), {}, {}), S_OK);
    // The target already holds RTF, yet its extension picks the format and the old content is
    // replaced: "PK" is how a zip package begins.
    ASSERT_EQ(converter_->SaveToFile(file("b.docx", "{\\rtf1}"), {}, {}), S_OK);
    EXPECT_TRUE(readFile(path("b.docx")).starts_with("PK"));

    // A FileType of 0 isn't taken as "not set", which would have led to the .txt extension. The
    // refused save leaves the status of the save before it.
    EXPECT_EQ(converter_->SaveToFile(path("b.txt"), {}, "<Options><FileType>0</FileType></Options>"), errorFileFormat);
    EXPECT_EQ(converter_->Status(), IKwOfficeFileConverter::saved);
    // A type set on the converter outranks the extension of the target.
    converter_->SetFileType(fileType::html);
    EXPECT_EQ(converter_->SaveToFile(path("b.txt"), {}, {}), S_OK);
    EXPECT_TRUE(log()->calls().back().starts_with("COfficeHtmlFile.SaveToFile b.txt"));
}

TEST_F(CKwOfficeFileConverterTest, ComponentsThatNeedNoFolderAreAskedWithoutOne) {
    EXPECT_EQ(converter_->SaveToFile(path("a.txt"), {}, {}), errorNothingToSave);
    EXPECT_TRUE(log()->calls().empty());
    // With NoStandartSave the component is asked although nothing is loaded, so the error is now
    // its own. The type found from the extension, 69 for .txt, is put in front of the client's
    // options.
    EXPECT_NE(converter_->SaveToFile(path("a.txt"), {}, "<Options><NoStandartSave/></Options>"), S_OK);
    EXPECT_EQ(log()->calls(), std::vector<std::string>{"COfficeTxtFile.SaveToFile a.txt <Options><FileType>69"
                                                       "</FileType><NoStandartSave/></Options>"});
}

TEST_F(CKwOfficeFileConverterTest, SelectedPagesCarryOutlineAndWatermarks) {
    const auto source = file("a.pdf", "%PDF-1.4\n0\n1\n2\n3\n4\n5\n6\n7\n8\n9\n");
    ASSERT_EQ(converter_->LoadFromFile(source, {}, "<Options><Display/></Options>"), S_OK);
    // Pages count from 0 and come out in the order of the document: 5, 2, 2, 99 and an empty entry
    // become 2, 2, 5. The repeated page stays double, while 99 lies behind the last page, 9, and
    // is dropped like the empty entry.
    const std::string pages =
        "<DocumentPages><Page>5</Page><Page>2</Page><Page>2</Page><Page>99</Page><Page/></DocumentPages>";
    // Chapters are renumbered to the new pages: page 5 is now at 2, and page 2 is at 0, the first
    // of its two copies. Page 3 isn't selected, so its chapter goes together with the one inside
    // it, though that one points at a page that is kept.
    const std::string outline =
        "<PDFOptions><Outline><Chapter name=\"a &amp; b\" page=\"5\"><Chapter name=\"two\" page=\"2\"/></Chapter>"
        "<Chapter name=\"three\" page=\"3\"><Chapter name=\"lost\" "
        "page=\"2\"/></Chapter></Outline><Other/></PDFOptions>";
    ASSERT_EQ(converter_->SaveToFile(path("b.pdf"), {},
                                     "<Options><WaterMarks>x</WaterMarks>" + pages + outline + "</Options>"),
              S_OK);
    EXPECT_EQ(readFile(path("b.pdf")), "%PDF-1.4\n2 x\n2 x\n5 x\n");
    const auto calls = log()->calls();
    EXPECT_EQ(std::ranges::count(calls,
                                 "CPDFFile.SaveToFile b.pdf <Options><FileType>513</FileType><PDFOptions><Outline>"
                                 "<Chapter name=\"a &amp; b\" page=\"2\"><Chapter name=\"two\" page=\"0\"/></Chapter>"
                                 "</Outline><Other/></PDFOptions></Options>"),
              1);

    // The last page is 9, so 10 selects nothing, and that is an error rather than an empty PDF.
    const std::string none = "<Options><DocumentPages><Page>10</Page></DocumentPages></Options>";
    EXPECT_EQ(converter_->SaveToFile(path("c.pdf"), {}, none), errorNothingToSave);
}

TEST_F(CKwOfficeFileConverterTest, PagesBelongToTheirDocument) {
    ASSERT_EQ(converter_->LoadFromFile(file("a.pdf", "%PDF-1.4\nold\n"), {}, "<Options><Display/></Options>"), S_OK);
    ASSERT_EQ(converter_->LoadFromFile(file("a.txt", "one\n"), {}, {}), S_OK);
    // The pages of the PDF loaded before must not be used again, so the text is laid out for this
    // save.
    ASSERT_EQ(converter_->SaveToFile(path("b.pdf"), {}, {}), S_OK);
    EXPECT_EQ(readFile(path("b.pdf")), "%PDF-1.4\none\n");

    // Another folder's pages are its own, and neither these nor the work folder change for the next save.
    const auto other = makeConverter();
    ASSERT_EQ(other->LoadFromFile(file("b.txt", "two\n"), {}, {}), S_OK);
    const auto workFolder = converter_->TempDirectory();
    ASSERT_EQ(converter_->SaveToFile(path("b.pdf"), other->TempDirectory(), {}), S_OK);
    EXPECT_EQ(readFile(path("b.pdf")), "%PDF-1.4\ntwo\n");
    EXPECT_EQ(converter_->TempDirectory(), workFolder);
    // Clearing the log here makes the last check count the coming save alone. It finds no layout,
    // because the pages made for the first save are still in the work folder.
    log()->clear();
    ASSERT_EQ(converter_->SaveToFile(path("b.pdf"), workFolder, {}), S_OK);
    EXPECT_EQ(readFile(path("b.pdf")), "%PDF-1.4\none\n");
    EXPECT_EQ(std::ranges::count(log()->calls(), "CKwOfficeViewer.Start"), 0);
}

TEST_F(CKwOfficeFileConverterTest, RecordedPagesAreAnnounced) {
    struct CountPages : PageListener {
        void OnCompletePage() override { ++count; }
        int count = 0;
    } pages;
    // The subscription is declared after the listener and so ends before it, which keeps the
    // converter from calling a listener that is gone.
    const Subscription subscription = converter_->Subscribe(pages);
    ASSERT_EQ(converter_->LoadFromFile(file("a.djvu", "AT&TFORM\none\ntwo\n"), {}, {}), S_OK);
    EXPECT_EQ(pages.count, 2);
}

TEST_F(CKwOfficeFileConverterTest, MaxPageLoadCutsALoadShort) {
    for (const auto& [name, firstLine] : {std::pair("a.djvu", "AT&TFORM"), std::pair("a.pdf", "%PDF-1.4")}) {
        const auto source = file(name, firstLine + std::string("\n0\n1\n2\n3\n4\n5\n6\n7\n8\n9\n"));
        // Both files have ten pages. Stopping at the third counts as a success, not as a cancelled
        // load.
        const std::string options = "<Options><Display/><MaxPageLoad>3</MaxPageLoad></Options>";
        EXPECT_EQ(converter_->LoadFromFile(source, {}, options), S_OK) << lastError();
        EXPECT_EQ(pagesCount(), 3);
    }
}

TEST_F(CKwOfficeFileConverterTest, CancelEndsASpreadsheetBetweenItsStages) {
    // Progress runs up to 1'000'000, and this load would call three components in turn, so 333'000
    // is reached about where the first one ends. The log then holds that first call alone, and the
    // half-done work leaves neither a document nor a folder.
    CancelAt cancel(333'000);
    const Subscription subscription = converter_->Subscribe(cancel);
    const std::string options = "<Options><FileType>258</FileType></Options>";
    EXPECT_EQ(converter_->LoadFromFile(file("a.xls", "cells\n"), {}, options), E_ABORT);
    EXPECT_EQ(converter_->Status(), IKwOfficeFileConverter::idle);
    EXPECT_EQ(log()->calls().size(), 1u);
    EXPECT_EQ(converter_->SaveToFile(path("b.txt"), {}, {}), errorNothingToSave);
    EXPECT_TRUE(std::filesystem::is_empty(workFolders()));
}

TEST_F(CKwOfficeFileConverterTest, SpreadsheetCanEndAsHtml) {
    // With this option the load itself writes the HTML to the given path, and no save follows. The
    // work folder still exists but holds nothing.
    const std::string options =
        "<Options><FileType>258</FileType><NoStandartOpen destinationtype=\"70\" "
        "destinationpath=\"" +
        path("b.html").string() + "\"/></Options>";
    EXPECT_EQ(converter_->LoadFromFile(file("a.xls", "cells\n"), {}, options), S_OK);
    EXPECT_EQ(readFile(path("b.html")), "cells\n");
    EXPECT_TRUE(std::filesystem::is_empty(converter_->TempDirectory()));
}

TEST_F(CKwOfficeFileConverterTest, ProgressOnlyRisesOverLayoutAndSave) {
    ASSERT_EQ(converter_->LoadFromFile(file("a.txt", "one\ntwo\nthree\nfour\n"), {}, {}), S_OK);
    // Progress ends at 1'000'000, so this limit isn't reached and the listener just records what
    // it sees.
    CancelAt never(2'000'000);
    const Subscription subscription = converter_->Subscribe(never);
    ASSERT_EQ(converter_->SaveToFile(path("b.pdf"), {}, {}), S_OK);
    // With less_equal a repeated value counts as out of order too, so this asks for progress that
    // strictly rises.
    EXPECT_TRUE(std::ranges::is_sorted(never.seen, std::less_equal()));
    EXPECT_EQ(never.seen.back(), 1'000'000);
    // Layout fills the first 500'000, and the four pages share the rest at 125'000 each, so the
    // first is done at 625'000.
    EXPECT_EQ(std::ranges::count(never.seen, 625'000), 1);  // the first of four pages, behind the layout
}

TEST_F(CKwOfficeFileConverterTest, StopEndsEveryWait) {
    // A layout that never ends.
    ASSERT_EQ(converter_->LoadFromFile(file("a.txt", "one\nstuck\n"), {}, {}), S_OK);
    std::stop_source stop;
    // The loop below waits until the layout has really begun; a stop before that would end the
    // save without testing the wait inside it.
    std::jthread save([&] { EXPECT_EQ(converter_->SaveToFile(path("b.pdf"), {}, {}, stop.get_token()), E_ABORT); });
    while (std::ranges::count(log()->calls(), "CKwOfficeViewer.Start") == 0) std::this_thread::yield();

    // Questions are answered meanwhile, and another save waits until it is stopped itself.
    EXPECT_EQ(converter_->Status(), IKwOfficeFileConverter::saving);
    std::stop_source stopOther;
    std::jthread other(
        [&] { EXPECT_EQ(converter_->SaveToFile(path("c.txt"), {}, {}, stopOther.get_token()), E_ABORT); });
    // The first save is still stuck, so the second can only come back through its own stop token.
    stopOther.request_stop();
    other.join();
    stop.request_stop();
    save.join();
    EXPECT_FALSE(std::filesystem::exists(path("b.pdf")));
    // Stopping a save costs nothing but that save: the document is still loaded and the converter
    // is free again.
    EXPECT_EQ(converter_->SaveToFile(path("c.txt"), {}, {}), S_OK);

    // A component that would go on for ever.
    log()->clear();
    std::stop_source stopLoad;
    std::jthread load(
        [&] { EXPECT_EQ(converter_->LoadFromFile(file("a.txt", "hold\n"), {}, {}, stopLoad.get_token()), E_ABORT); });
    while (log()->calls().empty()) std::this_thread::yield();
    // The jthread joins when the test ends, so without this request the held load would keep the
    // test from finishing.
    stopLoad.request_stop();
}

TEST_F(CKwOfficeFileConverterTest, FailedLayoutIsTriedAgain) {
    ASSERT_EQ(converter_->LoadFromFile(file("a.txt", "one\nbroken page\n"), {}, {}), S_OK);
    for (int attempt = 0; attempt < 2; ++attempt) {
        // The first page is fine and the second breaks the layout. The count of 0 shows that the
        // good page isn't kept, and the second attempt must fail the same way instead of saving
        // half a document.
        EXPECT_EQ(converter_->SaveToFile(path("b.pdf"), {}, {}), errorFileFormat);
        EXPECT_EQ(pagesCount(), 0);
    }
    EXPECT_FALSE(std::filesystem::exists(path("b.pdf")));
}

TEST_F(CKwOfficeFileConverterTest, OtherTempDirectoryDropsTheOwnWorkFolder) {
    ASSERT_EQ(converter_->LoadFromFile(file("a.txt", "one\n"), {}, {}), S_OK);
    // Naming the folder already in use changes nothing; a different one removes the work folder
    // and the loaded document with it.
    converter_->SetTempDirectory(workFolders());
    EXPECT_TRUE(converter_->IsLoadComplete());
    converter_->SetTempDirectory(path("."));
    EXPECT_FALSE(converter_->IsLoadComplete());
    EXPECT_TRUE(std::filesystem::is_empty(workFolders()));

    // A folder that the client gave stays.
    const auto given = path("given");
    std::filesystem::create_directory(given);
    // A folder passed to the load outranks the one that is set, so the call below doesn't move the
    // document out of it.
    ASSERT_EQ(converter_->LoadFromFile(path("a.txt"), given, {}), S_OK);
    converter_->SetTempDirectory(workFolders());
    EXPECT_EQ(converter_->TempDirectory(), given);
    // Dropping the last reference ends the converter, which clears up its own folders but leaves
    // this one with its content.
    converter_ = nullptr;
    EXPECT_FALSE(std::filesystem::is_empty(given));
}

TEST_F(CKwOfficeFileConverterTest, DrawingXmlOfSlidesComesOnce) {
    ASSERT_EQ(converter_->LoadFromFile(file("a.ppt", "text\n"), {}, "<Options><FileType>130</FileType></Options>"),
              S_OK);
    std::string xml;
    // The same call answers differently the second time: the slides' drawing XML is handed out
    // once, and afterwards the text of the document comes in its place.
    EXPECT_EQ(converter_->DrawingXml(xml), S_OK);
    EXPECT_EQ(xml, "first slide\nsecond slide\n");
    EXPECT_EQ(converter_->DrawingXml(xml), S_OK);
    EXPECT_EQ(xml, "text\n");
}

}  // namespace
}  // namespace folioport::dispatch
