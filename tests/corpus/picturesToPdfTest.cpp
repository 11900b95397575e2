/*
 * Draws each different media file of the corpus's packages on a PDF page of its own, then has the
 * pages rendered by MuPDF and counts the pixels that differ. Metafiles are played a second time
 * into a renderer that collects their text, which has to match the text read back from the PDF.
 */
#include <map>

#include "graphics/drawing/RendererBase.h"
#include "graphics/drawing/makePicture.h"
#include "graphics/metafiles/playMetafile.h"
#include "interfaces/IOfficeUtils.h"
#include "tests/components/pdffile/RecordedPdf.h"
#include "tests/corpus/corpusFolder.h"

namespace folioport::graphics {
namespace {

/// The different files of the packages' media folders, with a name for each.
std::map<std::string, std::string> mediaOfPackages() {
    // Keyed by the bytes, so a picture that occurs in several packages is drawn once, under the
    // first name found.
    std::map<std::string, std::string> names;
    const auto utils = create<IOfficeUtils2>("COfficeUtils");
    for (const auto& package : std::filesystem::directory_iterator(corpus / "docx")) {
        utils->ExtractFilesToMemory(package, [&](std::string_view name, std::string_view bytes) {
            if (name.find("media/") != name.npos && !bytes.empty()) names.emplace(bytes, package.path() / name);
        });
    }
    return names;
}

/// Keeps the text of all runs.
class Captions : public RendererBase {
public:
    std::int32_t Type() const override { return recorder; }

    std::string texts;

private:
    void onPath(const Path&, Painting) override {}
    void onRun(const GlyphRun& run) override { texts += run.text; }
    void onPicture(const std::shared_ptr<const Picture>&, const Box&) override {}
};

std::string withoutBlanks(std::string text) {
    // The byte is taken as unsigned; as a negative char, the bytes of UTF-8 beyond ASCII would
    // count as blanks and vanish.
    std::erase_if(text, [](unsigned char byte) { return byte <= ' '; });
    return text;
}

TEST(CorpusPictures, LookInAPdfAsThePainterPaintsThem) {
    if (!exists(corpus)) GTEST_SKIP() << "there is no folder " << corpus;
    constexpr double width = 216, height = 144;
    // 216 by 144 points are 76.2 by 50.8 millimetres.
    constexpr Box box{0, 0, width * millimetresPerPoint, height * millimetresPerPoint};
    constexpr int mostStrayPixels = 125;  // a thousandth of a page
    RecordedPdf pdf;
    Captions captions;
    std::vector<std::string> names;
    for (const auto& [bytes, name] : mediaOfPackages()) {
        IKwRenderer& page = pdf.beginPage(width, height);
        if (playMetafile(bytes, page, box)) {
            playMetafile(bytes, captions, box);
        } else if (const auto picture = pictureOfFile(bytes)) {
            // The smaller ratio keeps the proportions and fits both sides: 400 by 200 pixels give
            // min(0.1905, 0.254), so 76.2 by 38.1 millimetres.
            const double scale = std::min(box.width / picture->width, box.height / picture->height);
            page.DrawPicture(picture, 0, 0, scale * picture->width, scale * picture->height);
        }
        pdf.endPage();
        // Added even if the file could be neither played nor decoded and its page stayed empty, so
        // that names and pages keep the same order for the loop below.
        names.push_back(name);
    }
    ASSERT_TRUE(pdf.save());
    for (auto name = names.begin(); const int count : pdf.differences(RecordedPdf::mupdf)) {
        EXPECT_LE(count, mostStrayPixels) << *name;
        ++name;
    }
    // Makes sure that there was text at all; two empty strings would also be equal.
    EXPECT_NE(captions.texts, "");
    EXPECT_EQ(withoutBlanks(pdf.text()), withoutBlanks(captions.texts));
    pdf.keepAs("corpus");
}

}  // namespace
}  // namespace folioport::graphics
