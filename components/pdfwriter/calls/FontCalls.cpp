/*
 * Loads Type 1 fonts and makes a font current for the text and metric calls that follow. A load
 * gives back only the name of the font; SetCurrentFont takes such a name with an encoder, and
 * finds or creates the font to use.
 */
#include "components/pdfwriter/calls/FontCalls.h"

namespace folioport::pdfwriter {

namespace {

// The extension alone decides, and the file is not opened. Any other extension, or an empty path,
// gives text.
Type1ProgramKind programKindOf(const std::filesystem::path& file) {
    if (file.extension() == ".pfb_t1cot") return Type1ProgramKind::openType;
    return file.extension() == ".pfb_t1c" ? Type1ProgramKind::compact : Type1ProgramKind::text;
}

}  // namespace

HRESULT FontCalls::LoadT1FFromFile(const std::filesystem::path& afmFile, const std::filesystem::path& programFile,
                                   std::string& fontName) {
    return call([&] {
        // An empty path means that there are metrics but no font program.
        const auto program = programFile.empty() ? std::nullopt : std::optional(programFile);
        fontName = fonts().LoadT1FFromFile(afmFile, program, programKindOf(programFile));
    });
}

HRESULT FontCalls::SetCurrentFont(const std::string& fontName, const std::string& encoding, bool encodingIsText,
                                  const std::string& toUnicodeName) {
    return call([&] {
        // With encodingIsText, the argument holds text instead of a name, and the encoder found
        // for that text supplies the name.
        const std::string& encoderName = encodingIsText ? encoders().GetEncoderForText(encoding).name() : encoding;
        open().font = &fonts().FindOrCreateFont(fontName, encoderName, toUnicodeName);
    });
}

HRESULT FontCalls::GetFontBBox(double& left, double& bottom, double& right, double& top) {
    return call([&] {
        const PdfBox box = font().GetFontBBox();
        std::tie(left, bottom, right, top) = std::tie(box.left, box.bottom, box.right, box.top);
    });
}

// A null font gives two empty names.
void FontCalls::readNames(const CPdfFont* font, std::string& fontName, std::string& encoderName) {
    fontName = font ? font->BaseFontName() : std::string();
    encoderName = font ? font->EncoderName() : std::string();
}

}  // namespace folioport::pdfwriter
