#include <cstdio>
#include <filesystem>
#include <string_view>

#include <signal.h>

#include "tools/bench/batches.h"
#include "tools/bench/components.h"
#include "tools/bench/longDocuments.h"
#include "tools/bench/painting.h"
#include "tools/bench/pdfWriting.h"
#include "tools/tuneAllocator.h"

int main(int count, char** arguments) {
    using namespace folioport::tools;
    const std::string_view option = count == 3 ? arguments[1] : "";
    const bool paintsOnly = option == "--painting", writesPdfOnly = option == "--pdf", isLongOnly = option == "--long";
    if ((count != 2 && !paintsOnly && !writesPdfOnly && !isLongOnly) ||
        !std::filesystem::is_directory(arguments[count - 1])) {
        std::fputs(
            "bench DIR               measures speed and memory with the documents in DIR\n"
            "bench --painting DIR    measures only the painter, and leaves its pages and those of mutool in DIR\n"
            "bench --pdf DIR         measures only the PDF writer, and leaves its files in DIR\n"
            "bench --long DIR        measures only long books, and leaves their files in DIR\n",
            stderr);
        return 2;
    }
    tuneAllocator();
    signal(SIGPIPE, SIG_IGN);  // the folder with the targets is to be removed in any case
    if (paintsOnly) return measurePainting(arguments[2]) ? 0 : 1;
    if (writesPdfOnly) return measurePdfWriting(arguments[2]) ? 0 : 1;
    if (isLongOnly) return measureLongDocuments(arguments[2]) ? 0 : 1;
    bool isComplete = measureBatches(arguments[1]);
    isComplete &= measureComponents(arguments[1]);
    isComplete &= measurePainting();
    isComplete &= measurePdfWriting();
    isComplete &= measureLongDocuments();
    return isComplete ? 0 : 1;
}
