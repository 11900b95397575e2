/*
 * Turns the tokens of an RTF file into calls on nested destination readers, with the state of open
 * groups on a stack. Load() starts with the body; a destination that meets a word opening a group
 * of its own can hand it to StartSubReader(), which runs the same token loop until that group
 * closes. Text gathers in text_ and reaches the destination just before a brace or a word the
 * destination has to see, while the state it was written under still holds. Flags left by one
 * token decide how the next word or group is taken.
 */
#include "components/rtf/reader/RtfReader.h"

#include <algorithm>
#include <utility>

#include "components/rtf/reader/destinations/RtfNormalReader.h"
#include "components/rtf/words/characterSets.h"
#include "components/rtf/words/fields.h"
#include "interfaces/ProgressListener.h"
#include "platform/text/CodePage.h"

namespace folioport::rtf {

RtfReader::RtfReader(RtfDocument& document, ItemReceiver& receiver, const std::filesystem::path& file,
                     common::ScratchFolder& scratch, std::function<void(std::int32_t)> progress)
    : document_(document),
      receiver_(receiver),
      lexer_(file),
      scratch_(scratch),
      progress_(std::move(progress)),
      border_(findWord("chbrdr")) {
    // Nothing is read yet, so this reports nothing and only sets nextReport_.
    reportProgress();
    states_.reserve(64);
    document_.Property.WidowControl = 0;  // until `\widowctrl`
    plain_.edit().SetDefaultRtf();
    RtfParagraphProperty& paragraph = defaultParagraph_.edit();
    paragraph.SetDefaultRtf();
    paragraph.AutoSpaceLetters = paragraph.AutoSpaceDigits = 0;  // until `\aspalpha` and `\aspnum`
    // The outermost state gets the finished defaults; groups inherit them through the copy that
    // pushState() makes.
    state().character = plain_;
    state().paragraph = defaultParagraph_;
}

void RtfReader::Load() {
    RtfNormalReader body(*this);
    // The first token, the file's opening brace, is dropped, and pushState() stands in for it, so
    // that the matching brace ends parse().
    lexer_.NextToken();
    pushState();
    parse(body);
}

// The one token loop: it ends with the group that it is called in.
void RtfReader::parse(RtfAbstractReader& destination) {
    // The group of this destination is open already. Inner groups that no sub-reader takes only
    // raise and lower depth_ within this loop.
    const std::size_t ownDepth = depth_;
    while (true) {
        if (lexer_.position() >= nextReport_) reportProgress();
        const RtfToken token = lexer_.NextToken();
        switch (token.type) {
            case RtfToken::Text:
                if (destination.takesBytes) {
                    destination.executeBytes(token.text);
                } else {
                    text_.addBytes(token.text, codePage());
                }
                break;
            case RtfToken::Binary: destination.executeBinary(token.text); break;
            case RtfToken::Word: executeWord(destination, token); break;
            case RtfToken::Ignorable: ignorable_ = true; break;
            case RtfToken::GroupStart:
                // Before the state changes, since the destination may look at state() for the text
                // it gets.
                flushText(destination);
                pushState();
                // skipGroup() leaves the closing brace as the next token, so the state pushed
                // above is popped as usual.
                if (std::exchange(skipsNextGroup_, false)) lexer_.skipGroup();
                break;
            case RtfToken::GroupEnd:
                flushText(destination);
                // Before popState(), so that ExitReader() still finds the state of its group.
                if (depth_ == ownDepth) destination.ExitReader();
                popState();
                if (depth_ < ownDepth) return;
                break;
            case RtfToken::Eof:
                flushText(destination);
                destination.ExitReader();
                // The lexer goes on giving Eof, so each enclosing parse() ends in the same way,
                // without its states being popped.
                return;
        }
    }
}

void RtfReader::executeWord(RtfAbstractReader& destination, const RtfToken& token) {
    // Both flags hold for one word only. `\*` leaves atGroupStart_ alone, so in `{\*\word` the
    // word still opens the group.
    const bool ignorable = std::exchange(ignorable_, false);
    opensGroup_ = std::exchange(atGroupStart_, false);
    const Word* word = findWord(token.id);
    if (!word) {
        if (ignorable) {
            lexer_.skipGroup();
        } else if (token.text.find("brdr") != std::string_view::npos) {
            // An unknown border: setBorderWord() drops the words that describe it, rather than
            // give them to the border named before.
            border_ = nullptr;
        }
        return;
    }
    if (executeTextWord(*word, token.parameter)) return;

    flushText(destination);
    const std::size_t depth = depth_;
    // A changed depth means that a sub-reader has consumed the whole group. The word is then done
    // with, whatever the result, and skipping now would hit the group outside.
    if (destination.ExecuteCommand(*word, token.parameter) || depth_ != depth) return;
    if (word->in(Table::Character)) {
        setCharacterWord(*word, token.parameter);
    } else if (ignorable) {
        lexer_.skipGroup();
    }
}

// Words that stand for text, or say how it is written, mean the same in all destinations.
bool RtfReader::executeTextWord(const Word& word, Number parameter) {
    if (word.table == Table::Text) {
        text_.addWord(textWords[word.field].text);
        return true;
    }
    if (word.table == Table::Special) {
        const SpecialCharacter& special = specialCharacters[word.field];
        if (special.kind <= RtfCharSpecial::Tab) text_.endFallback();
        if (special.kind == RtfCharSpecial::Tab || special.xml.starts_with("<w:t>")) {
            text_.addWord(special.text);
            return true;
        }
        // If true, the destination never sees the word.
        return text_.skipWord();
    }
    if (word.table != Table::Other) return false;
    switch (word.id) {
        case "u"_word:
            // Units above 32767 are written as negative numbers, and the cast brings them back:
            // -3913 becomes 65536 - 3913 = 61623.
            if (parameter.has_value()) text_.addUnit(static_cast<std::uint16_t>(*parameter), state().fallbackLength);
            return true;
        case "uc"_word:
            // False without a number too, as an empty optional is less than any value.
            if (parameter >= 0) state().fallbackLength = static_cast<std::int32_t>(*parameter);
            return true;
        case "upr"_word:  // its first group says in bytes what the second one, `\ud`, says in Unicode
            skipsNextGroup_ = opensGroup_;
            return true;
        case "ud"_word:
        case "bin"_word: return true;
        case "par"_word:
        case "cell"_word:
        case "nestcell"_word:
        case "row"_word:
        case "nestrow"_word:
        case "sect"_word: text_.endFallback(); return false;
        default: return false;
    }
}

void RtfReader::flushText(RtfAbstractReader& destination) {
    if (text_.empty()) return;
    destination.ExecuteText(text_.text());
    text_.clear();
}

// False if the word doesn't open its group, or if the nesting is used up, when the group is
// skipped up to its brace. After true the group is closed and popped, so state() is that of the
// group around it. Each level is a recursion of parse(), which is why there is a limit.
bool RtfReader::StartSubReader(RtfAbstractReader& sub) {
    if (!opensGroup_) return false;
    if (nestingLeft() <= 0) {
        lexer_.skipGroup();
        return false;
    }
    ++nesting_;
    sub.enterReader();
    parse(sub);
    --nesting_;
    return true;
}

bool RtfReader::Skip() {
    if (opensGroup_) lexer_.skipGroup();
    return opensGroup_;
}

void RtfReader::pushState() {
    // From mostStates on, groups share the topmost state, so what they change outlasts them.
    // depth_ counts on regardless, and popState() compares the old depth to remove just what was
    // added here.
    if (++depth_ < mostStates) states_.push_back(state());
    text_.endFallback();
    atGroupStart_ = true;
    ignorable_ = false;
}

void RtfReader::popState() {
    if (depth_-- < mostStates) states_.pop_back();
    text_.endFallback();
    atGroupStart_ = false;
    ignorable_ = false;
    skipsNextGroup_ = false;
}

void RtfReader::reportProgress() {
    constexpr std::uint64_t megabyte = 1024 * 1024;
    const std::uint64_t position = lexer_.position();
    if (position > 0 && position < lexer_.size())
        progress_(static_cast<std::int32_t>(static_cast<double>(position) / static_cast<double>(lexer_.size()) *
                                            wholeProgress));
    // A step is a hundredth of the file, but at most a megabyte: half a megabyte for 50 MB, one
    // megabyte for 500 MB. The lower bound of 1 moves the mark on in files of less than 100 bytes.
    nextReport_ = position + std::clamp<std::uint64_t>(lexer_.size() / 100, 1, megabyte);
}

void RtfReader::setCharacterWord(const Word& word, Number parameter) {
    if (!state().inContents || !repeatsLinkStyle(word, parameter)) changeCharacter(state().character, word, parameter);
}

void RtfReader::changeCharacter(Shared<RtfCharProperty>& character, const Word& word, Number parameter) {
    characterMemory_.apply(character, word, parameter, 0,
                           [&](Shared<RtfCharProperty>& changed) { ParseCharPropertyWord(changed, word, parameter); });
}

// Text names its style, and then says all that the style does.
bool RtfReader::repeatsLinkStyle(const Word& word, Number parameter) {
    // Without the first test, text with no style would match a link style that has none, since two
    // empty optionals are equal.
    if (!linkStyle->CharStyle.has_value() || state().character->CharStyle != linkStyle->CharStyle) return false;
    // Tries the word on a copy: if that still equals the link style, the word adds nothing to it
    // and setCharacterWord() drops it.
    Shared<RtfCharProperty> style = linkStyle;
    changeCharacter(style, word, parameter);
    return style == linkStyle;
}

void RtfReader::setPlain() {
    state().character = plain_;
    state().deleted = false;
}

// border_ tells which border is meant: its table selects the object, its field the member in it.
// Section borders lie outside state(), so the end of a group doesn't undo them.
void RtfReader::setBorderWord(const Word& word, Number parameter) {
    if (!border_) return;
    const std::uint8_t field = border_->field;
    switch (border_->table) {
        case Table::CharacterBorder:
            characterMemory_.apply(state().character, word, parameter, field, [&](Shared<RtfCharProperty>& character) {
                ParseBorderWord(character.edit().*characterBorders[field].member, word, parameter);
            });
            break;
        case Table::ParagraphBorder:
            changeParagraph(word, parameter, field, [&](Shared<RtfParagraphProperty>& paragraph) {
                ParseBorderWord(paragraph.edit().*paragraphBorders[field].member, word, parameter);
            });
            break;
        case Table::RowBorder: ParseBorderWord(state().row.edit().*tableBorders[field].member, word, parameter); break;
        case Table::CellBorder: ParseBorderWord(state().cell.edit().*cellBorders[field].member, word, parameter); break;
        case Table::SectionBorder: ParseBorderWord(section.*sectionBorders[field].member, word, parameter); break;
        default: break;
    }
}

void RtfReader::setDefaultFont(Number font) {
    plain_.edit().Font = font;
    // The current state was copied from plain_ earlier and doesn't follow its change; a font set
    // meanwhile stays.
    if (!state().character->Font.has_value()) state().character.edit().Font = font;
    forgetCodePages();
}

const CodePage& RtfReader::codePage() {
    if (fixedPage_) return *fixedPage_;
    const Number font = state().character->Font;
    // lastPage_ is tested as well, because at first an absent font could equal lastFont_ with no
    // page found yet.
    if (!lastPage_ || font != lastFont_) {
        // Text without a font is kept under -1. The reference is to the map's own entry, so
        // filling it below stores the page for next time.
        const CodePage*& page = codePages_[font.value_or(-1)];
        if (!page) page = &codePageOf(document_.Fonts.GetFont(font));
        lastPage_ = page;
        lastFont_ = font;
    }
    return *lastPage_;
}

// Asks the font's character set, then the font's own page, then the document, and takes 1252 if
// none gives a positive number. A font with neither, in a document whose AnsiCodePage is 1251,
// gets 1251.
const CodePage& RtfReader::codePageOf(const RtfFont* font) const {
    std::int64_t number = 0;     // the document's own
    constexpr int utf8 = 65001;  // no character set stands for it
    // A font whose page is 65001 keeps it, even if it names a character set as well.
    if (font && font->CharacterSet.has_value() && font->CodePage != utf8)
        number = CharsetToCodepage(font->CharacterSet);
    if (font && number == 0) number = font->CodePage.value_or(0);
    if (number <= 0) {
        switch (document_.Property.CharacterSet.value_or(0)) {
            case RtfDocumentProperty::Macintosh: number = 10000; break;
            case RtfDocumentProperty::Pc437: number = 437; break;
            case RtfDocumentProperty::Pc850: number = 850; break;
            default: number = document_.Property.AnsiCodePage.value_or(0); break;
        }
    }
    return CodePage::of(number > 0 ? static_cast<int>(number) : 1252);
}

}  // namespace folioport::rtf
