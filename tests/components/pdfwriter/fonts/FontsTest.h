#pragma once

#include <functional>
#include <string>
#include <vector>

#include "components/pdfwriter/calls/fonts/DocumentFonts.h"
#include "components/pdfwriter/document/CPdfDocument.h"
#include "tests/components/pdfwriter/SavedPdf.h"

namespace folioport::pdfwriter {

inline const std::string liberationSans = "/usr/share/fonts/truetype/liberation2/LiberationSans-Regular.ttf";
inline const std::string chineseCollection = "/usr/share/fonts/truetype/wqy/wqy-microhei.ttc";
inline const std::string urwOpenType = "/usr/share/fonts/opentype/urw-base35/C059-Italic.otf";
inline const std::string urwType1 = "/usr/share/fonts/type1/urw-base35/C059-Italic";  // ".afm" and ".t1"
inline const std::string urwPfb = "/usr/share/fonts/X11/Type1/C059-Italic.pfb";
inline const std::string cidKeyed = SOURCE_DIRECTORY "/tests/fixtures/CidKeyed.otf";

/// Shows codes of fonts, a line on each page, and judges the saved file. The viewers read it once, when first asked.
class FontsTest : public testing::Test {
protected:
    /// Adds a page with these codes, each in a square of its own.
    void showApart(Reference font, const std::vector<std::string>& codes);
    void showApart(const CPdfFont& font, std::string_view text);
    /// Adds a page with these codes in one string, at size 10 from the left edge on.
    void showLine(Reference font, std::string_view codes);
    void save();

    /// The squares of a page show, in both viewers, what FreeType draws for these characters from the font's file.
    testing::AssertionResult looksLike(int page, const std::string& file, int faceIndex,
                                       std::u32string_view text) const;
    /// What can be copied from a page, without blanks and line ends.
    std::string copiedText(int page) const;
    /// An entry of the first font of a page.
    std::string entry(int page, const std::string& path = {}) const { return pdf.object(fontPath(page, path)); }
    std::string stream(int page, const std::string& path) const { return pdf.stream(fontPath(page, path)); }
    /// Writes a file beside the PDF.
    std::filesystem::path write(const std::string& name, std::string_view bytes) const;

    /// The last byte of the code that `work` fails with; 0 when it doesn't.
    static int errorOf(const std::function<void()>& work);

    SavedPdf pdf;
    CPdfDocument document;
    DocumentFonts fonts{document.objects()};

private:
    static std::string fontPath(int page, const std::string& path) {
        return "pages/" + std::to_string(page) + "/Resources/Font/F1" + (path.empty() ? "" : "/" + path);
    }
    void paintPages() const;
    ContentStream& beginPage(Reference font, int size, int width);
};

}  // namespace folioport::pdfwriter
