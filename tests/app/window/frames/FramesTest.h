/*
 * Takes documents along the whole path from a written source file to a converted one. A test
 * writes files with text, hands them to open, and calls convert, which collects the choices of the
 * frames into a request, builds the task from it and passes that to start. Opening and converting
 * go on while the Qt event loop runs, so open and start wait in it with a time limit.
 */
#pragma once

#include <QTest>
#include <optional>

#include "app/conversion/ConversionRun.h"
#include "app/documents/DocumentDesk.h"
#include "app/frames/options/TFrameAdditional.h"
#include "app/frames/options/TFrameExtract.h"
#include "app/frames/options/TFrameRename.h"
#include "platform/files/BufferedFileWriter.h"
#include "platform/files/files.h"
#include "platform/object/create.h"
#include "tests/Magick.h"
#include "tests/app/window/Answer.h"

namespace folioport::window {

/// The option frames with real documents and a real engine.
struct FramesTest : testing::Test {
    Magick magick;
    // The order of members matters from here on: the folder comes from magick, the desk needs the
    // cache and the folder, and the run needs the engine.
    const std::filesystem::path folder = magick.folder();
    Notices notices;
    Ref<IKwOfficeFilesCache> cache = create<IKwOfficeFilesCache>("CKwOfficeFilesCache");
    Ref<IKwOfficeUniversalConverter> engine = create<IKwOfficeUniversalConverter>("CKwOfficeUniversalConverter");
    DocumentDesk desk{notices, create<IKwOfficeFormatChecker>("CKwOfficeFormatChecker"), cache, folder};
    ConversionRun run{notices, engine};
    TFrameAdditional settings;
    TFrameRename names;
    TFrameExtract extraction;

    FramesTest() {
        // The engine gets the same cache the desk was built with, so it has to be set before the
        // first conversion.
        engine->SetOfficeFilesCache(cache);
        for (QWidget* frame : std::initializer_list<QWidget*>{&settings, &names, &extraction}) frame->show();
    }

    std::filesystem::path text(const std::string& name, std::string_view content = "One line") {
        // The name may contain subfolders, such as "a/b.txt".
        std::filesystem::create_directories((folder / name).parent_path());
        writeFile(folder / name, content);
        return folder / name;
    }

    /// Opens documents and waits until they are prepared.
    void open(const std::vector<std::filesystem::path>& paths) {
        // Documents that are already open are counted in: with two open and three paths, five are
        // awaited. A path that adds no document makes the wait time out.
        const auto wanted = desk.documents().count() + static_cast<int>(paths.size());
        desk.open(paths);
        ASSERT_TRUE(QTest::qWaitFor(
            [&] {
                return desk.documents().count() == wanted &&
                       std::ranges::all_of(desk.documents(), [](const auto& each) { return each->has(dsParsed); });
            },
            30000));
    }

    ConversionRun::Report start(ConversionRun::Kind kind, const std::string& task,
                                const std::vector<ConversionRun::Item>& items) {
        std::optional<ConversionRun::Report> report;
        // Set before the start, so that the report can't be missed.
        run.OnFinish = [&](const ConversionRun::Report& told) { report = told; };
        EXPECT_EQ(run.start(kind, task, items), "");
        // The report alone isn't enough: the run must also be idle again, so that another one can
        // follow.
        EXPECT_TRUE(QTest::qWaitFor([&] { return report && run.state() == ConversionRun::idle; }, 30000));
        // After a timeout the failure is already recorded, and an empty report lets the caller go
        // on.
        return report.value_or(ConversionRun::Report{});
    }

    /// Converts all documents as the frames say, with `options` besides. Answers the first target.
    std::filesystem::path convert(OfficeFileType target, const std::string& options = {}) {
        settings.SetTargetFormat(target);
        tagConversionParams request{.folder = folder / "out", .target = target};
        std::filesystem::create_directories(request.folder);
        // Has to come before the items are built, because their targets use the output names it
        // sets.
        EXPECT_TRUE(names.MakeOutputNames(desk.documents(), request));
        request.options = settings.GetOptionsXml() + options;
        std::vector<ConversionRun::Item> items;
        for (const Document& document : desk.documents().takingPart(request))
            items.push_back({document, request.folder / document->outputName});
        const auto report = start(ConversionRun::conversion, desk.documents().BuildTaskXml(request), items);
        EXPECT_EQ(report.failures(), 0) << (report.items.empty() ? "" : report.items[0].reason.toStdString());
        // The path is empty when no document takes part.
        return items.empty() ? std::filesystem::path() : items[0].target;
    }
};

}  // namespace folioport::window
