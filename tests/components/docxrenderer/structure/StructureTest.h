#pragma once

#include <sstream>

#include "tests/components/docxrenderer/DrawnDocumentTest.h"

namespace folioport::docxrenderer {

using Texts = std::vector<std::string>;

/// Sets lines of text as a word processor would.
class StructureTest : public DrawnDocumentTest {
protected:
    static constexpr double left = 72, right = 528, pitch = 14;

    /// Fills the line from `from` to `to` by its blanks.
    void justified(double y, const std::string& text, double from = left, double to = right) {
        std::istringstream stream(text);
        const Texts words{std::istream_iterator<std::string>(stream), {}};
        double room = to - from;
        for (const std::string& word : words) room -= Sheet::widthOf(word);
        for (const std::string& word : words) from = sheet.text(from, y, word) + room / double(words.size() - 1);
    }

    /// As many words as fit between the beginning and the end; it is a little shorter than `width`.
    static std::string filled(std::string beginning, const std::string& end, double width = right - left) {
        while (Sheet::widthOf(beginning + " on " + end) < width) beginning += " on";
        return beginning + " " + end;
    }

    /// The texts of the paragraphs that have any, each without its filling.
    Texts paragraphs() {
        Texts texts;
        for (std::string text : all("//w:p[.//w:t]")) {
            for (std::size_t at; (at = text.find(" on ")) != text.npos;) text.erase(at, 3);
            texts.push_back(text);
        }
        return texts;
    }

    double number(const std::string& xpath) { return std::stod(ask(xpath)); }
};

}  // namespace folioport::docxrenderer
