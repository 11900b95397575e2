/*
 * Runs our converter and mutool on well-known PDFs and prints processor time, file sizes, peak
 * memory and time on the clock. use() copies a source to "in.pdf" in the command folder, so the
 * same command strings serve every file and each run replaces the output of the one before. The
 * long files are made last, from the copy of "tracemonkey" that use() has just put there.
 */
#include "tools/bench/reader/pdfConversions.h"

#include <cstdio>

#include "tools/bench/measuring/CommandFolder.h"
#include "tools/bench/measuring/comparing.h"
#include "tools/bench/measuring/inOwnProcess.h"

namespace folioport::tools {
namespace {

/// Runs the commands of both converters in a folder of its own, with a source that is called "in.pdf" there.
class PdfConversions {
public:
    explicit PdfConversions(const std::filesystem::path& documents)
        : documents_(std::filesystem::absolute(documents)) {}

    void measure() {
        std::printf("\n%-34s %9s %9s %7s\n", "PDF, ms of processor time", "ours", "mutool", "ratio");
        for (const std::string name :
             {"tracemonkey", "TAMReview", "pdkids", "issue1905", "personwithdog", "blendmode", "noembed-sjis"}) {
            if (use(name)) compare(name + " to PNG", toPng, mutoolToPng);
        }
        for (const std::string name : {"tracemonkey", "TAMReview", "pdkids"}) {
            if (!use(name)) continue;
            compare(name + " to PDF", toPdf, "mutool convert -o theirs.pdf in.pdf");
            compare("  when mutool compresses too", toPdf, "mutool convert -O compress -o theirs.pdf in.pdf");
            // Here the second column is the source, not mutool. "ours.pdf" is still the one from
            // the conversion just measured.
            printComparison("  its KB, and the source's", kilobytes("ours.pdf"), kilobytes("in.pdf"));
        }
        if (use("tracemonkey")) measureLongFiles();
    }

private:
    static constexpr const char* toPng = "convert in.pdf ours.png";
    static constexpr const char* toPdf = "convert --pages 1-2000 in.pdf ours.pdf";
    static constexpr const char* firstToPng = "convert --pages 1 in.pdf ours.png";
    static constexpr const char* mutoolToPng = "mutool draw -r 96 -o theirs%d.png in.pdf";

    void measureLongFiles() {
        // repeatPages() reads "short.pdf" and writes "in.pdf", so the source must move out of the
        // way first.
        std::filesystem::rename(folder_.path() / "in.pdf", folder_.path() / "short.pdf");
        // The single page goes through qpdf as well, so the two files differ in their number of
        // pages and not in how they were made.
        repeatPages(1);
        const double alone = folder_.processorTimeOf(firstToPng);
        repeatPages(2000);
        printComparison("page 1 of 2,000, and alone", folder_.processorTimeOf(firstToPng), alone);
        // The same work with 20 and with 2,000 pages shows whether the peak grows with the length
        // of the document.
        for (const int count : {20, 2000}) {
            repeatPages(count);
            folder_.printPeakOf(std::to_string(count) + " pages to PDF", toPdf);
            folder_.printPeakOf(std::to_string(count) + " pages to PNG", toPng);
        }
        repeatPages(200);
        printComparison("200 pages to PNG, ms on the clock", folder_.clockTimeOf(toPng),
                        folder_.clockTimeOf(mutoolToPng));
    }

    bool use(const std::string& name) const {
        for (const auto& entry : std::filesystem::recursive_directory_iterator(documents_)) {
            if (entry.path().filename() != name + ".pdf") continue;
            // copy_file fails when the target exists, so the source before this one has to go.
            // Removing a file that isn't there is no error. The first match in the tree is taken.
            std::filesystem::remove(folder_.path() / "in.pdf");
            return std::filesystem::copy_file(entry, folder_.path() / "in.pdf");
        }
        return false;
    }

    void repeatPages(int count) const {
        constexpr int differentPages = 10;
        std::string pages = "1";
        // The source needs at least ten pages. A count of 12 gives "1,2,3,4,5,6,7,8,9,10,1,2", and
        // a count of 1 gives just "1".
        for (int page = 1; page < count; ++page) pages += "," + std::to_string(page % differentPages + 1);
        folder_.run("qpdf --empty --pages short.pdf " + pages + " -- in.pdf");
    }

    void compare(const std::string& name, const std::string& ours, const std::string& theirs) const {
        printComparison(name, folder_.processorTimeOf(ours), folder_.processorTimeOf(theirs));
    }

    double kilobytes(const char* name) const { return file_size(folder_.path() / name) / 1e3; }

    const std::filesystem::path documents_;
    const CommandFolder folder_;
};

}  // namespace

bool measurePdfConversions(const std::filesystem::path& documents) {
    return inOwnProcess([&] { PdfConversions(documents).measure(); });
}

}  // namespace folioport::tools
