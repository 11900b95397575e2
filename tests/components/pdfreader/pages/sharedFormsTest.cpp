#include "tests/components/pdfreader/pages/PageTest.h"

namespace folioport::pdfreader {
namespace {

/// Pages that draw the form /X.
struct SharingCase {
    std::string name;
    std::vector<std::string> contents;  // of the pages, which all come three times
    int forms;                          // in the new PDF
    std::string form = "0 0 60 60 re f 20 w 0 80 m 100 80 l S";
    std::string object = "null";  // /Y
};

/// A short form would not be worth a name.
std::string longForm(const std::string& entries, const std::string& content) {
    return formText(entries, "%" + std::string(500, '.') + "\n" + content);
}

PdfDocument documentOf(const SharingCase& sharing) {
    const std::string resources =
        "/Resources << /XObject << /X 3 0 R /Y 4 0 R >> /Font << /F 5 0 R >>"
        " /ExtGState << /Half << /ca 0.5 /CA 0.5 >> /Multiply << /BM /Multiply >> >> >> ";
    std::vector<std::string> objects{"<< /Type /Catalog /Pages 2 0 R >>", "", longForm(resources, sharing.form),
                                     sharing.object, "<< /Type /Font /Subtype /Type1 /BaseFont /Helvetica-Bold >>"};
    std::string kids;
    const std::size_t count = 3 * sharing.contents.size();
    for (std::size_t page = 0; page < count; ++page) {
        objects.push_back(streamText("", sharing.contents[page % sharing.contents.size()]));
        objects.push_back(
            format("<< /Type /Page /MediaBox [0 0 100 100] /Contents {0:d} 0 R {1:s} >>", objects.size(), resources));
        appendFormat(kids, "{0:d} 0 R ", objects.size());
    }
    objects[1] = format("<< /Type /Pages /Count {0:d} /Kids [{1:s}] >>", count, kids);
    return opened(pdfFile(objects));
}

/// Bytes of pixels that aren't the same.
int differences(const PdfDocument& one, const PdfDocument& other, int page) {
    const auto pixelsOf = [&](const PdfDocument& document) {
        DrawingContext context;
        return painted(100, 100, [&](IKwRenderer& painter) { displayPage(document, page, context, painter); }).bytes;
    };
    const std::string first = pixelsOf(one), second = pixelsOf(other);
    int count = 0;
    for (std::size_t i = 0; i < first.size(); ++i) count += first[i] != second[i];
    return count;
}

TEST(SharedForms, AreKeptOnceAndLookTheSame) {
    const std::string blended = " q /Multiply gs 1 1 0 rg 0 0 90 9 re f Q ";
    const std::vector<SharingCase> cases{
        {"in one state", {"/X Do", "q 5 w 1 0 0 RG 0 0 m 9 9 l S Q /X Do 0 90 10 10 re f"}, 1},
        {"with the caller's colours, lines and opacity", {"1 0 0 rg /X Do", "0 0 1 rg /Half gs 2 J /X Do"}, 2},
        {"at several places", {"/X Do 0.5 0 0 0.5 50 50 cm /X Do"}, 2},
        {"within a clip, and after it", {"q 0 0 50 90 re W n /X Do 1 g 0 0 9 9 re f Q 1 0 0 rg /X Do"}, 2},
        {"with text", {"BT 20 Ts ET /X Do", "BT 50 Tz ET /X Do"}, 2, "BT /F 50 Tf (Own) Tj ET"},
        {"with a form", {"/X Do"}, 1, "1 0 0 rg /Y Do", longForm("/BBox [0 0 50 50]", "0 0 100 100 re f")},
        {"with a picture",
         {"/X Do"},
         1,
         "60 0 0 60 0 0 cm /Y Do",
         streamText("/Subtype /Image /Width 1 /Height 1 /BitsPerComponent 8 /ColorSpace /DeviceGray", "\x50")},
        {"between what needs pixels", {"0 1 1 rg 0 0 50 50 re f" + blended + "/X Do" + blended}, 1},
        {"with what needs pixels", {"0 1 1 rg 0 0 50 50 re f /X Do"}, 0, blended},
    };
    const TemporaryFolder folder("");
    const std::filesystem::path file = folder.path() / "new.pdf";
    for (const SharingCase& sharing : cases) {
        SCOPED_TRACE(sharing.name);
        const PdfDocument document = documentOf(sharing);
        writeAsNewPdf(document, file);
        const PdfDocument written = opened(readFile(file));
        const bool hasPixels = (sharing.contents[0] + sharing.form).find("/Multiply") != std::string::npos;
        for (int page = 1; page <= document.pageCount(); ++page)
            EXPECT_LE(differences(document, written, page), hasPixels ? 900 : 0) << page << ": more than edges";
        EXPECT_EQ(outputOf("mutool show " + file.string() + " grep | grep -c /Subtype/Form"),
                  std::to_string(sharing.forms) + "\n");
        EXPECT_EQ(outputOf("qpdf --check " + file.string()).find("WARNING"), std::string::npos);
    }
}

}  // namespace
}  // namespace folioport::pdfreader
