/*
 * Tables that tie the numeric fields of pictures, objects and shapes to their names in files, so
 * that the names are kept in one place. Field tables list RTF control words, some with names in
 * XML, and are found through FieldTable by the type of the struct. Shapes have a second table,
 * shapeProperties, for what RTF writes as pairs of a name and a value. Code tables translate
 * between numbers and names; their numbers must agree with the enums of RtfShape and RtfOle, and
 * the order of rows matters where a number or a name occurs twice.
 */
#pragma once

#include <array>

#include "document/model/FieldTable.h"
#include "document/model/drawings/RtfShape.h"

namespace folioport::document {

// The type, the two scales and the file have no row here. The members that do are Numbers, which
// can be left without a value, while the scales are plain doubles.
inline constexpr auto pictureFields = std::to_array<Field<RtfPicture>>({
    flag(&RtfPicture::Scaled, "picscaled"),
    value(&RtfPicture::Width, "picw"),
    value(&RtfPicture::Height, "pich"),
    value(&RtfPicture::GoalWidth, "picwgoal"),
    value(&RtfPicture::GoalHeight, "pichgoal"),
    value(&RtfPicture::CropLeft, "piccropl"),
    value(&RtfPicture::CropTop, "piccropt"),
    value(&RtfPicture::CropRight, "piccropr"),
    value(&RtfPicture::CropBottom, "piccropb"),
});
// Selects the table by type at compile time. A specialization like this must be declared before
// anything uses FieldTable for the same type.
template <>
struct FieldTable<RtfPicture> : TableOf<pictureFields> {};

// The numbers are those of RtfOle::KindCode. In RTF the kind is a control word of its own,
// `\objemb` or `\objlink`, not a number behind a word.
inline constexpr Code objectKinds[] = {{1, "objemb", "Embed"}, {2, "objlink", "Link"}};

// Only what a number can hold: the class name, the data and the result of an object have no row.
// The sizes are twips on both sides, so they need no conversion.
inline constexpr auto objectFields = std::to_array<Field<RtfOle>>({
    choice(&RtfOle::Kind, objectKinds),
    value(&RtfOle::Width, "objw").number("w:object", "w:dxaOrig"),
    value(&RtfOle::Height, "objh").number("w:object", "w:dyaOrig"),
});
template <>
struct FieldTable<RtfOle> : TableOf<objectFields> {};

/// The names are those of w10:wrap.
inline constexpr Code shapeWraps[] = {
    {1, "", "topAndBottom"}, {2, "", "square"}, {3, "", "none"}, {4, "", "tight"}, {5, "", "through"}};
// The numbers are those of RtfShape::WrapSideCode and follow the word `\shpwrk`: `\shpwrk1` is
// left.
inline constexpr Code shapeWrapSides[] = {{0, "", "both"}, {1, "", "left"}, {2, "", "right"}, {3, "", "largest"}};
// In RTF each anchor is a word of its own, such as `\shpbxpage`. The numbers are those of
// HorizontalAnchorCode and serve the field alone; a new shape starts with 3, the column.
inline constexpr Code shapeHorizontalAnchors[] = {
    {1, "shpbxpage", "page"}, {2, "shpbxmargin", "margin"}, {3, "shpbxcolumn", ""}};
// As for the horizontal anchors, with the numbers of VerticalAnchorCode; here a new shape starts
// with 3, the paragraph.
inline constexpr Code shapeVerticalAnchors[] = {
    {1, "shpbypage", "page"}, {2, "shpbymargin", "margin"}, {3, "shpbypara", ""}};

/// The words of `\shpinst`.
inline constexpr auto shapeFields = std::to_array<Field<RtfShape>>({
    value(&RtfShape::Left, "shpleft"),
    value(&RtfShape::Top, "shptop"),
    value(&RtfShape::Bottom, "shpbottom"),
    value(&RtfShape::Right, "shpright"),
    value(&RtfShape::ShapeId, "shplid"),
    value(&RtfShape::ZOrder, "shpz"),
    value(&RtfShape::InHeader, "shpfhdr"),
    value(&RtfShape::Wrap, "shpwr", shapeWraps).name("w10:wrap", "type"),
    value(&RtfShape::WrapSide, "shpwrk", shapeWrapSides).name("w10:wrap", "side"),
    flag(&RtfShape::LockAnchor, "shplockanchor"),
    choice(&RtfShape::HorizontalAnchor, shapeHorizontalAnchors),
    choice(&RtfShape::VerticalAnchor, shapeVerticalAnchors),
    value(&RtfShape::BelowText, "shpfblwtxt"),
});
// This doesn't cover RtfShapeGroup, though it derives from RtfShape: a specialization holds for
// the exact type. The fields of a group are reached by treating it as an RtfShape.
template <>
struct FieldTable<RtfShape> : TableOf<shapeFields> {};

/// A property of a shape: `{\sp{\sn posh}{\sv 1}}`.
struct ShapeProperty {
    // A pointer to a member, so one row serves for reading the field and for setting it. A member
    // may have two rows: fillToLeft and fillToRight both lead to FillToLeft, as the centre of a
    // gradient needs one number across. BelowText stands here and in shapeFields too.
    Number RtfShape::*member;
    // The text of `\sn`, in exactly this spelling; `posh` and `WrapText` show that the case of
    // letters varies between names.
    std::string_view name;
    std::string_view style = {};       // the property of a VML style, or the attribute, that takes a name
    std::span<const Code> codes = {};  // those names
    // Distances in EMU have another scale than 1, since their fields hold twips. LineWidth keeps 1
    // because its field holds EMU itself.
    int scale = 1;                     // the value in the file is the field's, multiplied
};

// An inch has 914,400 EMU and 1440 twips, which makes 635. A wrap distance of 114,300 in the file
// is thus 180 twips in the field.
inline constexpr int emuPerTwip = 635;

// The numbers are those of PositionCode, which serves both directions: its LeftOrTop is left here
// and top in verticalPositions. That is why one enum needs two tables.
inline constexpr Code horizontalPositions[] = {{0, "", "absolute"}, {1, "", "left"},   {2, "", "center"},
                                               {3, "", "right"},    {4, "", "inside"}, {5, "", "outside"}};
// Differs from horizontalPositions in the names of 1 and 3 only.
inline constexpr Code verticalPositions[] = {{0, "", "absolute"}, {1, "", "top"},    {2, "", "center"},
                                             {3, "", "bottom"},   {4, "", "inside"}, {5, "", "outside"}};
// The numbers are those of RelationCode. CharacterOrLine is a character here and a line in
// verticalRelations; FirstMargin and LastMargin are the left and the right one.
inline constexpr Code horizontalRelations[] = {{0, "", "margin"},
                                               {1, "", "page"},
                                               {2, "", "text"},
                                               {3, "", "char"},
                                               {4, "", "left-margin-area"},
                                               {5, "", "right-margin-area"},
                                               {6, "", "inner-margin-area"},
                                               {7, "", "outer-margin-area"}};
// FirstMargin and LastMargin are the top and the bottom one here.
inline constexpr Code verticalRelations[] = {{0, "", "margin"},
                                             {1, "", "page"},
                                             {2, "", "text"},
                                             {3, "", "line"},
                                             {4, "", "top-margin-area"},
                                             {5, "", "bottom-margin-area"},
                                             {6, "", "inner-margin-area"},
                                             {7, "", "outer-margin-area"}};
// Sizes have a numbering of their own, not that of RelationCode, because they can't relate to the
// text or a character. The left margin is 2 here but 4 in horizontalRelations, so the tables and
// their numbers must not be mixed.
inline constexpr Code widthRelations[] = {{0, "", "margin"},
                                          {1, "", "page"},
                                          {2, "", "left-margin-area"},
                                          {3, "", "right-margin-area"},
                                          {4, "", "inner-margin-area"},
                                          {5, "", "outer-margin-area"}};
// Numbered like widthRelations, with top and bottom for left and right.
inline constexpr Code heightRelations[] = {{0, "", "margin"},
                                           {1, "", "page"},
                                           {2, "", "top-margin-area"},
                                           {3, "", "bottom-margin-area"},
                                           {4, "", "inner-margin-area"},
                                           {5, "", "outer-margin-area"}};
// These numbers are values of `cxk` and say how the points for connectors are given, not how many
// there are.
inline constexpr Code connectionSites[] = {{0, "", "custom"}, {1, "", "none"}, {2, "", "rect"}, {3, "", "segments"}};
// Here 3 means none and 0 a straight connector, so a value of 0 must not be taken for a missing
// style.
inline constexpr Code connectorStyles[] = {{0, "", "straight"}, {1, "", "elbow"}, {2, "", "curved"}, {3, "", "none"}};
// 0 to 5 are those of ArrowheadCode. 6 and 7 share the name of 1, so they can be written, but the
// name doesn't lead back to them: a search from the front meets 1 first.
inline constexpr Code arrowheads[] = {{0, "", "none"}, {1, "", "block"}, {2, "", "classic"}, {3, "", "diamond"},
                                      {4, "", "oval"}, {5, "", "open"},  {6, "", "block"},   {7, "", "block"}};
// Widths and lengths share the numbers 0 to 2 but not the names: 0 is narrow here and short in
// arrowLengths.
inline constexpr Code arrowWidths[] = {{0, "", "narrow"}, {1, "", "medium"}, {2, "", "wide"}};
inline constexpr Code arrowLengths[] = {{0, "", "short"}, {1, "", "medium"}, {2, "", "long"}};
// The last two rows are second spellings of 1 and 2, as patterns of dash and gap. They must stay
// behind the others: a search by number from the front then finds `shortdash` for 1, while `3 1`
// is still understood as a name.
inline constexpr Code lineDashings[] = {{0, "", "solid"},        {1, "", "shortdash"},       {2, "", "shortdot"},
                                        {3, "", "shortdashdot"}, {4, "", "shortdashdotdot"}, {5, "", "dot"},
                                        {6, "", "dash"},         {7, "", "longdash"},        {8, "", "dashdot"},
                                        {9, "", "longdashdot"},  {10, "", "longdashdotdot"}, {1, "", "3 1"},
                                        {2, "", "1 1"}};
// Round is 0 for caps but 2 for joins, so the two tables can't stand in for each other.
inline constexpr Code lineCaps[] = {{0, "", "round"}, {1, "", "square"}, {2, "", "flat"}};
inline constexpr Code lineJoins[] = {{0, "", "bevel"}, {1, "", "miter"}, {2, "", "round"}};
// 3 to 5 repeat the heights of 0 to 2 with the text centred across: 4 is in the middle, as 1 is.
// TextAnchorCode names just the first three, so a comparison with TextInMiddle doesn't match 4.
inline constexpr Code textAnchors[] = {{0, "", "top"},        {1, "", "middle"},        {2, "", "bottom"},
                                       {3, "", "top-center"}, {4, "", "middle-center"}, {5, "", "bottom-center"}};
// Only the two values of TextWrapCode have names here; the number 1 has none.
inline constexpr Code textWraps[] = {{0, "", "square"}, {2, "", "none"}};
// Downwards, 3, stands before upwards, 2, on purpose: both are called vertical, and a search by
// name from the front gives downwards. The name alone can't tell that a text runs upwards.
inline constexpr Code shapeTextFlows[] = {
    {0, "", "horizontal"}, {1, "", "vertical-ideographic"}, {3, "", "vertical"}, {2, "", "vertical"}};

/// In the order in which RTF has them. Texts, lists and the picture `pib` are no numbers, and aren't here.
inline constexpr auto shapeProperties = std::to_array<ShapeProperty>({
    {&RtfShape::HorizontalPosition, "posh", "mso-position-horizontal", horizontalPositions},
    {&RtfShape::HorizontalRelation, "posrelh", "mso-position-horizontal-relative", horizontalRelations},
    {&RtfShape::VerticalPosition, "posv", "mso-position-vertical", verticalPositions},
    {&RtfShape::VerticalRelation, "posrelv", "mso-position-vertical-relative", verticalRelations},
    {&RtfShape::LayoutInCell, "fLayoutInCell"},
    {&RtfShape::AllowOverlap, "fAllowOverlap"},
    {&RtfShape::PercentHorizontalPosition, "pctHorizPos", "mso-left-percent"},
    {&RtfShape::PercentVerticalPosition, "pctVertPos", "mso-top-percent"},
    {&RtfShape::PercentWidth, "pctHoriz", "mso-width-percent"},
    {&RtfShape::PercentHeight, "pctVert", "mso-height-percent"},
    {&RtfShape::WidthRelation, "sizerelh", "mso-width-relative", widthRelations},
    {&RtfShape::HeightRelation, "sizerelv", "mso-height-relative", heightRelations},
    {&RtfShape::ColumnStart, "colStart"},
    {&RtfShape::ColumnSpan, "colSpan"},
    {&RtfShape::IsBullet, "fIsBullet"},
    {&RtfShape::Rotation, "rotation"},
    {&RtfShape::FlipVertical, "fFlipV"},
    {&RtfShape::FlipHorizontal, "fFlipH"},
    {&RtfShape::ShapeType, "shapeType"},
    {&RtfShape::WrapDistanceLeft, "dxWrapDistLeft", "mso-wrap-distance-left", {}, emuPerTwip},
    {&RtfShape::WrapDistanceTop, "dyWrapDistTop", "mso-wrap-distance-top", {}, emuPerTwip},
    {&RtfShape::WrapDistanceRight, "dxWrapDistRight", "mso-wrap-distance-right", {}, emuPerTwip},
    {&RtfShape::WrapDistanceBottom, "dyWrapDistBottom", "mso-wrap-distance-bottom", {}, emuPerTwip},
    {&RtfShape::BelowText, "fBehindDocument"},
    {&RtfShape::Hidden, "fHidden"},
    {&RtfShape::AdjustValue, "adjustValue"},
    {&RtfShape::Adjust2Value, "adjust2Value"},
    {&RtfShape::Adjust3Value, "adjust3Value"},
    {&RtfShape::Adjust4Value, "adjust4Value"},
    {&RtfShape::Adjust5Value, "adjust5Value"},
    {&RtfShape::Adjust6Value, "adjust6Value"},
    {&RtfShape::Adjust7Value, "adjust7Value"},
    {&RtfShape::Adjust8Value, "adjust8Value"},
    {&RtfShape::Adjust9Value, "adjust9Value"},
    {&RtfShape::Adjust10Value, "adjust10Value"},
    {&RtfShape::ConnectionSites, "cxk", "o:connecttype", connectionSites},
    {&RtfShape::ConnectorStyle, "cxstyle", "o:connectortype", connectorStyles},
    {&RtfShape::CropFromTop, "cropFromTop"},
    {&RtfShape::CropFromBottom, "cropFromBottom"},
    {&RtfShape::CropFromLeft, "cropFromLeft"},
    {&RtfShape::CropFromRight, "cropFromRight"},
    {&RtfShape::GroupBottom, "groupBottom"},
    {&RtfShape::GroupLeft, "groupLeft"},
    {&RtfShape::GroupRight, "groupRight"},
    {&RtfShape::GroupTop, "groupTop"},
    {&RtfShape::RelativeBottom, "relBottom"},
    {&RtfShape::RelativeLeft, "relLeft"},
    {&RtfShape::RelativeRight, "relRight"},
    {&RtfShape::RelativeTop, "relTop"},
    {&RtfShape::RelativeRotation, "relRotation"},
    {&RtfShape::HeightInStack, "dhgt"},
    {&RtfShape::LineStartArrowhead, "lineStartArrowhead", "startarrow", arrowheads},
    {&RtfShape::LineEndArrowhead, "lineEndArrowhead", "endarrow", arrowheads},
    {&RtfShape::LineStartArrowWidth, "lineStartArrowWidth", "startarrowwidth", arrowWidths},
    {&RtfShape::LineStartArrowLength, "lineStartArrowLength", "startarrowlength", arrowLengths},
    {&RtfShape::LineEndArrowWidth, "lineEndArrowWidth", "endarrowwidth", arrowWidths},
    {&RtfShape::LineEndArrowLength, "lineEndArrowLength", "endarrowlength", arrowLengths},
    {&RtfShape::Filled, "fFilled"},
    {&RtfShape::FillColor, "fillColor"},
    {&RtfShape::Stroked, "fLine"},
    {&RtfShape::LineColor, "lineColor"},
    {&RtfShape::LineWidth, "lineWidth"},
    {&RtfShape::FitToText, "fFitShapeToText"},
    {&RtfShape::FillType, "fillType"},
    {&RtfShape::FillBackColor, "fillBackColor"},
    {&RtfShape::FillOpacity, "fillOpacity"},
    {&RtfShape::FillBackOpacity, "fillBackOpacity"},
    {&RtfShape::FillAngle, "fillAngle"},
    {&RtfShape::FillFocus, "fillFocus"},
    {&RtfShape::FillToLeft, "fillToLeft"},
    {&RtfShape::FillToTop, "fillToTop"},
    {&RtfShape::FillToLeft, "fillToRight"},
    {&RtfShape::FillToTop, "fillToBottom"},
    {&RtfShape::LineOpacity, "lineOpacity"},
    {&RtfShape::LineDashing, "lineDashing", "dashstyle", lineDashings},
    {&RtfShape::LineCap, "lineEndCapStyle", "endcap", lineCaps},
    {&RtfShape::LineJoin, "lineJoinStyle", "joinstyle", lineJoins},
    {&RtfShape::TextLeft, "dxTextLeft", {}, {}, emuPerTwip},
    {&RtfShape::TextTop, "dyTextTop", {}, {}, emuPerTwip},
    {&RtfShape::TextRight, "dxTextRight", {}, {}, emuPerTwip},
    {&RtfShape::TextBottom, "dyTextBottom", {}, {}, emuPerTwip},
    {&RtfShape::TextAnchor, "anchorText", "v-text-anchor", textAnchors},
    {&RtfShape::TextWrap, "WrapText", "mso-wrap-style", textWraps},
    {&RtfShape::TextFlow, "txflTextFlow", "layout-flow", shapeTextFlows},
    {&RtfShape::ArtBold, "gtextFBold"},
    {&RtfShape::ArtItalic, "gtextFItalic"},
    {&RtfShape::InLine, "fPseudoInline"},
});

}  // namespace folioport::document
