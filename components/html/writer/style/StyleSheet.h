#pragma once

#include <map>
#include <set>
#include <string>
#include <unordered_map>
#include <vector>

#include "components/html/writer/style/BoxLook.h"
#include "components/html/writer/style/TextLooks.h"

namespace folioport::html::writer {

/// A paragraph style as its rules have it.
struct BlockStyle {
    std::string name;
    std::string className;  // empty for the usual style
    const TextLook* text;
    BoxLook box;
};

/// All that the start tag of a paragraph follows from.
struct BlockTag {
    std::string_view element;
    document::Shared<document::RtfParagraphProperty> property;
    const TextLook* text;
    BoxPlace place;
    bool turnsDirection;  // against that of the element round it
};

/// Collects the rules of a page. Every kind of paragraph starts from the usual style, and each further rule says only
/// what differs from that.
class StyleSheet {
public:
    /// The document's tables are complete.
    StyleSheet(const document::RtfDocument& document, TextLooks& looks, Ink ink);

    const BlockStyle& usualStyle() const { return usual_; }
    const BlockStyle& styleOf(const document::RtfParagraphProperty& property);
    const std::string& startTag(const BlockTag& tag);
    /// The attribute that gives an element the declarations, by a class that all equal elements share. `part` may
    /// choose something inside the element, as ">li" does.
    const std::string& sharedClass(std::string_view element, const Declarations& declarations,
                                   std::string_view part = {});
    /// For what holds blocks. Their rules leave out the usual colour of text, so the ground brings it along.
    void declareGround(Declarations& declarations, std::string_view color) const;
    /// Sees all markup of the page; then shareStyles() makes a rule of each `style` attribute that repeats.
    void countStyles(std::string_view markup);
    void shareStyles();
    /// The markup with the classes of those rules in place of the attributes.
    std::string withSharedStyles(std::string_view markup) const;
    /// Adds a rule unless it is there. Its text outlives the sheet.
    void require(std::string_view rule) { required_.insert(rule); }
    /// Adds one for windows as narrow as a phone's.
    void requireOnPhone(std::string_view rule) { requiredOnPhone_.insert(rule); }

    std::string text() const;

private:
    using TagKey = std::tuple<std::string_view, const void*, const TextLook*, BoxPlace, bool>;
    struct RepeatedStyle {
        int uses = 0;
        std::string className;  // empty for one that stays an attribute
    };
    using RepeatedStyles = std::map<std::string, RepeatedStyle, std::less<>>;
    struct KnownTag {
        document::Shared<document::RtfParagraphProperty> property;  // keeps its address from being used again
        std::string text;
    };

    BlockStyle makeStyle(const document::RtfParagraphStyle* style, std::string className);
    /// Adds what differs from `given`.
    void declare(Declarations& declarations, const TextLook& text, const BoxLook& box, const TextLook& givenText,
                 const BoxLook& givenBox, bool isRightToLeft = false) const;
    std::string freeClassName(std::string_view styleName);
    std::string makeStartTag(const BlockTag& tag);
    void addRule(std::string_view element, const BlockStyle& style);
    std::string usualRule() const;

    const document::RtfDocument& document_;
    TextLooks& looks_;
    Ink ink_;
    BlockStyle usual_;
    std::unordered_map<const document::RtfParagraphStyle*, BlockStyle> styles_;
    /// With the count of styles that wanted each. The first two have rules of their own.
    std::unordered_map<std::string, int> classNames_{{"out", 1}, {"wide", 1}};
    std::set<std::string_view> elements_{"p"};
    std::set<std::pair<std::string_view, const BlockStyle*>> ruled_;
    std::map<TagKey, KnownTag> tags_;
    std::unordered_map<std::string, std::string> sharedClasses_;
    RepeatedStyles repeatedStyles_;
    std::vector<RepeatedStyles::pointer> inOrder_;  // of their first uses
    std::set<std::string_view> required_, requiredOnPhone_;
    std::string rules_;
};

}  // namespace folioport::html::writer
