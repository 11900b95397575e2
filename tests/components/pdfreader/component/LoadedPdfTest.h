/*
 * Builds small PDF files as strings and gives tests a folder in which to convert them. fileOfPages
 * and pageSaying produce the bytes, the fixture writes them to `files`, and convert turns a source
 * there into a target through a batch of the engine. Failures come back as text, so an empty
 * string means success. When a test ends, the destructor checks that nothing is left in the
 * temporary folder that the engine was told to use.
 */
#pragma once

#include <future>

#include <gtest/gtest.h>

#include "interfaces/IKwLastError.h"
#include "interfaces/IKwOfficeUniversalConverter.h"
#include "interfaces/TaskXml.h"
#include "platform/files/BufferedFileWriter.h"
#include "platform/object/create.h"
#include "tests/Magick.h"
#include "tests/components/pdfreader/PdfText.h"

namespace folioport::pdfreader {

struct PageText {
    std::string content;
    std::string entries = "/MediaBox [0 0 100 100]";
};

/// All pages have these resources, and /F is Helvetica unless they have fonts. `objects` have the numbers from 2 on.
inline std::string fileOfPages(const std::vector<PageText>& pages, std::string_view resources = "",
                               std::vector<std::string> objects = {}) {
    // The added entry contains /Font, so the second call gets past this check.
    if (resources.find("/Font") == resources.npos) {
        return fileOfPages(pages, format("{0:s} /Font << /F << /Subtype /Type1 /BaseFont /Helvetica >> >>", resources),
                           std::move(objects));
    }
    objects.insert(objects.begin(), "");
    // Object 1 is the catalog; after it come `objects`, two for each page (content, then page) and
    // last the tree. The pages name the tree as their parent before it is added, so its number is
    // worked out beforehand: three pages without other objects give 1 + 6 + 1 = 8.
    const std::size_t tree = objects.size() + 2 * pages.size() + 1;
    std::string kids;
    for (const auto& [content, entries] : pages) {
        objects.push_back(streamText("", content));
        // The size is still the number of the content stream added above; after this push it is
        // the number of the page, which goes into /Kids.
        objects.push_back(
            format("<< /Type /Page /Parent {0:d} 0 R /Contents {1:d} 0 R {2:s} >>", tree, objects.size(), entries));
        appendFormat(kids, "{0:d} 0 R ", objects.size());
    }
    objects.push_back(
        format("<< /Type /Pages /Count {0:d} /Kids [{1:s}] /Resources << {2:s} >> >>", pages.size(), kids, resources));
    objects.front() = format("<< /Type /Catalog /Pages {0:d} 0 R >>", tree);
    return pdfFile(objects);
}

// The text goes in unescaped, so an unbalanced parenthesis or a backslash would change the string.
inline PageText pageSaying(const std::string& text) { return {"BT /F 20 Tf 10 50 Td (" + text + ") Tj ET"}; }

/// A folder for sources and targets, and one for temporary files, which must be empty in the end.
class LoadedPdfTest : public testing::Test {
protected:
    // The members of a derived fixture are destroyed before this body runs, so components held
    // there have already been released when the folder is checked.
    ~LoadedPdfTest() override { EXPECT_TRUE(is_empty(temporary.path())); }

    std::filesystem::path write(const std::string& name, std::string_view bytes) const {
        writeFile(files / name, bytes);
        return files / name;
    }
    std::string run(const std::string& command) const {
        return outputOf("cd '" + files.folder().string() + "' && " + command);
    }
    /// With the passwords "user" and "owner".
    std::filesystem::path encrypted(const std::string& keyAndRights) const {
        write("plain.pdf", fileOfPages({pageSaying("Secret")}));
        EXPECT_EQ(run("qpdf --allow-weak-crypto --encrypt user owner " + keyAndRights + " -- plain.pdf locked.pdf"),
                  "");
        return files / "locked.pdf";
    }

    /// Runs a batch; answers a line for each failure.
    std::string convert(TaskXml tasks, std::int32_t threads = 8) const {
        struct : BatchListener {
            void OnErrorWide(const std::string& reason, std::int16_t&) override { failures += reason + "\n"; }
            void OnComplete() override { ended.set_value(); }

            std::string failures;
            std::promise<void> ended;
        } listener;
        const auto engine = create<IKwOfficeUniversalConverter>("CKwOfficeUniversalConverter");
        // Declared after the listener and the engine, so the subscription ends before either of
        // them is destroyed.
        const Subscription subscription = engine->Subscribe(listener);
        engine->SetTempDirectory(temporary.path());
        engine->SetAddParam("ThreadCount", threads);
        // A batch that doesn't start is not waited for; the engine's own reason is the answer.
        if (engine->Start(tasks.take()) != S_OK) return reasonOf(engine);
        listener.ended.get_future().wait();
        return listener.failures;
    }
    /// A target without an extension is a folder for the pictures.
    std::string convert(const std::string& source, const std::filesystem::path& target, std::string_view options = {},
                        std::string_view sourceOptions = {}) const {
        const OfficeFileType type =
            target.has_extension() ? fileType::ofExtension(target.extension().string()) : fileType::picturesFolder;
        TaskXml tasks;
        tasks.add({0, files / source, fileType::unknown, sourceOptions}, {files / target, type, options});
        return convert(std::move(tasks));
    }

    template <class Interface>
    static std::string reasonOf(const Ref<Interface>& component) {
        return component.template as<IKwLastError>()->LastError();
    }

    const Magick files;
    const TemporaryFolder temporary{{}};
};

}  // namespace folioport::pdfreader
