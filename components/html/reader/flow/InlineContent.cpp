#include "components/html/reader/flow/InlineContent.h"

#include <algorithm>

namespace folioport::html {

using namespace document;

namespace {

bool isBlank(unsigned char character) { return character <= ' '; }
bool isLatinLetter(char byte) { return (byte | 0x20) >= 'a' && (byte | 0x20) <= 'z'; }
/// The first bytes of Hebrew, Arabic and their neighbours in Unicode.
bool beginsLeftwardLetter(unsigned char byte) { return byte >= 0xD6 && byte <= 0xDF; }

RtfParagraph& appendLinkField(std::vector<ParagraphItem>& items, const std::string& instruction) {
    auto field = std::make_unique<RtfField>();
    std::get<RtfParagraph>(field->Instruction.emplace_back()).Items.emplace_back(RtfChar{instruction});
    RtfParagraph& result = std::get<RtfParagraph>(field->Result.emplace_back());
    items.emplace_back(std::move(field));
    return result;
}

}  // namespace

void InlineContent::addText(std::string_view text, const ComputedStyle& style, const Link& link) {
    if (style.whiteSpace != WhiteSpace::collapse) {
        for (std::size_t end; (end = text.find('\n')) != std::string_view::npos; text.remove_prefix(end + 1)) {
            addLine(text.substr(0, end), style, link);
            addLineBreak(style, link);
        }
    }
    addLine(text, style, link);
}

void InlineContent::addLine(std::string_view text, const ComputedStyle& style, const Link& link) {
    const bool collapses = style.whiteSpace != WhiteSpace::keep;
    if (collapses) {
        collapseInto(collapsed_, text);
        text = collapsed_;
    }
    if (text.empty()) return;
    const Formats::Runs& runs = formats_.runsOf(style);
    if (style.rightToLeft) {
        addByDirection(text, runs, link);
    } else {
        addRun(text, runs.plain, link);
    }
    end_ = collapses && text.ends_with(' ') ? End::blank : End::content;
}

void InlineContent::collapseInto(std::string& collapsed, std::string_view text) const {
    collapsed.resize(text.size());
    char* end = collapsed.data();
    bool skipsBlanks = end_ != End::content;
    for (const char character : text) {
        const bool blank = isBlank(character);
        *end = blank ? ' ' : character;
        end += !(blank && skipsBlanks);
        skipsBlanks = blank;
    }
    collapsed.resize(end - collapsed.data());
}

/// A word processor would turn round the order of Latin words in a run that goes from right to left.
void InlineContent::addByDirection(std::string_view text, const Formats::Runs& runs, const Link& link) {
    while (!text.empty()) {
        const auto latin = std::ranges::find_if(text, isLatinLetter);
        auto latinEnd = std::find_if(latin, text.end(), beginsLeftwardLetter);
        while (latinEnd != latin && isBlank(latinEnd[-1])) --latinEnd;
        addRun({text.begin(), latin}, runs.leftwards, link);
        addRun({latin, latinEnd}, runs.plain, link);
        text = {latinEnd, text.end()};
    }
}

/// As a character, a word processor would always show the soft hyphen.
void InlineContent::addRun(std::string_view text, const Shared<RtfCharProperty>& format, const Link& link) {
    constexpr std::string_view softHyphen = "\u00AD";
    for (std::size_t at; (at = text.find(softHyphen)) != std::string_view::npos;
         text.remove_prefix(at + softHyphen.size())) {
        add(RtfChar{std::string(text.substr(0, at)), format}, link);
        add(RtfCharSpecial{.Kind = RtfCharSpecial::OptionalHyphen, .Property = format}, link);
    }
    if (!text.empty()) add(RtfChar{std::string(text), format}, link);
}

void InlineContent::addLineBreak(const ComputedStyle& style, const Link& link) {
    endLine();
    add(RtfCharSpecial{.Kind = RtfCharSpecial::LineBreak, .Property = formats_.runsOf(style).plain}, link);
}

void InlineContent::addPicture(std::unique_ptr<RtfShape> picture, const Link& link) {
    add(std::move(picture), link);
    end_ = End::content;
}

void InlineContent::add(ParagraphItem item, const Link& link) {
    addBookmarks(!pieces_.empty() && pieces_.back().link == link ? link : nullptr);
    pieces_.push_back({std::move(item), link});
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

std::vector<ParagraphItem> InlineContent::take() {
    endLine();
    const auto* last = pieces_.empty() ? nullptr : std::get_if<RtfCharSpecial>(&pieces_.back().item);
    if (last && last->Kind == RtfCharSpecial::LineBreak) pieces_.pop_back();
    addBookmarks(nullptr);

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
