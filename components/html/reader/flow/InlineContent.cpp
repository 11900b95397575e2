#include "components/html/reader/flow/InlineContent.h"

#include <algorithm>
#include <utility>

#include "components/html/reader/formats/units.h"
#include "document/model/text/TextDirections.h"
#include "platform/text/utf8.h"

namespace folioport::html {

using namespace document;

namespace {

bool isBlank(unsigned char character) { return character <= ' '; }

bool isDigit(char32_t character) { return character >= '0' && character <= '9'; }

bool isLetterOrDigit(unsigned char character) {
    return isDigit(character) || ((character | 0x20) >= 'a' && (character | 0x20) <= 'z') || character >= 0x80;
}

/// Also an amount, as "$12" or "-$5".
bool beginsWord(std::string_view text) {
    if (isLetterOrDigit(text[0])) return true;
    text.remove_prefix(text[0] == '-');
    return text.size() > 1 && text[0] == '$' && isDigit(text[1]);
}

/// As in "Phone:" and "+49" or "(030)". Behind other words such a sign may belong to both, as in "n-1" and "open(2)".
bool beginsValue(std::string_view text) { return std::string_view("+-(#").find(text[0]) != std::string_view::npos; }

bool isSignBehindWord(char character) { return std::string_view(".,:;!?)").find(character) != std::string_view::npos; }

/// As a large initial, or the "×" in a number.
bool isLoneSign(std::string_view text) { return !isDigit(takeCharacter(text)) && text.empty(); }

bool hasBlankBetween(std::string_view before, std::string_view behind) {
    constexpr std::string_view unbrokenBlank = "\u00A0";
    return isBlank(before.back()) || before.ends_with(unbrokenBlank) || isBlank(behind.front()) ||
           behind.starts_with(unbrokenBlank);
}

/// Whether one ends or begins with a sign that belongs to the other, as a bracket or the "$" of an amount.
bool belongTogether(std::string_view before, std::string_view behind) {
    constexpr std::string_view opening = "([{$#@", closing = ")]}.,:;!?";
    return opening.find(before.back()) != opening.npos || closing.find(behind.front()) != closing.npos;
}

/// Single letters and signs that stand a little apart still belong to a word, as do the thousands of a number. Chinese
/// has no blanks.
bool mayBeOneWord(std::string_view before, std::string_view behind) {
    if (isLoneSign(before) || isLoneSign(behind) || (isDigit(before.back()) && isDigit(behind.front()))) return true;
    return takeCharacter(behind) >= firstSquareCharacter;
}

/// As the first part of "12:30" or "9,99".
bool endsInsideNumber(std::string_view text) {
    return text.size() > 1 && isSignBehindWord(text.back()) && isDigit(text[text.size() - 2]);
}

/// The style or the nearest around it whose letters are seen: where a page gives blanks no size, it parts words itself.
const ComputedStyle& showingLetters(const ComputedStyle& style) {
    const ComputedStyle* seen = &style;
    while (seen->hidesLetters() && seen->parent) seen = seen->parent;
    return *seen;
}

/// Unicode's characters that do to a plain text what the style does to an inline element.
std::string_view controlBefore(const ComputedStyle& style) {
    if (style.embedding == Embedding::plaintext) return "\u2068";
    if (style.embedding == Embedding::override) return style.rightToLeft ? "\u202E" : "\u202D";
    return style.rightToLeft ? "\u2067" : "\u2066";
}

std::string_view controlBehind(const ComputedStyle& style) {
    return style.embedding == Embedding::override ? "\u202C" : "\u2069";
}

/// What the item is to the directions of the text round it.
std::string_view textOf(const ParagraphItem& item) {
    if (const auto* text = std::get_if<RtfChar>(&item)) return text->Text;
    if (std::holds_alternative<std::unique_ptr<RtfShape>>(item) ||
        std::holds_alternative<std::unique_ptr<RtfMath>>(item))
        return "\uFFFC";
    const auto* special = std::get_if<RtfCharSpecial>(&item);
    return special && special->Kind == RtfCharSpecial::LineBreak ? "\n" : "";
}

RtfParagraph& appendLinkField(std::vector<ParagraphItem>& items, const std::string& instruction) {
    auto field = std::make_unique<RtfField>();
    std::get<RtfParagraph>(field->Instruction.emplace_back()).Items.emplace_back(RtfChar{instruction});
    RtfParagraph& result = std::get<RtfParagraph>(field->Result.emplace_back());
    items.emplace_back(std::move(field));
    return result;
}

}  // namespace

void InlineContent::addText(std::string_view text, const ComputedStyle& style, const Link& link) {
    if (style.keepsLineBreaks()) {
        for (std::size_t end; (end = text.find('\n')) != std::string_view::npos; text.remove_prefix(end + 1)) {
            addLine(text.substr(0, end), style, link);
            addLineBreak(style, link);
        }
    }
    addLine(text, style, link);
}

void InlineContent::addLine(std::string_view text, const ComputedStyle& style, const Link& link) {
    const bool collapses = !style.keepsBlanks();
    if (collapses) {
        collapseInto(collapsed_, text);
        text = collapsed_;
    }
    if (text.empty()) return;
    const Gap gap = std::exchange(gap_, {});
    if (isParted(gap, text, style)) addRun(" ", *gap.around, nullptr);
    addRun(text, style, link);
    const bool touchesWord = end_ >= End::word && gap.blanks < 1 && !gap.hasEdge;
    end_ = collapses && text.ends_with(' ') ? End::blank : endOf(text, touchesWord);
}

bool InlineContent::isParted(const Gap& gap, std::string_view text, const ComputedStyle& style) const {
    if (!gap.around || pieces_.empty() || !pieces_.back().style) return false;
    const std::string_view before = std::get<RtfChar>(pieces_.back().item).Text;
    if (hasBlankBetween(before, text)) return false;
    const bool isApart = gap.blanks >= 1 || (gap.hasEdge && !(isDigit(text[0]) && end_ == End::number));
    const bool beginsNext = beginsWord(text) || (end_ == End::label && beginsValue(text));
    if (isApart && end_ >= End::word && beginsNext) return true;

    const bool isLoneSignBefore = end_ < End::word && isSignBehindWord(before.back());
    if (isLoneSignBefore || belongTogether(before, text) || (gap.blanks < 1 && mayBeOneWord(before, text)))
        return false;
    constexpr double narrowBlank = 0.2;  // of the font's size
    return gap.margin >= narrowBlank * (pieces_.back().style->fontSize + style.fontSize) / 2;
}

/// A sign alone, as between the boxes of "2:1", ends no word.
InlineContent::End InlineContent::endOf(std::string_view text, bool touchesWord) {
    if (isLetterOrDigit(text.back())) return End::word;
    if (!isSignBehindWord(text.back()) || (text.size() == 1 && !touchesWord)) return End::content;
    if (endsInsideNumber(text)) return End::number;
    return text.back() == ':' ? End::label : End::word;
}

void InlineContent::collapseInto(std::string& collapsed, std::string_view text) const {
    collapsed.resize(text.size());
    char* end = collapsed.data();
    bool skipsBlanks = end_ < End::content;
    for (const char character : text) {
        const bool blank = isBlank(character);
        *end = blank ? ' ' : character;
        end += !(blank && skipsBlanks);
        skipsBlanks = blank;
    }
    collapsed.resize(end - collapsed.data());
}

/// As a character, a word processor would always show the soft hyphen.
void InlineContent::addRun(std::string_view text, const ComputedStyle& given, const Link& link) {
    const bool followsText = !pieces_.empty() && pieces_.back().style;
    const ComputedStyle& style = followsText ? showingLetters(given) : given;
    const Shared<RtfCharProperty>& format = formats_.runOf(style);
    constexpr std::string_view softHyphen = "\u00AD";
    for (std::size_t at; (at = text.find(softHyphen)) != std::string_view::npos;
         text.remove_prefix(at + softHyphen.size())) {
        add(RtfChar{std::string(text.substr(0, at)), format}, link, &style);
        add(RtfCharSpecial{.Kind = RtfCharSpecial::OptionalHyphen, .Property = format}, link);
    }
    if (!text.empty()) add(RtfChar{std::string(text), format}, link, &style);
}

void InlineContent::addLineBreak(const ComputedStyle& style, const Link& link) {
    endLine();
    add(RtfCharSpecial{.Kind = RtfCharSpecial::LineBreak, .Property = formats_.runOf(style)}, link);
}

void InlineContent::addObject(ParagraphItem object, const Link& link) {
    add(std::move(object), link);
    end_ = End::content;
}

void InlineContent::beginEmbedding(const ComputedStyle& style, const Link& link) {
    addControl(controlBefore(style), style, link);
}

void InlineContent::endEmbedding(const ComputedStyle& style, const Link& link) {
    addControl(controlBehind(style), style, link);
}

void InlineContent::addControl(std::string_view character, const ComputedStyle& style, const Link& link) {
    controls_.push_back({pieces_.size(), {RtfChar{std::string(character)}, link, &style, true}});
}

void InlineContent::add(ParagraphItem item, const Link& link, const ComputedStyle* style) {
    addBookmarks(!pieces_.empty() && pieces_.back().link == link ? link : nullptr);
    pieces_.push_back({std::move(item), link, style});
}

void InlineContent::addBookmarks(const Link& link) {
    for (const std::string& name : links_.takeWaitingBookmarks()) {
        pieces_.push_back({RtfBookmarkStart{name}, link});
        pieces_.push_back({RtfBookmarkEnd{name}, link});
    }
}

void InlineContent::endLine() {
    if (std::exchange(end_, End::lineStart) != End::blank) return;
    std::string& text = std::get<RtfChar>(pieces_.back().item).Text;
    text.pop_back();
    if (text.empty()) pieces_.pop_back();
}

bool InlineContent::isRightToLeft(const ComputedStyle& block) const {
    if (block.embedding != Embedding::plaintext) return block.rightToLeft;
    for (const Piece& piece : pieces_)
        if (const std::optional<bool> begins = beginsRightToLeft(textOf(piece.item))) return *begins;
    return block.rightToLeft;
}

bool InlineContent::hasRightToLeftText() const {
    return std::ranges::any_of(controls_, [](const Control& control) { return control.piece.style->rightToLeft; }) ||
           std::ranges::any_of(pieces_, [](const Piece& piece) { return hasRightToLeftLetter(textOf(piece.item)); });
}

std::vector<InlineContent::Piece> InlineContent::takeWithControls() {
    std::vector<Piece> all;
    auto control = controls_.begin();
    const auto addControls = [&](std::size_t lastPlace) {
        for (; control != controls_.end() && control->place <= lastPlace; ++control)
            all.push_back(std::move(control->piece));
    };
    for (std::size_t place = 0; place < pieces_.size(); ++place) {
        addControls(place);
        all.push_back(std::move(pieces_[place]));
    }
    addControls(std::string::npos);
    pieces_.clear();
    return all;
}

/// A word processor goes by the direction of a run wherever its characters have none of their own.
void InlineContent::splitByDirection(bool isRightToLeft) {
    std::vector<Piece> all = takeWithControls();
    std::string text;
    for (const Piece& piece : all) text += textOf(piece.item);
    const TextDirections directions(text, isRightToLeft);
    std::size_t place = 0;
    for (Piece& piece : all) {
        const std::string_view own = textOf(piece.item);
        const std::size_t next = place + own.size();
        if (!piece.style) {
            pieces_.push_back(std::move(piece));
        } else if (!piece.isControl || directions.needsControls()) {
            directions.split(own, place, [&](std::string_view part, bool isLeftwards) {
                pieces_.push_back({RtfChar{std::string(part), formats_.runOf(*piece.style, isLeftwards)}, piece.link});
            });
        }
        place = next;
    }
}

std::vector<ParagraphItem> InlineContent::take(bool isRightToLeft) {
    endLine();
    const auto* last = pieces_.empty() ? nullptr : std::get_if<RtfCharSpecial>(&pieces_.back().item);
    if (last && last->Kind == RtfCharSpecial::LineBreak) pieces_.pop_back();
    addBookmarks(nullptr);
    if (isRightToLeft || hasRightToLeftText()) splitByDirection(isRightToLeft);
    controls_.clear();

    RtfParagraph paragraph;
    RtfParagraph* receiver = &paragraph;
    Link link;
    for (Piece& piece : pieces_) {
        if (piece.link != link) {
            link = piece.link;
            receiver = link ? &appendLinkField(paragraph.Items, *link) : &paragraph;
        }
        receiver->AddItem(std::move(piece.item));
    }
    pieces_.clear();
    return std::move(paragraph.Items);
}

}  // namespace folioport::html
