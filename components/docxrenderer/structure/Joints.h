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

/// With blanks for its tabs.
std::string textOf(const Line& line);
/// With the blank that was drawn at its end, too.
std::string textWithEnd(const Line& line);
/// With a letter that is no capital.
bool beginsInsideSentence(std::string_view text);
/// With a small letter, so that it tells more than in a script without capitals.
bool beginsSmall(std::string_view text);
/// As the entry of an index, "amber, 131".
bool endsWithPageNumber(std::string_view text);
/// With a letter, a comma or a hyphen.
bool endsInsideSentence(std::string_view text);
/// Takes the last character off `text`; 0 when it is empty.
char32_t takeLastCharacter(std::string_view& text);

}  // namespace folioport::docxrenderer
