/*
 * Checks saved PDF files from two sides: through the component CPDFFile, which gets its pages from
 * a renderer or an XML description, and through whole conversions by the engine. The component's
 * fixture keeps one object for a whole test, so usePages() swaps the renderer while the
 * subscription and the target path stay. save() returns a code, progress arrives through the
 * listener, and the file is read back through SavedPdf. convert() instead blocks until the engine
 * reports completion and leaves it to the test to look at the file.
 */
#include <future>
#include <random>

#include "interfaces/IKwLastError.h"
#include "interfaces/IKwOfficeUniversalConverter.h"
#include "interfaces/IPDFFile.h"
#include "interfaces/TaskXml.h"
#include "platform/files/BufferedFileWriter.h"
#include "platform/object/create.h"
#include "tests/FullDisk.h"
#include "tests/Magick.h"
#include "tests/components/pdfwriter/SavedPdf.h"
#include "tools/DrawnPages.h"

namespace folioport {
namespace {

class CPDFFileTest : public testing::Test, protected ProgressListener {
protected:
    CPDFFileTest() { usePages(4); }

    // `draw` gets page indexes from 0, and its result can fail the save. The default leaves the
    // pages blank and succeeds.
    void usePages(
        int count, tools::DrawnPages::Draw draw = [](std::int32_t, IKwRenderer&) { return S_OK; }) {
        file->SetCommandRenderer(tools::DrawnPages::document(count, std::move(draw)));
    }
    HRESULT save(const std::string& pdfOptions = {}) {
        return file->SaveToFile(pdf.path(), {}, "<Options><PDFOptions>" + pdfOptions + "</PDFOptions></Options>");
    }
    std::string reason() const { return file.as<IKwLastError>()->LastError(); }
    // Needs "older" written to the path beforehand. The count of 1 means that no partial or
    // temporary file is left beside it.
    void expectOnlyTheOlderFile() const {
        EXPECT_EQ(readFile(pdf.path()), "older");
        EXPECT_EQ(std::distance(std::filesystem::directory_iterator(pdf.folder()), {}), 1);
    }

    // Progress runs up to 1,000,000, and a `cancel` other than 0 asks for a stop. `cancels` is
    // read at each call, so a test can switch it between two saves.
    void OnProgressEx(std::int32_t, std::int32_t percent, std::int16_t& cancel) override {
        progress.push_back(percent);
        cancel = cancels;
    }

    SavedPdf pdf;
    Ref<IPDFFile> file = create<IPDFFile>("CPDFFile");
    // Members are initialised in the order of their declaration, so `file` has to stand above.
    Subscription subscription = file->Subscribe(*this);
    std::vector<std::int32_t> progress;
    bool cancels = false;
};

TEST_F(CPDFFileTest, SavesThePagesOfItsRendererTheSameEachTime) {
    usePages(4, [](std::int32_t page, IKwRenderer& target) {
        return target.CommandDrawText(std::to_string(page), 10, 10, 0, 0, 0);
    });
    ASSERT_EQ(save(), S_OK);
    // One call for each of the four pages: a quarter of 1,000,000 is 250,000.
    EXPECT_EQ(progress, std::vector({250'000, 500'000, 750'000, 1'000'000}));
    EXPECT_TRUE(pdf.isSound());
    EXPECT_EQ(pdf.text(), "0\n\n\f\n1\n\n\f\n2\n\n\f\n3\n\n\f\n");
    const std::string first = readFile(pdf.path());
    ASSERT_EQ(save(), S_OK);
    // The files are equal byte for byte. A time of saving or a random identifier in them could
    // break this.
    EXPECT_EQ(readFile(pdf.path()), first);
}

TEST_F(CPDFFileTest, NeverAnswersSuccessWithoutAFile) {
    writeFile(pdf.path(), "older");
    cancels = true;
    EXPECT_EQ(save(), E_ABORT);
    // The first call already cancels, so no second page is reported.
    EXPECT_EQ(progress.size(), 1);
    cancels = false;
    EXPECT_EQ(file->SaveToFile(pdf.folder() / "missing/a.pdf", {}, ""), errorFileAccess);

    // Index 2 is the third page, and the message counts from 1.
    usePages(4, [](std::int32_t page, IKwRenderer&) { return page == 2 ? errorFileFormat : S_OK; });
    EXPECT_EQ(save(), errorFileFormat);
    EXPECT_EQ(reason(), "page 3: the function has failed");
    usePages(0);
    EXPECT_EQ(save(), errorNothingToSave);
    file->SetCommandRenderer(nullptr);
    EXPECT_EQ(save(), errorNothingToSave);
    expectOnlyTheOlderFile();
}

TEST_F(CPDFFileTest, TellsOfAFullDisk) {
    writeFile(pdf.path(), "older");
    // 4000 by 4000 pixels of one bit are 2,000,000 bytes. Random bytes hardly compress, so the
    // picture stays large in the file.
    const auto noise = std::make_shared<Picture>(Picture{Picture::stencil, 4000, 4000});
    for (std::minstd_rand random; noise->bytes.size() < 2'000'000;) noise->bytes += static_cast<char>(random());
    const FullDisk disk(300);
    const auto expectFailure = [&] {
        EXPECT_EQ(save(), errorFileAccess);
        // This is the system's wording for EFBIG: the cause has to reach the message, not just the
        // code.
        EXPECT_NE(reason().find("File too large"), std::string::npos) << reason();
        expectOnlyTheOlderFile();
    };
    expectFailure();
    // Now the disk fills up while the third page is drawn. The source either passes over the
    // refusal or answers with a code of its own, and errorFileAccess has to come out in both
    // cases.
    for (const bool sourceNotices : {false, true}) {
        usePages(4, [&](std::int32_t page, IKwRenderer& target) {
            const bool refused = page == 2 && target.DrawPicture(noise, 0, 0, 9, 9) != S_OK;
            return refused && sourceNotices ? errorFileFormat : S_OK;
        });
        expectFailure();
    }
}

// The numbers are the P entry, in which a cleared bit denies something. With modify="0" the bits
// 8, 32, 256 and 1024 are cleared besides the lowest two: -1 - (1024 + 256 + 32 + 8 + 3) = -1324.
// An owner password alone also takes away printing (4 and 2048) and copying (16), which gives
// -3392. A print value of 10 counts as a no, and white space around a password is dropped.
TEST_F(CPDFFileTest, ProtectsTheFileAsTheOptionsSay) {
    const struct {
        std::string encryption;
        std::string password;  // that a reader needs
        std::string permissions;
    } cases[] = {
        {R"(<OwnerPassword value="a"/><UserPassword value="a"/>)", "a", "-4"},
        {R"(<UserPassword value="b"/>)", "b", "-4"},
        {"<OwnerPassword>a</OwnerPassword><UserPassword copy='0'>\n b\n</UserPassword>", "b", "-20"},
        {R"(<OwnerPassword value="a"/>)", "", "-3392"},
        {"<UserPassword print='10'>\n</UserPassword>", "", "-2056"},
        {R"(<UserPassword value="пароль" print="1" modify="0"/>)", "пароль", "-1324"},
        {R"(<UserPassword value="" copy="1"/>)", "", "null"},
        {"", "", "null"},
    };
    for (const auto& [encryption, password, permissions] : cases) {
        SCOPED_TRACE(encryption);
        ASSERT_EQ(save("<Encryption>" + encryption + "</Encryption>"), S_OK);
        pdf.usePassword("");
        // The empty password must open the file exactly when the reader needs none.
        EXPECT_EQ(pdf.qpdf("--show-npages") == "4\n", password.empty());
        pdf.usePassword(password);
        EXPECT_EQ(pdf.qpdf("--show-npages"), "4\n");
        const std::string shown = pdf.qpdf("--show-encryption");
        EXPECT_TRUE(
            shown.starts_with(permissions == "null" ? "File is not encrypted" : "R = 3\nP = " + permissions + "\n"))
            << shown;
    }
}

TEST_F(CPDFFileTest, MakesAFileOfDescribedPages) {
    const Magick magick;
    magick.make("rose:", "a.jpg");
    const auto describe = [&](const std::string& size, const std::string& picture) {
        const std::string page = "<Page " + size + "><Image path='" + (magick / picture).string() +
                                 "' x='0' y='0' width='100' height='50pt'/></Page>";
        return "<PDFEditor><Pages>" + page + page +
               "</Pages><Outline><Chapter name='Two' page='1'/></Outline></PDFEditor>";
    };
    const std::string size = "width='595' height='842'";
    // A page without a size, a picture that does not exist and a foreign root element have codes
    // of their own, and none of them may leave a file.
    EXPECT_EQ(file->PDFFromXml(pdf.path(), describe("", "a.jpg"), ""), result(0x80040654));
    EXPECT_EQ(file->PDFFromXml(pdf.path(), describe(size, "missing"), ""), result(0x80040617));
    EXPECT_EQ(file->PDFFromXml(pdf.path(), "<Other/>", ""), result(0x80040625));
    EXPECT_FALSE(exists(pdf.path()));

    // The failed calls may have left entries. Although `cancels` is set, the call below returns
    // S_OK: PDFFromXml() does not heed it here.
    progress.clear();
    cancels = true;
    ASSERT_EQ(file->PDFFromXml(pdf.path(), describe(size, "a.jpg"), ""), S_OK);
    EXPECT_EQ(progress, std::vector({0, 500'000, 1'000'000}));
    EXPECT_TRUE(pdf.isSound());
    // The description measures y from the top and PDF from the bottom: 842 - 50 = 792. The width
    // without a unit counts as points.
    EXPECT_NE(pdf.stream("pages/2/Contents").find("100 0 0 50 0 792 cm"), std::string::npos);
    // Two pages show the picture, yet the file is smaller than two pictures: the JPEG is stored
    // once.
    EXPECT_LT(file_size(pdf.path()), 2 * file_size(magick / "a.jpg"));
    EXPECT_EQ(pdf.object("Root/Outlines/First/Title"), "(Two)");
}

/// Whole conversions, by the engine.
class ToPdfTest : public testing::Test, BatchListener {
protected:
    void convert(const std::filesystem::path& source, std::string_view options = {}) {
        TaskXml task;
        task.add({1, source}, {pdf.path(), fileType::pdf, options});
        const auto engine = create<IKwOfficeUniversalConverter>("CKwOfficeUniversalConverter");
        const Subscription subscription = engine->Subscribe(*this);
        // A promise can be fulfilled once, so a conversion needs a new one, and before Start(), as
        // OnComplete() may come at once. If Start() fails, the ASSERT leaves before the wait,
        // which might never end.
        ended_ = {};
        ASSERT_EQ(engine->Start(task.take()), S_OK);
        ended_.get_future().wait();
    }

    const Magick magick;
    SavedPdf pdf;

private:
    void OnComplete() override { ended_.set_value(); }

    std::promise<void> ended_;
};

TEST_F(ToPdfTest, PicturesBecomePagesOfTheirSize) {
    for (const std::string name : {"a.png", "a.gif", "a.tga", "a.jpg"}) {
        const std::string bytes = magick.make("-size 96x48 xc:black -orient top-left", name);
        convert(magick / name);
        EXPECT_TRUE(pdf.isSound()) << name;
        // 96 pixels at 96 per inch are 72 points, and 48 pixels are 36.
        EXPECT_EQ(pdf.object("pages/1/MediaBox"), "[0 0 72 36]") << name;
        EXPECT_EQ(pdf.colorAt(71, 35), SavedPdf::Rgb({0, 0, 0})) << name;
        // The JPEG stands in the PDF unchanged, while the bytes of the other formats are not found
        // there.
        EXPECT_EQ(readFile(pdf.path()).find(bytes) != std::string::npos, name == "a.jpg");
        EXPECT_LT(file_size(pdf.path()), bytes.size() + 2000);
        // Otherwise the file of one format could pass for that of the next.
        remove(pdf.path());
    }
    writeFile(magick / "cut.png", magick.make("rose:", "a.png").substr(0, 2000));
    convert(magick / "cut.png");
    EXPECT_FALSE(exists(pdf.path()));
}

TEST_F(ToPdfTest, OptionsGiveOutlinePasswordAndWatermarks) {
    magick.make("-size 600x300 xc:white xc:yellow -units PixelsPerInch -density 150", "scan.tif");
    convert(magick / "scan.tif", R"(<WaterMarks>Draft</WaterMarks><PDFOptions>
        <Outline><Chapter name="Глава" page="1"/></Outline>
        <Encryption><UserPassword value="secret"/></Encryption></PDFOptions>)");
    EXPECT_FALSE(pdf.isSound());
    pdf.usePassword("secret");
    EXPECT_TRUE(pdf.isSound());
    // 600 pixels at 150 per inch are 4 inches, or 288 points.
    EXPECT_EQ(pdf.object("pages/2/MediaBox"), "[0 0 288 144]");
    EXPECT_EQ(pdf.text(), "Draft\n\n\f\nDraft\n\n\f\n");
    // Chapters count pages from 0, so page="1" is the second page.
    EXPECT_NE(pdf.mutool("show", "outline").find("\"Глава\"\t#page=2"), std::string::npos);
}

TEST_F(ToPdfTest, APdfIsCopied) {
    // This is no readable PDF, so the bytes must get through without being parsed.
    writeFile(magick / "a.pdf", "%PDF-1.4 and more");
    convert(magick / "a.pdf");
    EXPECT_EQ(readFile(pdf.path()), "%PDF-1.4 and more");
}

}  // namespace
}  // namespace folioport
