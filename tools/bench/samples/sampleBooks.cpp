#include "tools/bench/samples/sampleBooks.h"

#include "platform/text/base64.h"

namespace folioport::tools {

namespace {

constexpr std::string_view root =
    "<FictionBook xmlns=\"http://www.gribuser.ru/xml/fictionbook/2.0\" xmlns:l=\"http://www.w3.org/1999/xlink\">\n"
    "<description><title-info><book-title>Sample</book-title></title-info></description>\n<body>\n";

}  // namespace

std::string samplePicture(int width, int height, std::size_t size) {
    std::string bytes("\x89PNG\r\n\x1A\n\0\0\0\rIHDR", 16);
    for (const int number : {width, height}) {
        for (int shift = 24; shift >= 0; shift -= 8) bytes += static_cast<char>(number >> shift);
    }
    bytes += std::string("\x08\x02\0\0\0", 5);
    std::uint32_t noise = 1;
    while (bytes.size() < size) bytes += static_cast<char>((noise = noise * 1664525 + 1013904223) >> 24);
    return bytes;
}

std::string bookOfPictures() {
    std::string book(root);
    const std::string data = encodeBase64(samplePicture(1200, 800, 375'000));
    std::string binaries;
    for (int number = 0; number < 100; ++number) {
        const std::string id = "picture" + std::to_string(number) + ".png";
        book += "<p>Text before the picture.</p><image l:href=\"#" + id + "\"/>\n";
        binaries += "<binary id=\"" + id + "\" content-type=\"image/png\">";
        for (std::size_t line = 0; line < data.size(); line += 76) {
            binaries.append(data, line, 76);
            binaries += '\n';
        }
        binaries += "</binary>\n";
    }
    return book + "</body>\n" + binaries + "</FictionBook>";
}

std::string bookOfText() {
    // Words of the letters а to я, each letter one byte from E0 to FF.
    std::uint32_t noise = 1;
    const auto random = [&](std::uint32_t limit) { return (noise = noise * 1664525 + 1013904223) / 65536 % limit; };
    const auto words = [&](std::string& text, int count) {
        for (int word = 0; word < count; ++word) {
            for (std::uint32_t letters = 2 + random(9); letters > 0; --letters)
                text += static_cast<char>(0xE0 + random(32));
            text += word + 1 < count ? ' ' : '.';
        }
    };
    std::string book = "<?xml version=\"1.0\" encoding=\"windows-1251\"?>\n" + std::string(root);
    for (int chapter = 0; chapter < 2000; ++chapter) {
        book += "<section id=\"chapter" + std::to_string(chapter) + "\">\n<title><p>";
        words(book, 4);
        book += "</p></title>\n";
        for (int paragraph = 0; paragraph < 5; ++paragraph) {
            book += "<p>";
            words(book, 30);
            if (paragraph < 2 + chapter % 2) {
                book += " <emphasis>";
                words(book, 3);
                book += "</emphasis> <a l:href=\"#chapter" + std::to_string(random(2000)) + "\">";
                words(book, 1);
                book += "</a> ";
            }
            words(book, 30);
            book += "</p>\n";
        }
        book += "</section>\n";
    }
    return book + "</body>\n</FictionBook>";
}

}  // namespace folioport::tools
