#pragma once

#include <array>
#include <functional>
#include <map>
#include <optional>
#include <tuple>
#include <unordered_map>
#include <utility>
#include <vector>

#include "components/html/css/ComputedStyle.h"
#include "interfaces/IKwLetterWidths.h"
#include "platform/object/Ref.h"

namespace folioport::html {

/// The widths of letters in the fonts of a page. Those of the Latin ones in Times New Roman, Arial and Courier New are
/// known, all others have to be read, once in a process.
class LetterWidths {
public:
    enum class Precision { roughly, exactly };

    class Font {
    public:
        /// As shares of the font's size; negative for what isn't known.
        using Source = std::function<std::vector<float>(std::u32string_view characters)>;

        Font(Source source, bool& hasGuessed);

        float widthOf(char32_t character) {
            return character < ascii_.size() ? ascii_[character] : widthOfOther(character);
        }

    private:
        float widthOfOther(char32_t character);

        Source source_;
        bool& hasGuessed_;
        std::array<float, 0x7F> ascii_{};
        std::unordered_map<char32_t, float> others_;
    };

    /// That of the style, or a known one that is like it. Styles must live on.
    Font& fontOf(const ComputedStyle& style, Precision precision);
    void forgetGuesses() { hasGuessed_ = false; }
    /// Whether another font has been given since then, or a width that it doesn't have.
    bool hasGuessed() const { return hasGuessed_; }

private:
    struct Choice {
        Font* font;
        bool isGuess;
    };
    using Key = std::tuple<std::string_view, FontKind, bool, bool>;

    Choice choose(const ComputedStyle& style, Precision precision);
    Font::Source readingSource(const ComputedStyle& style);

    std::optional<Ref<IKwLetterWidths>> reader_;  // none before the first question
    std::map<Key, Font> fonts_;
    std::unordered_map<const ComputedStyle*, Choice> choices_[2];  // by the precision
    bool hasGuessed_ = false;
};

}  // namespace folioport::html
