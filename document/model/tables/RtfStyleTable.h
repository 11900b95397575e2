#pragma once

#include <array>
#include <cstddef>
#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <variant>
#include <vector>

#include "document/model/cells/RtfTableProperty.h"
#include "document/model/properties/RtfCharProperty.h"
#include "document/model/properties/RtfParagraphProperty.h"

namespace folioport::document {

/// As in RTF, the number of the paragraph style that holds where none is named: "Normal".
inline constexpr int usualStyleNumber = 0;
/// The name of the style for text whose lines are kept, as that of "pre".
inline constexpr std::string_view preformattedStyle = "HTML Preformatted";

/// What every style has. Styles refer to each other by number.
struct RtfStyle {
    Number StyleNumber;
    std::string Name;
    std::string StyleId;  // the key in a DOCX package
    Number BasedOn;
    Number Next;
    Number Hidden;
    Number Link;
    Number Locked;
    Number Personal;
    Number Compose;
    Number Reply;
    Number SemiHidden;
    Number Primary;
    Number Priority;
    Number UnhideWhenUsed;

    void Merge(const RtfStyle& upper);
};

struct RtfCharStyle : RtfStyle {
    RtfCharProperty CharProperty;

    void Merge(const RtfCharStyle& upper);
};

struct RtfParagraphStyle : RtfCharStyle {
    /// Unlike a paragraph's, its left is where a line starts: the direction may come from another layer.
    RtfParagraphProperty ParagraphProperty;

    using RtfCharStyle::Merge;
    void Merge(const RtfParagraphStyle& upper);
};

struct RtfTableStyle : RtfParagraphStyle {
    /// In the order in which they are laid over one another.
    enum Condition {
        OddColumnBand,
        EvenColumnBand,
        OddRowBand,
        EvenRowBand,
        LastColumn,
        FirstColumn,
        LastRow,
        FirstRow,
        TopLeftCell,
        TopRightCell,
        BottomLeftCell,
        BottomRightCell,
        ConditionCount
    };

    RtfTableProperty TableProperty;
    RtfRowProperty RowProperty;
    RtfCellProperty CellProperty;
    /// Formats for parts of a table; null where there is none. Only their property records matter.
    std::array<std::shared_ptr<const RtfTableStyle>, ConditionCount> Conditions;

    using RtfParagraphStyle::Merge;
    void Merge(const RtfTableStyle& upper);
    /// The style with the formats laid over it whose conditions hold.
    RtfTableStyle withConditions(const CellConditionFlags& flags) const;
};

/// The styles of a document in their order.
class RtfStyleTable {
public:
    using Style = std::variant<RtfCharStyle, RtfParagraphStyle, RtfTableStyle>;

    /// Adds a style; of several with the same number or id the first one counts.
    void AddItem(Style style);

    /// Null when there is no such style. Pointers hold as long as the table.
    const RtfStyle* GetStyle(Number styleNumber) const;
    RtfStyle* GetStyleByName(std::string_view styleId);
    const RtfStyle* GetStyleByName(std::string_view styleId) const;

    /// For changing a style before it is used; null when the number belongs to no style of this kind.
    template <class Kind>
    Kind* edit(Number styleNumber) {
        const auto found = styleNumber.has_value() ? byNumber_.find(*styleNumber) : byNumber_.end();
        return found == byNumber_.end() ? nullptr : std::get_if<Kind>(found->second);
    }

    /// A style with everything that it takes from the styles that it is based on; null when the number belongs to no
    /// style of this kind (`RtfCharStyle`, `RtfParagraphStyle` or `RtfTableStyle`). The result is made once, so a style
    /// and its bases are added and linked before it is asked for.
    template <class Kind>
    const Kind* GetStyleResulting(Number styleNumber) const {
        const Style* style = resulting(styleNumber);
        return style ? std::get_if<Kind>(style) : nullptr;
    }

    bool empty() const { return styles_.empty(); }
    std::size_t size() const { return styles_.size(); }
    /// Pointers to the styles.
    auto begin() const { return styles_.begin(); }
    auto end() const { return styles_.end(); }

private:
    const Style* resulting(Number styleNumber) const;

    std::vector<std::unique_ptr<Style>> styles_;
    std::unordered_map<std::int64_t, Style*> byNumber_;
    std::unordered_map<std::string, Style*> byId_;
    mutable std::unordered_map<std::int64_t, std::unique_ptr<const Style>> resulting_;
};

}  // namespace folioport::document
