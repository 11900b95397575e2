#pragma once

#include <memory>

#include "components/layout/text/ParagraphText.h"

struct UBreakIterator;

namespace folioport::layout {

bool hasEastAsianLetters(std::string_view text);

/// Finds where a line may break. Text in alphabets needs no more than a look at two characters; for scripts without
/// blanks ICU is asked, whose iterator is made at its first use.
class BreakPoints {
public:
    void mark(ParagraphText& text);

private:
    void markByIcu(ParagraphText& text);

    std::unique_ptr<UBreakIterator, void (*)(UBreakIterator*)> iterator_{nullptr, nullptr};
};

}  // namespace folioport::layout
