/*
 * Turns text into the codes of a font, and turns the page's counts of codes back into lengths of
 * the caller's text. Most calls encode with the font in the graphics state, but TextOutW takes the
 * font of the open document and may use character numbers directly as codes. Lengths given to the
 * caller are in bytes of the text, which differ from counts of codes as soon as a character takes
 * several bytes.
 */
#include "components/pdfwriter/calls/TextCalls.h"

#include "platform/text/utf8.h"

namespace folioport::pdfwriter {

namespace {

constexpr char32_t standInForZero = 0xFFFE;

/// Each character as the code of its own number; nothing when one is beyond a byte.
std::optional<std::string> ownCodesOf(std::string_view text) {
    std::string codes;
    while (!text.empty()) {
        const char32_t character = takeCharacter(text);
        // One character that does not fit gives up the whole text, so codes of two kinds are never
        // mixed. "Aé" gives the bytes 41 E9, but "A€" gives nothing, as U+20AC is above 255.
        // U+FFFE passes and becomes a zero byte.
        if (character > UINT8_MAX && character != standInForZero) return std::nullopt;
        codes += character == standInForZero ? '\0' : static_cast<char>(character);
    }
    return codes;
}

/// How many bytes the first characters of a text take. Only simple fonts fit a text, with one code for each.
std::size_t bytesOfCharacters(std::string_view text, std::size_t count) {
    std::string_view rest = text;
    // A count beyond the end just takes the whole text. For "é1" and a count of 1, one of three
    // bytes is left in rest, so the result is 2.
    for (; count > 0 && !rest.empty(); --count) takeCharacter(rest);
    return text.size() - rest.size();
}

}  // namespace

HRESULT TextCalls::GetTextMatrix(double& a, double& b, double& c, double& d, double& x, double& y) {
    return call([&] {
        const Matrix matrix = hasPage() ? page().GetTextMatrix() : Matrix{};
        std::tie(a, b, c, d, x, y) = std::tie(matrix.a, matrix.b, matrix.c, matrix.d, matrix.e, matrix.f);
    });
}

HRESULT TextCalls::TextOutW(double x, double y, const std::string& text) {
    return call([&] {
        const CPdfFont* font = open().font;
        // Without a font, or with a composite font whose encoder has no name, nothing is shown and
        // the call does not fail.
        if (!font || (font->isComposite() && font->EncoderName().empty())) return;
        const std::optional<std::string> ownCodes = font->isComposite() ? std::nullopt : ownCodesOf(text);
        page().TextOut({x, y}, ownCodes ? *ownCodes : font->encode(text));
    });
}

HRESULT TextCalls::TextRect(double left, double top, double right, double bottom, const std::string& text,
                            std::int32_t alignment, std::size_t& length) {
    length = 0;
    return call([&] {
        const std::string codes = codesOf(text);
        // The caller gives top before bottom, but the box takes bottom first: (10, 700, 200, 650)
        // becomes {10, 650, 200, 700}.
        const std::size_t shown = page().TextRect({left, bottom, right, top}, codes, TextAlignment{alignment});
        length = bytesOfCharacters(text, shown);
        // This comes last so that the caller learns how much of the text was shown even when the
        // rest found no room.
        require(shown == codes.size(), CPdfError::insufficientSpace);
    });
}

HRESULT TextCalls::MeasureText(const std::string& text, double width, bool wordWrap, double& realWidth,
                               std::size_t& length) {
    return call([&] {
        const TextFit fit = hasPage() ? page().MeasureText(codesOf(text), width, wordWrap) : TextFit{};
        realWidth = fit.width;
        length = bytesOfCharacters(text, fit.length);
    });
}

std::string TextCalls::codesOf(const std::string& text) {
    const CPdfFont* font = graphicsState().font;
    return font ? font->encode(text) : text;
}

}  // namespace folioport::pdfwriter
