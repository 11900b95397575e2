/*
 * Collects the name of a bookmark from the text of its group and, when the group ends, hands the
 * bookmark to the builder of the text round it. Start and end become separate items at their own
 * places in the text, tied together by the name.
 */
#pragma once

#include "components/rtf/reader/ParagraphContentBuilder.h"

namespace folioport::rtf {

/// Reads `\bkmkstart` and puts the bookmark into the text round it.
class BookmarkStartReader final : public RtfAbstractReader {
public:
    BookmarkStartReader(RtfReader& reader, ParagraphContentBuilder& builder)
        : RtfAbstractReader(reader), builder_(builder) {}

    bool ExecuteCommand(const Word& word, Number parameter) override {
        switch (word.id) {
            case "bkmkcolf"_word: bookmark_.FirstColumn = parameter; return true;
            case "bkmkcoll"_word: bookmark_.LastColumn = parameter; return true;
            default: return false;
        }
    }
    // A name may come in several pieces, so each is appended.
    void ExecuteText(std::string_view text) override { bookmark_.Name += text; }
    // The bookmark is moved out here, so a reader serves for one group.
    void ExitReader() override { builder_.AddItem(std::move(bookmark_)); }

private:
    // Held by reference: the builder has to live until ExitReader() has run.
    ParagraphContentBuilder& builder_;
    RtfBookmarkStart bookmark_;
};

/// The same for `\bkmkend`.
class BookmarkEndReader final : public RtfAbstractReader {
public:
    BookmarkEndReader(RtfReader& reader, ParagraphContentBuilder& builder)
        : RtfAbstractReader(reader), builder_(builder) {}

    void ExecuteText(std::string_view text) override { bookmark_.Name += text; }
    void ExitReader() override { builder_.AddItem(std::move(bookmark_)); }

private:
    ParagraphContentBuilder& builder_;
    RtfBookmarkEnd bookmark_;
};

}  // namespace folioport::rtf
