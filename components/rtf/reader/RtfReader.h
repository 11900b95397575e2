#pragma once

#include <cstdint>
#include <filesystem>
#include <functional>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "components/common/formats/ScratchFolder.h"
#include "components/rtf/modelNames.h"
#include "components/rtf/reader/FormatMemory.h"
#include "components/rtf/reader/RtfAbstractReader.h"
#include "components/rtf/reader/RtfLex.h"
#include "components/rtf/reader/TextCollector.h"
#include "document/model/RtfDocument.h"
#include "platform/text/CodePage.h"

namespace folioport::rtf {

/// Reads an RTF file: fills the tables of the document and hands the body over item by item.
///
/// The tokens of each group go to a destination reader, which may start another one for a group inside. The formatting
/// in force belongs to the group and ends with it.
class RtfReader {
public:
    struct ReaderState {
        Shared<RtfCharProperty> character;
        Shared<RtfParagraphProperty> paragraph;
        Shared<RtfRowProperty> row;    // `\trowd` to `\row`
        Shared<RtfCellProperty> cell;  // up to its `\cellx`
        Shared<RtfOldList> oldList;
        std::int32_t fallbackLength = 1;  // `\ucN`
        bool deleted = false;             // text that change tracking has taken out
        bool inContents = false;          // in the result of a table of contents
    };

    /// What `\formfield` says of a field without a result.
    struct FormField {
        Number value;  // the state of a check box, or the place of the chosen entry
        std::vector<std::string> entries;
    };

    /// `progress` is told the share of the file that was read, in millionths, at each percent and each megabyte; it may
    /// throw to end the reading. Pictures and objects become files in `scratch`.
    RtfReader(RtfDocument& document, ItemReceiver& receiver, const std::filesystem::path& file,
              common::ScratchFolder& scratch, std::function<void(std::int32_t)> progress);

    void Load();

    // For destination readers.

    /// Gives the current group to `sub`, unless the word that is being executed isn't the first in it. False when `sub`
    /// has read nothing.
    bool StartSubReader(RtfAbstractReader& sub);
    /// Drops the rest of the current group, on the same condition.
    bool Skip();

    ReaderState& state() { return states_.back(); }
    RtfDocument& document() { return document_; }
    ItemReceiver& receiver() { return receiver_; }
    DataFile newDataFile() { return DataFile(scratch_.newFile(), true); }

    void setCharacterWord(const Word& word, Number parameter);
    /// `change(paragraph)` does what the word says, and always the same for one word in one `context`.
    template <class Change>
    void changeParagraph(const Word& word, Number parameter, std::uint32_t context, Change&& change) {
        paragraphMemory_.apply(state().paragraph, word, parameter, context, change);
    }
    void setPlain();
    void setPard() { state().paragraph = defaultParagraph_; }

    /// Border words belong to the border that was named last, wherever that was.
    void selectBorder(const Word& word) { border_ = &word; }
    void setBorderWord(const Word& word, Number parameter);

    /// Fonts, their character sets or the document's one have changed.
    void forgetCodePages() { codePages_.clear(), lastPage_ = nullptr; }
    void setDefaultFont(Number font);
    /// Text is read in this page, whatever its font; null ends that.
    void fixCodePage(const CodePage* page) { fixedPage_ = page; }
    const CodePage& codePageOf(const RtfFont* font) const;

    /// Tables and destinations lie in each other up to a limit; these count the tables.
    std::int64_t nestingLeft() const { return mostNesting - nesting_; }
    void addNesting(std::int64_t change) { nesting_ += change; }

    RtfSectionProperty section;                                // of the section being read
    RtfCharSpecial::KindCode noteMark = RtfCharSpecial::None;  // what `\chftn` stands for, inside a note
    FormField formField;                                       // the last one
    Shared<RtfCharProperty> linkStyle;                         // doesn't show in a table of contents

private:
    static constexpr std::int64_t mostNesting = 200;
    static constexpr std::size_t mostStates = 10000;

    void parse(RtfAbstractReader& destination);
    void executeWord(RtfAbstractReader& destination, const RtfToken& token);
    bool executeTextWord(const Word& word, Number parameter);
    void flushText(RtfAbstractReader& destination);
    void changeCharacter(Shared<RtfCharProperty>& character, const Word& word, Number parameter);
    bool repeatsLinkStyle(const Word& word, Number parameter);
    void pushState();
    void popState();
    void reportProgress();
    const CodePage& codePage();

    RtfDocument& document_;
    ItemReceiver& receiver_;
    RtfLex lexer_;
    common::ScratchFolder& scratch_;
    std::function<void(std::int32_t)> progress_;
    std::uint64_t nextReport_;

    std::vector<ReaderState> states_{1};
    std::size_t depth_ = 0;  // open groups; the deepest share one state
    std::int64_t nesting_ = 0;
    TextCollector text_;
    bool ignorable_ = false;     // the last token was `\*`
    bool atGroupStart_ = false;  // no word has come since the last "{"
    bool opensGroup_ = false;    // the same, for the word that is being executed
    bool skipsNextGroup_ = false;

    FormatMemory<RtfCharProperty> characterMemory_{lexer_.size()};
    FormatMemory<RtfParagraphProperty> paragraphMemory_{lexer_.size()};
    Shared<RtfCharProperty> plain_;
    Shared<RtfParagraphProperty> defaultParagraph_;
    const Word* border_;

    std::unordered_map<std::int64_t, const CodePage*> codePages_;  // by font
    Number lastFont_;
    const CodePage* lastPage_ = nullptr;
    const CodePage* fixedPage_ = nullptr;
};

}  // namespace folioport::rtf
