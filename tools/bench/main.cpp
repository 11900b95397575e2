/*
 * Reads the command line, runs either one topic or all measurements, and turns the outcome into
 * the exit status: 0 when everything was measured, 1 when something failed, 2 for wrong usage. The
 * table of topics drives the usage text, the search for an option and the full run alike. Batches
 * and components have no option and run only in the full run.
 */
#include <algorithm>
#include <cstdio>
#include <filesystem>
#include <string_view>

#include <signal.h>

#include "tools/bench/batches.h"
#include "tools/bench/components.h"
#include "tools/bench/longDocuments.h"
#include "tools/bench/pagesToText.h"
#include "tools/bench/painting.h"
#include "tools/bench/pdfWriting.h"
#include "tools/bench/reader/bilevelPages.h"
#include "tools/bench/reader/pdfConversions.h"
#include "tools/bench/reader/pdfOpening.h"
#include "tools/bench/reader/pdfText.h"
#include "tools/bench/reader/streamFilters.h"
#include "tools/bench/reader/xpsConversions.h"
#include "tools/bench/stops.h"
#include "tools/tuneAllocator.h"

namespace folioport::tools {
namespace {

/// Measurements that can be asked for alone.
struct Topic {
    const char* option;
    const char* help;
    bool (*measure)(const std::filesystem::path& folder);
    bool readsDocuments = false;  // else it leaves files in the folder, if there is one
};

// A row is all that a new topic needs here. Its `readsDocuments` must be right, as it decides
// which folder the topic gets in a full run.
constexpr Topic topics[] = {
    {"--painting", "the painter, and leaves its pages and those of mutool in DIR", measurePainting},
    {"--pdf", "the PDF writer, and leaves its files in DIR", measurePdfWriting},
    {"--from-pdf", "PDF to PNG and to PDF, with the documents in DIR", measurePdfConversions, true},
    {"--pdf-text", "the text of PDF pages, with the documents in DIR", measurePdfText, true},
    {"--to-text", "the DOCX renderer, and leaves its folders in DIR", measurePagesToText},
    {"--from-xps", "XPS to PNG and to PDF, with 200 pages of a PDF in DIR", measureXpsConversions, true},
    {"--long", "long books, and leaves their files in DIR", measureLongDocuments},
    {"--opening", "the opening of PDF files, made ones and those in DIR", measurePdfOpening, true},
    {"--stops", "how soon a conversion ends after its stop, with the documents in DIR", measureStops, true},
    {"--scans", "the PDF reader's fax and JBIG2 decoders", [](const auto&) { return measureBilevelPages(); }},
    {"--filters", "the PDF reader's Flate and JPEG decoders", [](const auto&) { return measureStreamFilters(); }},
};

void printBenchUsage() {
    std::fputs("bench DIR               measures speed and memory with the documents in DIR\n", stderr);
    for (const Topic& topic : topics)
        std::fprintf(stderr, "bench %-10s DIR    measures only %s\n", topic.option, topic.help);
}

bool measureEverything(const std::filesystem::path& documents) {
    bool isComplete = measureBatches(documents);
    // `&=` calls the right side even after a failure, where `&&` would skip the remaining
    // measurements.
    isComplete &= measureComponents(documents);
    // Topics that would leave files get an empty path in a full run, so they don't write among the
    // documents.
    for (const Topic& topic : topics) isComplete &= topic.measure(topic.readsDocuments ? documents : "");
    return isComplete;
}

}  // namespace
}  // namespace folioport::tools

int main(int count, char** arguments) {
    using namespace folioport::tools;
    // `bench --pdf DIR` has a count of 3 and finds its row. With another count no row matches, and
    // `topic` is the end of the table.
    const Topic* topic = std::ranges::find(topics, std::string_view(count == 3 ? arguments[1] : ""), &Topic::option);
    const bool hasTopic = topic != std::end(topics);
    // The folder comes last in both forms. Without arguments the first half is already true, so
    // the program's own name isn't tested as a folder.
    if ((count != 2 && !hasTopic) || !std::filesystem::is_directory(arguments[count - 1])) {
        printBenchUsage();
        return 2;
    }
    tuneAllocator();
    // By default, writing to a pipe whose reader has gone kills the process before any destructor
    // runs. Children made by fork inherit the setting.
    signal(SIGPIPE, SIG_IGN);  // the folder with the targets is to be removed in any case
    return (hasTopic ? topic->measure(arguments[2]) : measureEverything(arguments[1])) ? 0 : 1;
}
