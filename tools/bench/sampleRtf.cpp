#include "tools/bench/sampleRtf.h"

#include "platform/text/hexadecimal.h"
#include "tools/bench/sampleBooks.h"

namespace folioport::tools {

std::string repeatedBody(std::string_view document, std::size_t size) {
    const std::size_t start = document.find("\\sectd");
    const std::string_view body = document.substr(start, document.find("{\\*\\themedata") - start);
    std::string text(document.substr(0, start));
    text.reserve(size + body.size());
    while (text.size() < size) text += body;
    return text + "}";
}

std::string plainParagraphs(std::size_t size) {
    constexpr std::string_view paragraph =
        "The quick brown fox jumps over the lazy dog, and the dog, being lazy, lets it happen once more.\\par\n";
    std::string text = "{\\rtf1\\ansi\\deff0{\\fonttbl{\\f0 Times New Roman;}}\n";
    text.reserve(size + paragraph.size());
    while (text.size() < size) text += paragraph;
    return text + "}";
}

std::string largePicture(std::size_t size) {
    std::string text = "{\\rtf1\\ansi before{\\pict\\pngblip\\picw1200\\pich800\n";
    text.reserve(size + 100);
    for (const char byte : samplePicture(1200, 800, size / 2)) {
        appendHexadecimal(text, {&byte, 1});
        if (text.size() % 129 == 128) text += '\n';
    }
    return text + "}after\\par}";
}

}  // namespace folioport::tools
