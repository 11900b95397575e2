/*
 * Opens and converts documents with the real components but without a window. The desk prepares
 * files in the background and reports those it refuses; the run then converts the accepted ones
 * and reports each result. Both answer through callbacks, so the test has to keep the event loop
 * going with waitUntil between its steps.
 */
#include <QCoreApplication>
#include <QElapsedTimer>
#include <QEventLoop>
#include <functional>

#include <gtest/gtest.h>

#include "app/conversion/ConversionRun.h"
#include "app/documents/DocumentDesk.h"
#include "platform/files/BufferedFileWriter.h"
#include "platform/files/TemporaryFolder.h"
#include "platform/files/files.h"
#include "platform/object/create.h"

namespace folioport::window {
namespace {

/// Lets the window's thread work until `holds`; false after half a minute.
bool waitUntil(const std::function<bool()>& holds) {
    QElapsedTimer timer;
    for (timer.start(); !holds() && timer.elapsed() < 30000;)
        QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents | QEventLoop::AllEvents, 50);
    // Asked once more, because the last round of events may have made it true just as the time ran
    // out.
    return holds();
}

/// The rooms behind the window, with real components and no widgets.
struct WorkspaceTest : testing::Test {
    // Declared first and so destroyed last, after the desk that works in it.
    TemporaryFolder folder{std::filesystem::temp_directory_path()};
    Notices notices;
    Ref<IKwOfficeFilesCache> cache = create<IKwOfficeFilesCache>("CKwOfficeFilesCache");
    Ref<IKwOfficeUniversalConverter> engine = create<IKwOfficeUniversalConverter>("CKwOfficeUniversalConverter");
    DocumentDesk desk{notices, create<IKwOfficeFormatChecker>("CKwOfficeFormatChecker"), cache, folder.path()};
    ConversionRun run{notices, engine};

    // Desk and engine share one cache, so the engine can find what the desk has prepared.
    WorkspaceTest() { engine->SetOfficeFilesCache(cache); }

    std::filesystem::path text(const char* name) {
        const auto path = folder.path() / name;
        writeFile(path, "One line\nand another");
        return path;
    }
};

TEST_F(WorkspaceTest, PreparesDocumentsAndConvertsThem) {
    std::vector<DocumentDesk::Refusal> refused;
    desk.OnRefused = [&](const auto& refusals) { refused = refusals; };
    // The length is given because the content starts with a zero byte, at which a plain C string
    // would end.
    writeFile(folder.path() / "strange", std::string_view("\0\1\2", 3));
    desk.open({text("a.txt"), folder.path() / "strange", text("b.txt"), folder.path() / "missing.txt"});

    // OnRefused replaces the list each time, so both refusals have to come in one report, in the
    // order in which the files were given.
    ASSERT_TRUE(waitUntil([&] { return refused.size() == 2; }));
    EXPECT_EQ(refused[0].path.filename(), "strange");
    EXPECT_FALSE(refused[1].reason.isEmpty());
    ASSERT_EQ(desk.documents().count(), 2);
    const Document first = desk.documents().at(0);
    // A document is on the list before it is parsed, and the page count is asked only after that.
    ASSERT_TRUE(waitUntil([&] { return first->has(dsParsed); }));
    EXPECT_EQ(first->file->GetPageCount(), 1);

    tagConversionParams request{.folder = folder.path(), .target = fileType::pdf};
    std::vector<ConversionRun::Item> items;
    for (const Document& document : desk.documents().takingPart(request)) {
        // The names are set before BuildTaskXml is called for the same documents; "a.txt" becomes
        // "a.pdf".
        document->outputName = document->path.stem().string() + ".pdf";
        items.push_back({document, folder.path() / document->outputName});
    }
    std::optional<ConversionRun::Report> report;
    run.OnFinish = [&](const ConversionRun::Report& told) { report = told; };
    // An empty answer means that the run has started.
    EXPECT_EQ(run.start(ConversionRun::conversion, desk.documents().BuildTaskXml(request), items), "");
    // The report alone is not enough: the run may still be on its way back to idle when it comes.
    ASSERT_TRUE(waitUntil([&] { return report.has_value() && run.state() == ConversionRun::idle; }));
    EXPECT_EQ(report->failures(), 0);
    for (const auto& item : report->items) {
        EXPECT_EQ(item.outcome, ConversionRun::Item::converted);
        EXPECT_TRUE(readFile(item.target).starts_with("%PDF"));
    }
}

}  // namespace
}  // namespace folioport::window
