/*
 * Converts folders of the corpus in batches and passes sources and results to a script, which
 * prints what it finds wrong; a test passes if it prints nothing. A test says through an AddTask
 * which results it wants of a file, and convert() numbers the files, runs the engine and follows
 * its events as a listener. The folder it returns can be the source of another batch, which is how
 * the round trips are made. Tests that call show() also have the documents parsed from a cache
 * shared with the engine.
 */
#include <functional>
#include <future>
#include <optional>
#include <vector>

#include <gtest/gtest.h>

#include "interfaces/IKwOfficeUniversalConverter.h"
#include "interfaces/TaskXml.h"
#include "platform/files/TemporaryFolder.h"
#include "platform/object/create.h"
#include "tests/corpus/Previews.h"
#include "tests/corpus/corpusFolder.h"
#include "tests/outputOf.h"

namespace folioport {
namespace {

/// Converts whole folders; judge.py then compares the results with their sources.
class Corpus : public testing::Test, BatchListener {
protected:
    // Skipping here keeps the body of the test from running as well.
    void SetUp() override {
        if (!exists(corpus)) GTEST_SKIP() << "there is no folder " << corpus;
    }

    using AddTask = std::function<void(TaskXml&, std::int32_t id, const std::filesystem::path& source,
                                       const std::filesystem::path& result)>;

    // For the plain case of one result for each source, all of the same type and with the same
    // options.
    std::filesystem::path convert(const std::filesystem::path& sources, OfficeFileType type,
                                  std::string_view options = {}) {
        return convert(sources, [&](TaskXml& tasks, std::int32_t id, const auto& source, const auto& result) {
            tasks.add({id, source}, {result, type, options});
        });
    }

    /// All files of the corpus but its PDFs: they are many and long, and have tests of their own.
    std::filesystem::path convertAllButPdf(OfficeFileType type, std::string_view options = {}) {
        return convert(corpus, [&](TaskXml& tasks, std::int32_t id, const auto& source, const auto& result) {
            if (source.extension() != ".pdf") tasks.add({id, source}, {result, type, options});
        });
    }

    /// Converts all files below `sources` in one batch, into a folder whose files keep the sources' names, whatever
    /// their format is. A file that fails has to say why, and leaves nothing.
    std::filesystem::path convert(const std::filesystem::path& sources, const AddTask& addTask) {
        // Each batch gets a numbered folder of its own, so that a test can compare the results of
        // two.
        const std::filesystem::path results = folder_.path() / std::to_string(++batches_);
        create_directory(results);
        create_directory(temporary_);
        TaskXml tasks;
        // The ids of a batch start at 0 again and are indices into this list.
        files_.clear();
        for (const auto& entry : std::filesystem::recursive_directory_iterator(sources)) {
            if (!entry.is_regular_file()) continue;
            // Subfolders are flattened, so file names have to differ across all of `sources`, or
            // results would overwrite each other.
            const std::filesystem::path name = entry.path().filename();
            addTask(tasks, static_cast<std::int32_t>(files_.size()), entry.path(), results / name);
            // Added even if addTask passed the file over; otherwise the later ids would no longer
            // match their places in the list.
            files_.push_back(results / name);
        }

        const auto engine = create<IKwOfficeUniversalConverter>("CKwOfficeUniversalConverter");
        const Subscription subscription = engine->Subscribe(*this);
        engine->SetTempDirectory(temporary_);
        if (previews_) {
            // Has to come before the start, so that the engine finds the documents in the cache.
            previews_->openAll();
            engine->SetOfficeFilesCache(previews_->cache());
        }
        // A promise can be fulfilled only once, so each batch needs a new one, and needs it before
        // the engine can report its end.
        ended_ = {};
        EXPECT_EQ(engine->Start(tasks.take()), S_OK);
        // Closes the documents while the batch goes on. It depends on the events below, which call
        // show() for each file that ends, well or not.
        if (previews_) previews_->closeAll();
        ended_.get_future().wait();
        previews_.reset();
        // Checked only after the previews are gone, because they use the same temporary folder.
        EXPECT_TRUE(is_empty(temporary_));
        return results;
    }

    /// For AddTask: the document is parsed and shown as well, from the same load.
    void show(std::int32_t id, const std::filesystem::path& source) {
        // Made on first use, so a batch that shows nothing runs without a cache.
        if (!previews_) previews_.emplace(temporary_);
        previews_->add(id, source);
    }

    static void judge(const std::string& question, const std::filesystem::path& before,
                      const std::filesystem::path& after) {
        // Whatever the script prints becomes the message of the failure.
        EXPECT_EQ(outputOf("python3 " SOURCE_DIRECTORY "/tests/corpus/judge.py " + question + " '" + before.string() +
                           "' '" + after.string() + "'"),
                  "");
    }

private:
    void OnError(std::int32_t, std::int32_t id) override {
        // Kept for OnErrorWide(), which gets no id; this relies on the reason arriving after its
        // error and before the next one.
        failed_ = files_.at(id);
        // A file that fails is shown too, as closeAll() waits for it like for the others.
        if (previews_) previews_->show(id);
    }
    void OnErrorWide(const std::string& reason, std::int16_t&) override {
        EXPECT_NE(reason, "") << failed_;
        EXPECT_FALSE(exists(failed_)) << reason;
    }
    void OnDestinationFileComplete(std::int32_t id) override {
        // The list has one path for each source, so further results with a suffix aren't looked
        // for here.
        EXPECT_TRUE(exists(files_.at(id))) << files_.at(id);
        if (previews_) previews_->show(id);
    }
    void OnComplete() override { ended_.set_value(); }

    TemporaryFolder folder_{{}};
    // Made from folder_, which therefore has to be declared first.
    const std::filesystem::path temporary_ = folder_.path() / "temporary";
    int batches_ = 0;
    std::vector<std::filesystem::path> files_;
    std::filesystem::path failed_;
    std::promise<void> ended_;
    // Declared last and so destroyed first, while the temporary folder still exists.
    std::optional<Previews> previews_;
};

constexpr std::string_view throughThePivot = "<AddObjects/>";  // instead of a copy
constexpr std::string_view firstPage = "<DocumentPages><Page>0</Page></DocumentPages>";
constexpr std::string_view firstPages = "<DocumentPages><Page>0</Page><Page>1</Page><Page>2</Page></DocumentPages>";

TEST_F(Corpus, CopiesEqualTheirSources) {
    for (const auto& folder : std::filesystem::directory_iterator(corpus)) {
        // A folder is named after the extension of its files, so its name gives the type of the
        // results. Source and result then have the same format.
        judge("copies", folder, convert(folder, fileType::ofExtension(folder.path().filename().string())));
    }
}

TEST_F(Corpus, PackagesComeBackFromThePivot) {
    judge("packages", corpus / "docx", convert(corpus / "docx", fileType::docx, throughThePivot));
}

TEST_F(Corpus, AddedObjectsChangeNothingElse) {
    judge("additions", corpus / "docx",
          convert(corpus / "docx", fileType::docx,
                  "<AddObjects><Paragraph><Text value='An added text'/></Paragraph>"
                  "<Paragraph><Link value='An added link' href='http://localhost/'/></Paragraph></AddObjects>"));
}

TEST_F(Corpus, DocumentsBecomeSoundPackages) {
    judge("documents", corpus, convertAllButPdf(fileType::docx, throughThePivot));
}

TEST_F(Corpus, PicturesAreThoseThatTheDocumentNames) {
    // The two batches are arguments of one call and may run in either order; each still finishes
    // before the other starts and fills its own folder.
    judge("pictures", convertAllButPdf(fileType::docx, throughThePivot), convertAllButPdf(fileType::picturesFolder));
}

// Compares the documents made directly with those made by way of RTF. The intermediate files keep
// their sources' names, so one called .docx holds RTF here, and the second batch can't go by the
// extension.
TEST_F(Corpus, NoWordIsLostOnTheWayThroughRtf) {
    const std::filesystem::path rtf = convertAllButPdf(fileType::rtf, throughThePivot);
    judge("words", convertAllButPdf(fileType::docx, throughThePivot), convert(rtf, fileType::docx));
}

TEST_F(Corpus, PlainTextComesBackFromThePivot) {
    const auto addTask = [](TaskXml& tasks, std::int32_t id, const auto& source, const auto& result) {
        // Other files get no task and leave no result, so they are absent from the second batch.
        if (fileType::isText(fileType::ofExtension(source.extension().string())))
            tasks.add({id, source}, {result, fileType::txt});
    };
    const std::filesystem::path texts = convert(corpus, addTask);
    // Only its name tells that a file is plain text.
    const std::vector<std::filesystem::path> files(std::filesystem::directory_iterator(texts), {});
    for (const std::filesystem::path& file : files) std::filesystem::rename(file, file.string() + ".txt");
    // Without any texts the comparison below would have nothing to compare.
    EXPECT_FALSE(files.empty());
    // 65001 is the code page number of UTF-8.
    judge("copies", texts, convert(texts, fileType::txt, "<TXTOptions><Encoding>65001</Encoding></TXTOptions>"));
}

TEST_F(Corpus, DocumentsBecomeWebPagesAndBooks) {
    // Three results of one source: the first keeps its name, the others add a suffix so as not to
    // collide with it.
    const auto addTask = [](TaskXml& tasks, std::int32_t id, const auto& source, const auto& result) {
        tasks.add({id, source}, {{result, fileType::epub},
                                 {result.string() + ".html", fileType::html},
                                 {result.string() + ".mht", fileType::mht}});
    };
    for (const char* kind : {"docx", "rtf", "fb2"}) judge("markup", corpus / kind, convert(corpus / kind, addTask));
}

// All pages are set and written to the PDF; only the first three are painted, to keep the test short.
TEST_F(Corpus, DocumentsBecomePdfAndPictures) {
    const auto addTask = [&](TaskXml& tasks, std::int32_t id, const auto& source, const auto& result) {
        const OfficeFileType type = fileType::ofExtension(source.extension().string());
        // Returns before show(): a file without a task causes no event, so its preview would never
        // be shown and closeAll() would never return.
        if (!fileType::isText(type) && type != fileType::xps) return;
        tasks.add({id, source}, {{result, fileType::pdf}, {result.string() + ".png", fileType::png, firstPages}});
        show(id, source);
    };
    judge("pages", corpus, convert(corpus, addTask));
}

// The page images and the new PDF are limited to the first three pages, while the pictures are
// asked for without a limit.
TEST_F(Corpus, PdfsBecomePdfAndPicturesAndGiveTheirOwn) {
    const auto addTask = [&](TaskXml& tasks, std::int32_t id, const auto& source, const auto& result) {
        tasks.add({id, source}, {{result.string() + ".png", fileType::png, firstPages},
                                 {result, fileType::pdf, firstPages},
                                 {result.string() + ".pictures", fileType::picturesFolder}});
        show(id, source);
    };
    judge("pdfs", corpus / "pdf", convert(corpus / "pdf", addTask));
}

// The text formats get the first three pages, the web page only the first.
TEST_F(Corpus, PdfsBecomeDocumentsAndText) {
    const auto addTask = [](TaskXml& tasks, std::int32_t id, const auto& source, const auto& result) {
        tasks.add({id, source}, {{result, fileType::docx, firstPages},
                                 {result.string() + ".txt", fileType::txt, firstPages},
                                 {result.string() + ".html", fileType::html, firstPage}});
    };
    judge("rebuilt", corpus / "pdf", convert(corpus / "pdf", addTask));
}

TEST_F(Corpus, PagesKeepTheirWordsInEveryTextFormat) {
    const auto addTask = [](TaskXml& tasks, std::int32_t id, const auto& source, const auto& result) {
        // Word documents in these folders are passed over; the other files are written in five
        // formats from the same three pages.
        if (source.extension() == ".docx") return;
        tasks.add({id, source}, {{result, fileType::docx, firstPages},
                                 {result.string() + ".txt", fileType::txt, firstPages},
                                 {result.string() + ".rtf", fileType::rtf, firstPages},
                                 {result.string() + ".html", fileType::html, firstPages},
                                 {result.string() + ".epub", fileType::epub, firstPages}});
    };
    for (const char* folder : {"pages", "xps"}) judge("texts", corpus / folder, convert(corpus / folder, addTask));
}

}  // namespace
}  // namespace folioport
