/*
 * Loads PDF files through the component and checks what it reports: result codes, reasons,
 * progress, page sizes and permissions. The fixture holds one component and views it through two
 * interfaces, and it listens to its progress itself. A command renderer has to be set before each
 * load that should fill it, as the component lets go of it afterwards, also after a cancel.
 */
#include "interfaces/IPDFFile.h"
#include "interfaces/IPDFReader.h"
#include "tests/components/pdfreader/component/LoadedPdfTest.h"

namespace folioport::pdfreader {
namespace {

/// The loading half of CPDFFile.
class LoadingTest : public LoadedPdfTest, ProgressListener {
protected:
    // Other options replace <Display/> rather than adding to it.
    HRESULT load(const std::filesystem::path& source, const std::string& options = "<Display/>") {
        return file->LoadFromFile(source, temporary.path(), "<Options>" + options + "</Options>");
    }
    std::int32_t permissions() const {
        AddParam value;
        file->GetAddParam("Permissions", value);
        return std::get<std::int32_t>(value);
    }

    void OnProgressEx(std::int32_t, std::int32_t percent, std::int16_t& cancel) override {
        progress.push_back(percent);
        // Calls count from 1 over all loads of a test, so 0 never cancels.
        cancel = progress.size() == cancelledCall;
    }

    // Comes first because the initializers of `pages` and `subscription` use it.
    const Ref<IPDFFile> file = create<IPDFFile>("CPDFFile");
    const Ref<IKwOfficePages> pages = file.as<IKwOfficePages>();
    const Ref<IKwDocumentRenderer> renderer = create<IKwDocumentRenderer>("CKwDocumentRenderer");
    const Subscription subscription = file->Subscribe(*this);
    std::vector<std::int32_t> progress;
    std::size_t cancelledCall = 0;
    double width = 0, height = 0, dpiX = 0, dpiY = 0;
};

TEST_F(LoadingTest, HandsOverAllPagesAlsoThoseWithoutASize) {
    const PageText endless{"", "/MediaBox [0 0 100 1000000000000]"};
    const auto source = write("a.pdf", fileOfPages({endless, {"", "/MediaBox [0 0 72 144]"}, endless}));
    EXPECT_EQ(pages->GetPageInfo(0, width, height, dpiX, dpiY), E_INVALIDARG);
    file->SetCommandRenderer(renderer);
    ASSERT_EQ(load(source), S_OK);
    // The value runs to a million in spite of its name: 0 at the start, then one call after each
    // of the three pages.
    EXPECT_EQ(progress, (std::vector{0, 333333, 666666, 1000000}));
    EXPECT_EQ(renderer->PagesCount(), 3);
    EXPECT_FALSE(file->CommandRenderer());
    // Heights are in millimetres: 144 points are 2 inches or 50.8, and 279.4 are the 11 inches of
    // a Letter page. There is no page 7, yet the call succeeds, and `height` still has the 50.8 of
    // page 1.
    for (const auto& [page, high] : {std::pair(-1, 279.4), {1, 50.8}, {7, 50.8}}) {
        EXPECT_EQ(pages->GetPageInfo(page, width, height, dpiX, dpiY), S_OK);
        EXPECT_DOUBLE_EQ(height, high);
    }
    const auto recorder = create<IKwRenderer>("CKwDocumentRenderer");
    EXPECT_EQ(pages->DrawPage(3, *recorder, {}), E_INVALIDARG);
    // The index counts from 0, the message from 1.
    EXPECT_EQ(reasonOf(file), "there is no page 4");

    EXPECT_EQ(load(source), S_OK) << "without a renderer it only measures";
    EXPECT_EQ(pages->PagesCount(), 3);
    // Options that are no XML still open the file, as the permissions below show, but give no
    // pages.
    EXPECT_EQ(file->LoadFromFile(source, temporary.path(), "no XML"), S_OK);
    EXPECT_EQ(pages->PagesCount(), 0);
    EXPECT_EQ(permissions(), 28);
}

TEST_F(LoadingTest, ACancelLeavesNoDocument) {
    // For two pages the second call comes after the first page, so the load is cut off halfway.
    cancelledCall = 2;
    file->SetCommandRenderer(renderer);
    EXPECT_EQ(load(write("a.pdf", fileOfPages({{}, {}}))), E_ABORT);
    EXPECT_FALSE(file->CommandRenderer());
    EXPECT_EQ(renderer->PagesCount() + pages->PagesCount(), 0);
    EXPECT_EQ(pages->DrawPage(0, *renderer.as<IKwRenderer>(), {}), errorUnexpected);
}

TEST_F(LoadingTest, SaysWhyAFileDoesNotOpen) {
    EXPECT_EQ(load(files / "missing.pdf"), IPDFReader::errorOpen);
    EXPECT_EQ(load(write("a.pdf", fileOfPages({}))), IPDFReader::errorNoPage);
    EXPECT_EQ(load(write("a.pdf", "%PDF-1.4 and more")), IPDFReader::errorDamaged);

    const auto locked = encrypted("128 --use-aes=y --modify=none --extract=n");
    EXPECT_EQ(load(locked), errorPassword);
    EXPECT_EQ(reasonOf(file), "the PDF file needs a password");
    EXPECT_EQ(load(locked, "<Password>guess</Password>"), errorPassword);
    EXPECT_EQ(reasonOf(file), "the password of the PDF file is wrong");
    EXPECT_EQ(load(locked, "<Password>user</Password><CheckPassword/>"), S_OK);
    // These are the bits of the PDF standard: 4 for printing, 8 for changing and 16 for copying.
    // The user keeps only printing, while the owner has all three, 28.
    EXPECT_EQ(permissions(), 4);
    EXPECT_EQ(load(locked, "<Password>owner</Password>"), S_OK);
    EXPECT_EQ(permissions(), 28);

    // This writes locked.pdf anew, so `locked` now names the new file too. Even the right password
    // doesn't help with this encryption, hence another code than for a wrong one.
    EXPECT_EQ(load(encrypted("256"), "<Password>user</Password>"), errorFileFormat);
    EXPECT_EQ(reasonOf(file), "the PDF file has a kind of encryption that isn't supported");
}

}  // namespace
}  // namespace folioport::pdfreader
