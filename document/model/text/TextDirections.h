#pragma once

#include <algorithm>
#include <optional>
#include <string_view>

#include "interfaces/IKwTextDirections.h"

namespace folioport::document {

/// Whether there is a letter of a script that runs from right to left, as Hebrew and Arabic do.
bool hasRightToLeftLetter(std::string_view text);
/// Of the first letter; none without letters.
std::optional<bool> beginsRightToLeft(std::string_view text);
bool isMostlyRightToLeft(std::string_view text);

/// How the parts of a paragraph run. Word processors go by the direction of a run wherever its characters have none of
/// their own, so the runs of a document must say it. Text from left to right costs nothing: only other text loads ICU.
class TextDirections {
public:
    /// All runs from left to right.
    TextDirections() = default;
    /// `paragraph` is its whole text, with a line feed for a line break and U+FFFC for a picture.
    TextDirections(std::string_view paragraph, bool isRightToLeft);
    /// A line whose format has no directions. One that begins with a Latin word, or has no letters, runs as most of the
    /// text around it.
    static TextDirections ofLine(std::string_view line, bool isTextRightToLeft);

    bool isRightToLeft() const { return isRightToLeft_; }
    /// Whether the paragraph's embeddings, overrides and isolates change what is seen.
    bool needsControls() const { return resolved_.needsControls; }

    /// Calls `take(part, isRightToLeft)` for each part of `text`, which stands at `place` in the paragraph.
    template <class Take>
    void split(std::string_view text, std::size_t place, Take&& take) const {
        auto run = std::ranges::upper_bound(resolved_.runs, place, {}, &IKwTextDirections::Run::end);
        for (; run != resolved_.runs.end() && run->end < place + text.size(); ++run) {
            take(text.substr(0, run->end - place), run->isRightToLeft);
            text.remove_prefix(run->end - place);
            place = run->end;
        }
        if (!text.empty()) take(text, run != resolved_.runs.end() && run->isRightToLeft);
    }

private:
    bool isRightToLeft_ = false;
    IKwTextDirections::Paragraph resolved_;
};

}  // namespace folioport::document
