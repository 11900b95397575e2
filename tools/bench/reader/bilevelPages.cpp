/*
 * Sets a page of English text with Ghostscript, codes its rows in four ways, puts each result into
 * a tiny PDF and prints how long PdfDocument and mutool take to decode it. The constructor makes
 * the rows and also leaves them in the temporary folder, where fax() lets Ghostscript read them.
 * compare() throws when our picture isn't the expected one, so a time is printed only for the
 * right output.
 */
#include "tools/bench/reader/bilevelPages.h"

#include <cstdlib>

#include "components/pdfreader/document/PdfDocument.h"
#include "components/pdfreader/objects/format.h"
#include "components/pdfreader/streams/Stream.h"
#include "platform/files/BufferedFileWriter.h"
#include "platform/files/TemporaryFolder.h"
#include "platform/files/bigEndian.h"
#include "platform/files/files.h"
#include "tools/bench/measuring/comparing.h"
#include "tools/bench/measuring/inOwnProcess.h"
#include "tools/bench/reader/encodeGenericRegion.h"
#include "tools/bench/samples/EnglishPages.h"

namespace folioport::tools {
namespace {

using pdfreader::format;

/// A page of text in black and white, in several codings.
class ScannedPage {
public:
    ScannedPage() {
        // The baselines go from 780 points down to 60 in steps of 13, which makes 56 lines. The
        // doubled braces are for format() and reach Ghostscript as single ones.
        const std::string file = ghostscript(format(
            "-sDEVICE=pbmraw -r300 -g{0:d}x{1:d} -o - -c '/Times-Roman 11 selectfont 780 -13 60 {{ 100 exch moveto "
            "(%stdin) (r) file 200 string readline pop show }} for showpage' < {2:s}",
            width, height, englishText));
        // The PBM header comes first, so the rows are cut from the end: 2480 / 8 * 3508 =
        // 1,087,480 bytes. The width is a multiple of 8, so no row has padding bits.
        rows_ = file.substr(file.size() - width / 8 * height);
        writeFile(folder_.path() / "rows", rows_);
    }

    void compareAll() const {
        const std::string group4 = fax(-1);
        compare("fax, Group 3", "/CCITTFaxDecode /DecodeParms " + faxParameters(0), fax(0));
        compare("fax, Group 4", "/CCITTFaxDecode /DecodeParms " + faxParameters(-1), group4);
        compare("JBIG2, MMR", "/JBIG2Decode", jbig2('\1' + group4));
        // A zero byte for arithmetic coding with template 0, then the adaptive pixels as signed
        // pairs of x and y: (3, -1), (-3, -1), (2, -2), (-2, -2). The length must be given, as the
        // string begins with a zero.
        const std::string usualTemplate("\0\3\xFF\xFD\xFF\2\xFE\xFE\xFE", 9);
        compare("JBIG2, arithmetic", "/JBIG2Decode", jbig2(usualTemplate + encodeGenericRegion(rows_, width)));
    }

private:
    static constexpr std::uint32_t width = 2480;
    static constexpr std::uint32_t height = 3508;

    std::string ghostscript(const std::string& arguments) const {
        const std::string output = folder_.path() / "output";
        if (std::system(("gs -q -dBATCH " + arguments + " > " + output).c_str()) != 0)
            throw std::runtime_error("gs has failed");
        return readFile(output);
    }

    // The same dictionary goes to the encoder and into the PDF, so both sides agree. A negative K
    // means Group 4, and BlackIs1 fits the PBM rows.
    static std::string faxParameters(int k) { return format("<< /K {0:d} /Columns {1:d} /BlackIs1 true >>", k, width); }

    std::string fax(int k) const {
        return ghostscript(format(
            "-dNODISPLAY -c '/fax (%stdout) (w) file {0:s} /CCITTFaxEncode filter def {1:d} {{ fax (%stdin) (r) file "
            "{2:d} string readstring pop writestring }} repeat fax closefile flush' < {3:s}",
            faxParameters(k), height, width / 8, (folder_.path() / "rows").string()));
    }

    /// A page with one generic region, from the flags of that on.
    static std::string jbig2(const std::string& region) {
        constexpr char pageInformation = 48, genericRegion = 38;
        std::string size, bytes;
        for (const std::uint32_t number : {width, height, 0u, 0u}) appendBigEndian(size, number);
        // Both segments begin with width, height and two zeros: the unknown resolution for the
        // page, the position for the region. Three zero bytes of flags and striping complete the
        // page, one for the combination operator precedes the region's own flags.
        for (const auto& [type, data] :
             {std::pair{pageInformation, size + std::string(3, 0)}, {genericRegion, size + '\0' + region}}) {
            appendBigEndian(bytes, type == genericRegion);
            // The segment refers to no other one and belongs to page 1.
            bytes += {type, 0, 1};
            appendBigEndian(bytes, data.size());
            bytes += data;
        }
        return bytes;
    }

    void compare(const std::string& name, const std::string& filter, const std::string& data) const {
        constexpr int passes = 20;  // so that the start of mutool counts little
        const std::filesystem::path file = folder_.path() / "scan.pdf";
        writeFile(file, format("%PDF-1.4\n1 0 obj << /Pages << /Kids [<< /Type /Page >>] >> >> endobj\n"
                               "2 0 obj << /Filter {0:s} /Length {1:d} >> stream\n{2:s}\nendstream endobj\n"
                               "trailer << /Root 1 0 R >>\n",
                               filter, data.size(), data));
        // JBIG2Decode gives 0 for black, unlike the rows, so 0xF0 is expected as 0x0F there.
        std::string expected = rows_, arguments = "show -b " + file.string();
        if (filter == "/JBIG2Decode")
            for (char& byte : expected) byte = ~byte;
        // Object 2 is named twenty times, so one start of mutool decodes it as often as our loop
        // does.
        for (int pass = 0; pass < passes; ++pass) arguments += " 2";
        const double ours = processorTime([&] {
            // Opening the file is part of the time on both sides. Asking for one byte more than
            // expected makes surplus output differ too.
            const pdfreader::PdfDocument document(file);
            for (int pass = 0; pass < passes; ++pass)
                if (document.xrefTable().fetch({2, 0}).openStream()->readAll(expected.size() + 1) != expected)
                    throw std::runtime_error(name + " gives another picture");
        });
        printComparison(name + ", ms", ours / passes, timeOfMutool(arguments) / passes);
    }

    TemporaryFolder folder_{{}};
    std::string rows_;
};

}  // namespace

bool measureBilevelPages() {
    return inOwnProcess([] {
        std::printf("\n%-34s %9s %9s %7s\n", "a scanned page of 300 dpi", "ours", "mutool", "ratio");
        ScannedPage().compareAll();
    });
}

}  // namespace folioport::tools
