/*
 * Times single format components in both directions: large sources into a pivot folder, then pivot
 * folders out to RTF. For each row one child process puts the input on disk and a second one
 * measures it, so the printed peak leaves out the memory that making the input took. The two hand
 * over nothing but files in one temporary folder, and the second is skipped when the first fails.
 * A failed row makes the result false, but the rows after it are still measured.
 */
#include "tools/bench/components.h"

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <functional>
#include <limits>
#include <stdexcept>
#include <string>

#include "interfaces/IKwLastError.h"
#include "interfaces/IKwOfficeFileTemplate.h"
#include "platform/files/BufferedFileWriter.h"
#include "platform/files/TemporaryFolder.h"
#include "platform/files/files.h"
#include "platform/object/create.h"
#include "tools/bench/measuring/inOwnProcess.h"
#include "tools/bench/samples/sampleBooks.h"
#include "tools/bench/samples/sampleRtf.h"

namespace folioport::tools {
namespace {

/// A document that is loaded into the pivot folder.
struct Source {
    const char* name;
    const char* component;
    std::string (*make)(const std::filesystem::path& corpus);
};

std::string linesOfText(std::string_view lineEnd) {
    constexpr std::size_t size = 100'000'000;
    std::string text;
    // Stops at the first length that reaches the size, so the text ends with a whole line: 68
    // bytes a line with "\r\n" make 1,470,589 lines, or 100,000,052 bytes.
    while (text.size() < size)
        text.append("A line of plain text, about as long as a typewriter would make it.") += lineEnd;
    return text;
}

constexpr std::size_t rtfSize = 100'000'000;
// A sample is made only when its `make` is called, which happens in a child process, so none of
// these texts stays in the parent.
const Source sources[] = {
    {"FB2, 100 pictures", "CFB2File", [](auto&) { return bookOfPictures(); }},
    {"FB2, Russian text", "CFB2File", [](auto&) { return bookOfText(); }},
    {"RTF of a word processor", "CRtfFile",
     [](auto& corpus) { return repeatedBody(readFile(corpus / "rtf/testRTFVarious.rtf"), rtfSize); }},
    {"RTF, plain paragraphs", "CRtfFile", [](auto&) { return plainParagraphs(rtfSize); }},
    {"RTF, one picture", "CRtfFile", [](auto&) { return largePicture(rtfSize); }},
    {"TXT", "COfficeTxtFile", [](auto&) { return linesOfText("\r\n"); }},
    {"TXT without line ends", "COfficeTxtFile", [](auto&) { return linesOfText(" "); }},
};

/// Documents that are saved from the pivot folder as RTF: a large one, and one of 100 KB without pictures.
constexpr const char* targets[] = {"bug65649.docx", "testWORD_endnote_table.docx"};

using Component = Ref<IKwOfficeFileTemplate>;

// Any result but S_OK counts as a failure, other success codes too. The message is read from
// `component`, so it must be the one that gave the result.
void require(HRESULT result, const Component& component) {
    if (result != S_OK) throw std::runtime_error(component.as<IKwLastError>()->LastError());
}

/// Calls the component for about a second and prints the fastest call.
void measure(const char* name, const char* className, std::uintmax_t size,
             const std::function<HRESULT(IKwOfficeFileTemplate&, const std::filesystem::path& result)>& call) {
    using Clock = std::chrono::steady_clock;
    const auto component = create<IKwOfficeFileTemplate>(className);
    if (!component) throw std::runtime_error(std::string(className) + " is missing");
    double seconds = std::numeric_limits<double>::max();
    // The time is checked only before a call, so one that takes three seconds runs once and in
    // full, while one of 100 ms runs about ten times.
    for (const auto end = Clock::now() + std::chrono::seconds(1); Clock::now() < end;) {
        // Each call gets a folder of its own and finds no files of the call before. It is made
        // before the clock starts.
        const TemporaryFolder folder{std::filesystem::path()};
        const auto start = Clock::now();
        require(call(*component, folder.path()), component);
        seconds = std::min(seconds, std::chrono::duration<double>(Clock::now() - start).count());
    }
    // 100,000,000 bytes in 0.5 s print as 100.0 MB, 500.0 ms and 200 MB/s. The peak covers all the
    // calls, not just the fastest.
    std::printf("%-30s %7.1f %8.1f %7.0f %7.0f\n", name, size / 1e6, seconds * 1e3, size / seconds / 1e6, peakMemory());
}

}  // namespace

bool measureComponents(const std::filesystem::path& corpus) {
    const TemporaryFolder folder{std::filesystem::path()};
    bool isComplete = true;

    std::printf("\n%-30s %7s %8s %7s %7s\n", "file to pivot folder", "MB", "ms", "MB/s", "peak MB");
    for (const Source& source : sources) {
        const std::filesystem::path file = folder.path() / "source";
        isComplete &= inOwnProcess([&] { writeFile(file, source.make(corpus)); }) && inOwnProcess([&] {
                          measure(source.name, source.component, file_size(file), [&](auto& component, auto& pivot) {
                              return component.LoadFromFile(file, pivot, "");
                          });
                      });
    }

    std::printf("\n%-30s %7s %8s %7s %7s\n", "pivot folder to RTF", "MB", "ms", "MB/s", "peak MB");
    for (const char* name : targets) {
        const std::filesystem::path pivot = folder.path() / name;
        isComplete &=
            inOwnProcess([&] {
                create_directory(pivot);
                const auto docx = create<IKwOfficeFileTemplate>("COfficeDocxFile");
                // Loading the DOCX stays in this first process, so the row below shows the memory
                // of writing RTF alone.
                require(docx->LoadFromFile(corpus / "docx" / name, pivot, ""), docx);
            }) &&
            inOwnProcess([&] {
                // The size is that of the main part in the pivot folder, not of the DOCX, so MB/s
                // counts unpacked markup.
                measure(name, "CRtfFile", file_size(pivot / "word/document.xml"), [&](auto& component, auto& result) {
                    return component.SaveToFile(result / "a.rtf", pivot, "");
                });
            });
    }
    return isComplete;
}

}  // namespace folioport::tools
