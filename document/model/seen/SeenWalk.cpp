#include "document/model/seen/SeenWalk.h"

#include <algorithm>
#include <string>
#include <utility>
#include <vector>

#include "platform/text/utf8.h"

namespace folioport::document {
namespace {

using Words = std::vector<std::string>;

/// Without blanks and the signs that stand round a page number.
void addWords(Words& words, std::string_view text) {
    constexpr std::u32string_view ornaments = U" \t\u00A0-–—/|.()[]";
    std::string word;
    while (!text.empty()) {
        const char32_t character = takeCharacter(text);
        const bool isOrnament = ornaments.find(character) != ornaments.npos;
        if (!isOrnament) appendUtf8(word, character);
        if ((isOrnament || text.empty()) && !word.empty()) words.push_back(std::exchange(word, {}));
    }
}

void addWords(Words& words, const SeenStory& story) {
    constexpr std::size_t moreThanAPageNumber = 3;
    for (const SeenBlock& block : story) {
        if (const auto* paragraph = std::get_if<SeenParagraph>(&block)) {
            std::string text;
            for (const SeenPiece& piece : paragraph->pieces) {
                if (const auto* run = std::get_if<SeenText>(&piece.content)) text += run->text;
                if (std::holds_alternative<SeenPicture>(piece.content))
                    words.resize(words.size() + moreThanAPageNumber);
            }
            addWords(words, text);
        } else if (const auto* table = std::get_if<SeenTable>(&block)) {
            for (const std::vector<SeenStory>& row : table->cells)
                for (const SeenStory& cell : row) addWords(words, cell);
        } else {
            addWords(words, std::get<SeenBox>(block).story);
        }
    }
}

Words wordsOf(const SeenStory& story) {
    Words words;
    addWords(words, story);
    return words;
}

/// "Page 2 of 2", in any language.
bool isCountOfPages(const Words& shown, const Words& withoutNumbers) {
    return shown.size() == 4 && withoutNumbers == Words{shown[0], shown[2]};
}

/// The header or footer of the first page, else the usual one; empty when neither has more than a page number. Letter
/// shapes there are watermarks.
SeenStory marginStory(const RtfDocument& document, const TextItemContainer* ofFirstPage,
                      const TextItemContainer* usual) {
    for (const TextItemContainer* story : {ofFirstPage, usual}) {
        SeenContext context(document);
        context.showsLetterShapes = context.showsPageNumbers = false;
        const Words words = story ? wordsOf(StoryWalk::whole(context, *story)) : Words();
        if (words.empty()) continue;
        context.showsPageNumbers = true;
        SeenStory shown = StoryWalk::whole(context, *story);
        if (!isCountOfPages(wordsOf(shown), words)) return shown;
    }
    return {};
}

/// Puts the mark and one blank before the text of a note.
void beginWithMark(SeenStory& note, int number, const Shared<RtfCharProperty>& markProperty) {
    if (note.empty() || !std::holds_alternative<SeenParagraph>(note.front()))
        note.insert(note.begin(), SeenParagraph());
    SeenParagraph& first = std::get<SeenParagraph>(note.front());
    const auto isText = [](const SeenPiece& piece) { return std::holds_alternative<SeenText>(piece.content); };
    const auto text = std::ranges::find_if(first.pieces, isText);
    if (text != first.pieces.end()) {
        const char letter = std::get<SeenText>(text->content).text.front();
        if (letter != ' ' && letter != '\t') first.pieces.insert(first.pieces.begin(), {SeenText{" "}, text->property});
    }
    first.pieces.insert(first.pieces.begin(), {SeenNoteMark{number, true}, markProperty});
}

}  // namespace

void SeenWalk::beginSection(const RtfSectionProperty& section) {
    if (firstSection_) {
        if (section.Break != RtfSectionProperty::Continuous && section.Break != RtfSectionProperty::NextColumn)
            visitor_.newPage();
        return;
    }
    firstSection_ = section;
    if (section.TitlePage != 1) firstSection_->FirstHeader = firstSection_->FirstFooter = nullptr;
    visitor_.begin(section);
    const SeenStory header =
        marginStory(context_.document, firstSection_->FirstHeader.get(), section.DefaultHeader.get());
    if (!header.empty()) visitor_.header(header);
}

void SeenWalk::item(TextItem item) {
    const std::size_t noteCount = context_.notes.size();
    for (const SeenBlock& block : body_.walk(item)) visitor_.block(block);
    if (context_.notes.size() > noteCount || body_.hasOpenParagraph()) kept_.push_back(std::move(item));
}

void SeenWalk::finish() {
    for (const SeenBlock& block : body_.finish()) visitor_.block(block);
    // A note may add further ones.
    for (int number = 1; number <= std::ssize(context_.notes); ++number) {
        const RtfFootnote& note = *context_.notes[number - 1];
        SeenStory story = StoryWalk::whole(context_, note.Content);
        beginWithMark(story, number, note.Property);
        visitor_.note(number, story);
    }
    if (!firstSection_) return;
    const SeenStory footer =
        marginStory(context_.document, firstSection_->FirstFooter.get(), firstSection_->DefaultFooter.get());
    if (!footer.empty()) visitor_.footer(footer);
}

}  // namespace folioport::document
