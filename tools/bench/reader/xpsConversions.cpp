#include "tools/bench/reader/xpsConversions.h"

#include <cstdio>

#include "tools/bench/measuring/CommandFolder.h"
#include "tools/bench/measuring/comparing.h"
#include "tools/bench/measuring/inOwnProcess.h"

namespace folioport::tools {
namespace {

void measureXpsOf(const std::filesystem::path& pdf) {
    constexpr int pageCount = 200;
    constexpr const char* toPng = "convert in.xps ours.png";
    constexpr const char* mutoolToPng = "mutool draw -r 96 -o theirs%d.png in.xps";

    const CommandFolder folder;
    std::filesystem::copy_file(pdf, folder.path() / "in.pdf");
    std::string sources;
    for (int page = 0; page < pageCount; ++page) sources += " page.pdf";
    folder.run("qpdf --empty --pages in.pdf 1 -- page.pdf");
    folder.run("gs -q -sDEVICE=xpswrite -o in.xps" + sources);

    std::printf("\n%-34s %9s %9s %7s\n", "XPS of 200 pages, ms", "ours", "mutool", "ratio");
    printComparison("to PNG, of processor time", folder.processorTimeOf(toPng), folder.processorTimeOf(mutoolToPng));
    printComparison("to PNG, on the clock", folder.clockTimeOf(toPng), folder.clockTimeOf(mutoolToPng));
    folder.printPeakOf("to PNG", toPng);
    folder.printPeakOf("to PDF", "convert in.xps ours.pdf");
}

}  // namespace

bool measureXpsConversions(const std::filesystem::path& documents) {
    for (const auto& entry : std::filesystem::recursive_directory_iterator(documents)) {
        if (entry.path().filename() == "01_invoice_en.pdf") return inOwnProcess([&] { measureXpsOf(entry); });
    }
    return true;
}

}  // namespace folioport::tools
