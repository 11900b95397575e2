#include "tools/bench/samples/sampleRtf.h"

#include <iterator>
#include <sstream>
#include <vector>

#include "platform/files/files.h"
#include "platform/text/hexadecimal.h"
#include "tools/bench/samples/EnglishPages.h"
#include "tools/bench/samples/sampleBooks.h"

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

std::string englishBook(std::string_view font, int chapters) {
    std::istringstream english(readFile(englishText));
    const std::vector<std::string> words(std::istream_iterator<std::string>(english), {});
    std::string text = "{\\rtf1\\ansi\\deff0\\widowctrl{\\fonttbl{\\f0 " + std::string(font) + ";}}\n" +
                       "{\\footer\\pard\\qc{\\field{\\*\\fldinst PAGE}{\\fldrslt 1}}\\par}\n";
    std::size_t next = 0;
    const auto write = [&](std::string_view before, int count, std::string_view after) {
        text += before;
        for (int word = 0; word < count; ++word) (text += words[next++ % words.size()]) += ' ';
        text += after;
    };
    for (int chapter = 0; chapter < chapters; ++chapter) {
        write("\\pard\\pagebb\\keepn\\sa240{\\b\\fs32 ", 4, "\\par}\n");
        for (int paragraph = 0; paragraph < 50; ++paragraph) {
            write("\\pard\\qj\\sa120\\fs22 ", 20 + paragraph, "");
            write("{\\i ", 3, "}");
            write("", 60, "\\par\n");
        }
    }
    return text + "}";
}

}  // namespace folioport::tools
