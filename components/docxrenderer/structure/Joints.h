#pragma once

#include <string>
#include <unordered_set>

#include "components/docxrenderer/structure/Paragraph.h"

namespace folioport::docxrenderer {

/// What stands between two lines of a paragraph once they are one text.
enum class Joint {
    blank,
    nothing,
    optionalHyphen  // in place of the last character before it
};

/// Decides how the lines of a document are joined, by what its pages showed so far.
class Joints {
public:
    /// Forgets where blanks stood.
    void beginPage();
    /// Notes the words that have a hyphen inside the line, since they keep it at a line's end too, and where blanks
    /// stand.
    void learn(const Line& line);
    /// Notes whether the text divides words at all.
    void learn(const Paragraph& paragraph);
    /// Between the texts of two lines; the upper one is with the blank at its end.
    Joint between(std::string_view above, std::string_view below) const;

private:
    Joint betweenLetters(char32_t last, bool hasBlank, char32_t next) const;

    std::unordered_set<std::size_t> compounds_;  // hashes, in lower case: "well-known"
    /// Lines with room for a part of the next word, less twice those that are full or end with a hyphen.
    int undividedEnds_ = 0;
    bool dividesWithOwnSign_ = false;  // with "‐", so that each "-" belongs to its word
    int koreanEnds_ = 0;               // lines that end with a Korean letter
    int koreanBlanks_ = 0;             // those that have a blank behind it
    int mixedBlanks_ = 0;  // how often East Asian and other letters have a blank between them, less the other times
};

}  // namespace folioport::docxrenderer
