#pragma once

#include <cmath>
#include <memory>
#include <optional>
#include <string>
#include <unordered_map>

#include "components/html/css/values.h"

namespace folioport::html {

/// Custom properties, as "--accent", with their values as the sheet writes them: those of one element, then those
/// around it. Nothing is copied from the outer ones, as thousands of elements may add to thousands of variables.
struct Variables {
    std::unordered_map<std::string, std::string> own;
    std::shared_ptr<const Variables> outer;
    int depth = 0;  // how many lie around it

    /// Null for an unknown name.
    const std::string* find(const std::string& name) const {
        for (const Variables* scope = this; scope; scope = scope->outer.get()) {
            if (const auto found = scope->own.find(name); found != scope->own.end()) return &found->second;
        }
        return nullptr;
    }
};
inline const auto noVariables = std::make_shared<const Variables>();

/// What an element has from its parent unless a rule says otherwise.
struct InheritedProperties {
    FontFamily fontFamily;
    float fontSize = 12;  // points
    float rootFontSize = 12;
    bool bold = false;
    bool italic = false;
    bool smallCaps = false;
    bool upperCase = false;
    std::optional<Color> color;  // none while the page names none
    TextAlign textAlign = TextAlign::start;
    bool alignsBlocks = false;  // not the text in tables, as "center" and "align" do
    Length textIndent;
    LineHeight lineHeight;
    WhiteSpace whiteSpace = WhiteSpace::collapse;
    bool rightToLeft = false;
    bool isHidden = false;      // "visibility"; an element inside may be seen again
    bool turnsPictures = true;  // "image-orientation"
    ListMarker listMarker;
    std::shared_ptr<const Variables> variables = noVariables;  // all that hold here

    /// Whether letters have no size or stand outside of the window, as those behind a logo do.
    bool hidesLetters() const { return fontSize == 0 || std::abs(textIndent.resolve(windowWidth)) >= windowWidth; }
    bool keepsBlanks() const { return whiteSpace == WhiteSpace::verbatim || whiteSpace == WhiteSpace::keep; }
    bool keepsLineBreaks() const { return keepsBlanks() || whiteSpace == WhiteSpace::keepLines; }
};

struct ParagraphStyle;

/// All that the cascade says about an element. Elements with the same parent style and the same rules have the same
/// object, so whatever follows from a style and those above it can be kept by its address.
struct ComputedStyle : InheritedProperties {
    const ComputedStyle* parent = nullptr;
    /// What a rule "p.NAME" or "hN.NAME" that matches the element defines.
    const ParagraphStyle* paragraphStyle = nullptr;

    Display display = Display::inlined;
    bool isBoxInLine = false;  // of what is `inlined`: only such a box has a width
    Embedding embedding = Embedding::none;
    /// The element's own lines and those that reach it from above.
    bool underline = false;
    bool lineThrough = false;
    /// An inline element inside a raised or lowered one is so too. A relative font size doesn't make either smaller.
    VerticalAlign verticalAlign = VerticalAlign::baseline;
    std::optional<Color> backgroundColor;  // the element's own
    PageBreak pageBreakBefore = PageBreak::possible;
    PageBreak pageBreakAfter = PageBreak::possible;
    Sides<Length> margin;
    Sides<Length> padding;
    Sides<Border> border;
    bool widthHoldsPadding = false;  // "box-sizing"
    Length width = automatic;
    Length maxWidth = automatic;
    Length height = automatic;
    Float floating = Float::none;
    Clear clears = Clear::none;
    ObjectFit objectFit = ObjectFit::fill;
    float aspectRatio = 0;  // 0 for the picture's own
    // By which pages put elements out of sight.
    bool isClippedAway = false;
    bool hidesOverflow = false;
    Length minHeight;
    Length maxHeight = automatic;
    Position position = Position::usual;
    Sides<Length> offset{automatic, automatic, automatic, automatic};  // "left" and its kin
    Shift shift;
    // Of a flex or grid container.
    Arrangement items;
    bool joinsItems = false;   // to one line of text
    bool touchesWords = true;  // false for what else would be a block or has a width in such a line
    // Of an item in such a container.
    float growth = 0;
    Length basis = automatic;
    int gridSpan = 1;  // columns, or one of these
    static constexpr int wholeRow = -1;
    static constexpr int ownPlace = 0;  // which only a browser knows

    std::string pageName;  // of the "@page" for this block; empty for the one around it
    SharedList<CounterChange> counterResets;
    SharedList<CounterChange> counterSteps;
    SharedList<ContentPart> content;  // only of text that a rule adds
    bool isTransparent = false;       // only of such a text and of a form's fields
    // Only of "@page".
    PaperSize paperSize;
    bool isPaperWide = false;

    bool isBlock() const { return display == Display::block || display == Display::flowRoot; }
    bool arrangesItems() const { return display == Display::flex || display == Display::grid; }
    /// Whether it is as tall as what floats in it, and has nothing to do with what floats outside.
    bool holdsFloats() const {
        return hidesOverflow || display == Display::flowRoot || (parent && parent->arrangesItems());
    }
    /// The side of a piece of a line at which the text before it stands, and that of the text behind it.
    Side sideBefore() const { return parent && parent->rightToLeft ? rightSide : leftSide; }
    Side sideBehind() const { return parent && parent->rightToLeft ? leftSide : rightSide; }
    /// Whether a piece of a line leaves room at that side without a margin: it is a cell without a table, floats to the
    /// line's end, or is narrower than its own width.
    bool standsApart(Side side) const {
        constexpr float leastWidth = 1.5;  // of the font's size: a large initial has less, and belongs to its word
        const bool hasWidth = isBoxInLine || floating != Float::none || !touchesWords;
        return display == Display::cell || floating == (sideBehind() == leftSide ? Float::left : Float::right) ||
               (side == sideBehind() && hasWidth && width.resolve(windowWidth) > leastWidth * fontSize);
    }
    bool partsItems() const { return joinsItems && items.gap.value > 0; }
    /// Leaves only the padding.
    void clearBox() {
        margin = {};
        border = {};
        backgroundColor.reset();
        width = maxWidth = height = automatic;
    }
    bool isRaisedOrLowered() const {
        return display == Display::inlined &&
               (verticalAlign == VerticalAlign::sub || verticalAlign == VerticalAlign::super);
    }
};

/// A named style that a page defines.
struct ParagraphStyle {
    std::string name;                      // the class, with blanks for "_"
    int headingLevel = 0;                  // 1 to 6; 0 for "p"
    const ComputedStyle* style = nullptr;  // of such an element that stands directly in the body
};

}  // namespace folioport::html
