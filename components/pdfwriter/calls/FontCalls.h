/*
 * Loads fonts, chooses the current one, and answers questions about its metrics and about the
 * current encoder. Loading yields a name, SetCurrentFont turns a name into the current font, and
 * SetFontAndSizeToGState hands that font to the page. Until that last call, the font in the
 * graphics state can differ from the current one. A missing current font is an error, whereas a
 * missing current encoder gives an empty name, 0 or an invalid type.
 */
#pragma once

#include "components/pdfwriter/calls/WriterCore.h"

namespace folioport::pdfwriter {

/// The calls of IPDFWriter on fonts and encoders.
class FontCalls : public virtual WriterCore {
public:
    HRESULT LoadT1FFromFile(const std::filesystem::path& afmFile, const std::filesystem::path& programFile,
                            std::string& fontName) override;
    // The encoding is ignored; the encoder is named later, in SetCurrentFont.
    HRESULT LoadTTFFromFile(const std::filesystem::path& file, bool embed, const std::string& /*encoding*/,
                            std::string& fontName) override {
        return call([&] { fontName = fonts().LoadTTFFromFile(file, embed); });
    }
    // A collection holds several faces in one file, so faceIndex says which of them to load.
    HRESULT LoadTTCFromFile(const std::filesystem::path& file, std::int32_t faceIndex, bool embed,
                            std::string& fontName) override {
        return call([&] { fontName = fonts().LoadTTCFromFile(file, faceIndex, embed); });
    }
    HRESULT SetCurrentFont(const std::string& fontName, const std::string& encoding, bool encodingIsText,
                           const std::string& toUnicodeName) override;
    // Reports the font last chosen by SetCurrentFont, even if the page has not been given it yet.
    HRESULT GetCurrentFont(std::string& fontName, std::string& encoderName) override {
        return call([&] { readNames(&font(), fontName, encoderName); });
    }
    // Needs a current font; without one the error is invalidPageFont, not the noCurrentFont of the
    // metric calls.
    HRESULT SetFontAndSizeToGState(double size) override {
        return call([&] { page().SetFontAndSizeToGState(font(CPdfError::invalidPageFont), size); });
    }
    // The graphics state may have no font yet; then both names come back empty and the call
    // succeeds.
    HRESULT GetCurrentFontFromGState(std::string& fontName, std::string& encoderName) override {
        return call([&] { readNames(graphicsState().font, fontName, encoderName); });
    }
    HRESULT GetCurrentFontSizeFromGState(double& size) override {
        return call([&] { size = graphicsState().fontSize; });
    }

    HRESULT GetFontUnicodeWidth(std::int32_t character, std::int32_t& width) override {
        return call([&] { width = font().GetFontUnicodeWidth(character); });
    }
    HRESULT GetFontBBox(double& left, double& bottom, double& right, double& top) override;
    HRESULT GetFontAscent(std::int32_t& ascent) override {
        return call([&] { ascent = font().GetFontAscent(); });
    }
    HRESULT GetFontDescent(std::int32_t& descent) override {
        return call([&] { descent = font().GetFontDescent(); });
    }
    HRESULT GetFontXHeight(std::int32_t& height) override {
        return call([&] { height = font().GetFontXHeight(); });
    }
    HRESULT GetFontCapHeight(std::int32_t& height) override {
        return call([&] { height = font().GetFontCapHeight(); });
    }

    HRESULT SetCurrentEncoder(const std::string& name) override {
        return call([&] { encoders().SetCurrentEncoder(name); });
    }
    HRESULT GetCurrentEncoder(std::string& name) override {
        return call([&] { name = encoder() ? encoder()->name() : std::string(); });
    }
    // Without a current encoder the character is 0, which is not reported as an error.
    HRESULT GetEncoderUnicode(std::int32_t code, std::int32_t& character) override {
        return call([&] { character = encoder() ? encoder()->GetUnicode(code) : 0; });
    }
    // The text and the index are ignored: the answer comes from the encoder alone, whichever byte
    // is asked about.
    HRESULT GetEncoderByteType(const std::string& /*text*/, std::int32_t /*index*/, std::int32_t& type) override {
        return call(
            [&] { type = static_cast<std::int32_t>(encoder() ? encoder()->GetByteType() : ByteType::invalid); });
    }
    HRESULT GetEncoderType(std::int32_t& type) override {
        return call([&] { type = static_cast<std::int32_t>(encoder() ? encoder()->GetType() : EncoderType::invalid); });
    }
    HRESULT GetEncoderWritingMode(std::int32_t& mode) override {
        return call([&] { mode = encoder() ? encoder()->GetWritingMode() : 0; });
    }

private:
    DocumentFonts& fonts() { return open().fonts; }
    // The error for a missing font is a parameter because setting the font of a page reports it
    // differently from reading metrics.
    CPdfFont& font(CPdfError otherwise = CPdfError::noCurrentFont) { return present(open().font, otherwise); }
    DocumentEncoders& encoders() { return fonts().encoders(); }
    const CPdfEncoder* encoder() { return encoders().GetCurrentEncoder(); }
    static void readNames(const CPdfFont* font, std::string& fontName, std::string& encoderName);
};

}  // namespace folioport::pdfwriter
