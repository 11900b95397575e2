#pragma once

#include <array>
#include <memory>

#include "document/model/FieldTable.h"
#include "document/model/numberFormatNames.h"
#include "document/model/properties/RtfDocumentProperty.h"
#include "document/model/properties/RtfSectionProperty.h"

namespace folioport::document {

/// The same formats with a prefix for each place that has notes.
#define FOLIOPORT_NOTE_FORMAT(word, format) \
    { static_cast<int>(NumberFormat::format), word, GetFormatName(NumberFormat::format) }
#define FOLIOPORT_NOTE_FORMATS(prefix)                                                                                 \
    FOLIOPORT_NOTE_FORMAT(prefix "ar", Decimal), FOLIOPORT_NOTE_FORMAT(prefix "alc", LowerLetter),                     \
        FOLIOPORT_NOTE_FORMAT(prefix "auc", UpperLetter), FOLIOPORT_NOTE_FORMAT(prefix "rlc", LowerRoman),             \
        FOLIOPORT_NOTE_FORMAT(prefix "ruc", UpperRoman), FOLIOPORT_NOTE_FORMAT(prefix "chi", Chicago),                 \
        FOLIOPORT_NOTE_FORMAT(prefix "chosung", Chosung), FOLIOPORT_NOTE_FORMAT(prefix "cnum", DecimalEnclosedCircle), \
        FOLIOPORT_NOTE_FORMAT(prefix "dbnum", IdeographDigital),                                                       \
        FOLIOPORT_NOTE_FORMAT(prefix "dbnumd", JapaneseCounting),                                                      \
        FOLIOPORT_NOTE_FORMAT(prefix "dbnumt", JapaneseLegal),                                                         \
        FOLIOPORT_NOTE_FORMAT(prefix "dbnumk", JapaneseDigitalTenThousand),                                            \
        FOLIOPORT_NOTE_FORMAT(prefix "dbar", DecimalFullWidth), FOLIOPORT_NOTE_FORMAT(prefix "ganada", Ganada),        \
        FOLIOPORT_NOTE_FORMAT(prefix "gbnum", DecimalEnclosedFullstop),                                                \
        FOLIOPORT_NOTE_FORMAT(prefix "gbnumd", DecimalEnclosedParen),                                                  \
        FOLIOPORT_NOTE_FORMAT(prefix "gbnuml", DecimalEnclosedCircleChinese),                                          \
        FOLIOPORT_NOTE_FORMAT(prefix "gbnumk", IdeographEnclosedCircle),                                               \
        FOLIOPORT_NOTE_FORMAT(prefix "zodiac", IdeographTraditional),                                                  \
        FOLIOPORT_NOTE_FORMAT(prefix "zodiacd", IdeographZodiac),                                                      \
        FOLIOPORT_NOTE_FORMAT(prefix "zodiacl", IdeographZodiacTraditional)

inline constexpr Code sectionFootnoteFormats[] = {FOLIOPORT_NOTE_FORMATS("sftnn")};
inline constexpr Code sectionEndnoteFormats[] = {FOLIOPORT_NOTE_FORMATS("saftnn")};
inline constexpr Code documentFootnoteFormats[] = {FOLIOPORT_NOTE_FORMATS("ftnn")};
inline constexpr Code documentEndnoteFormats[] = {FOLIOPORT_NOTE_FORMATS("aftnn")};
inline constexpr Code pageNumberFormats[] = {
    FOLIOPORT_NOTE_FORMAT("pgndec", Decimal), FOLIOPORT_NOTE_FORMAT("pgnucrm", UpperRoman),
    FOLIOPORT_NOTE_FORMAT("pgnlcrm", LowerRoman), FOLIOPORT_NOTE_FORMAT("pgnucltr", UpperLetter),
    FOLIOPORT_NOTE_FORMAT("pgnlcltr", LowerLetter)};
#undef FOLIOPORT_NOTE_FORMATS
#undef FOLIOPORT_NOTE_FORMAT

inline constexpr Code sectionBreaks[] = {{1, "sbknone", "continuous"},
                                         {2, "sbkcol", "nextColumn"},
                                         {3, "sbkpage", "nextPage"},
                                         {4, "sbkeven", "evenPage"},
                                         {5, "sbkodd", "oddPage"}};
inline constexpr Code sectionFootnotePositions[] = {{1, "sftntj", "beneathText"}, {2, "sftnbj", "pageBottom"}};
inline constexpr Code sectionFootnoteRestarts[] = {
    {1, "sftnrstpg", "eachPage"}, {2, "sftnrestart", "eachSect"}, {3, "sftnrstcont", "continuous"}};
inline constexpr Code sectionEndnoteRestarts[] = {{1, "saftnrestart", "eachSect"}, {2, "saftnrstcont", "continuous"}};
inline constexpr Code lineNumberRestarts[] = {
    {1, "linerestart", "newSection"}, {2, "lineppage", "newPage"}, {3, "linecont", "continuous"}};
inline constexpr Code orientations[] = {{1, "", "landscape"}};
inline constexpr Code sectionVerticalAligns[] = {
    {1, "vertalt", "top"}, {2, "vertalb", "bottom"}, {3, "vertalc", "center"}, {4, "vertalj", "both"}};
inline constexpr Code sectionTextFlows[] = {{0, "", "lrTb"}, {1, "", "tbRl"},  {2, "", "btLr"},
                                            {3, "", "tbRl"}, {4, "", "lrTbV"}, {5, "", "tbRlV"}};

inline constexpr Code sectionGrids[] = {{0, "sectdefaultcl", "default"},
                                        {1, "sectspecifyl", "lines"},
                                        {2, "sectspecifycl", "linesAndChars"},
                                        {3, "sectspecifygenN", "snapToChars"}};

inline constexpr auto sectionFields = std::to_array<Field<RtfSectionProperty>>({
    flag(&RtfSectionProperty::RightToLeft, "rtlsect").onOff("w:bidi"),
    value(&RtfSectionProperty::FirstPaperSource, "binfsxn").number("w:paperSrc", "w:first"),
    value(&RtfSectionProperty::OtherPaperSource, "binsxn").number("w:paperSrc", "w:other"),
    flag(&RtfSectionProperty::RightGutter, "rtlgutter").onOff("w:rtlGutter"),
    flag(&RtfSectionProperty::EndnotesHere, "endnhere"),
    field(&RtfSectionProperty::Style, Rule::ReadValue, "ds"),
    choice(&RtfSectionProperty::Break, sectionBreaks).name("w:type"),
    value(&RtfSectionProperty::ColumnCount, "cols").number("w:cols", "w:num"),
    value(&RtfSectionProperty::ColumnSpace, "colsx").number("w:cols", "w:space"),
    flag(&RtfSectionProperty::LineBetweenColumns, "linebetcol").onOff("w:cols", "w:sep"),
    choice(&RtfSectionProperty::FootnotePosition, sectionFootnotePositions).name("w:footnotePr/w:pos"),
    value(&RtfSectionProperty::FootnoteStart, "sftnstart").number("w:footnotePr/w:numStart"),
    choice(&RtfSectionProperty::FootnoteRestart, sectionFootnoteRestarts).name("w:footnotePr/w:numRestart"),
    choice(&RtfSectionProperty::FootnoteFormat, sectionFootnoteFormats).name("w:footnotePr/w:numFmt"),
    value(&RtfSectionProperty::EndnoteStart, "saftnstart").number("w:endnotePr/w:numStart"),
    choice(&RtfSectionProperty::EndnoteRestart, sectionEndnoteRestarts).name("w:endnotePr/w:numRestart"),
    choice(&RtfSectionProperty::EndnoteFormat, sectionEndnoteFormats).name("w:endnotePr/w:numFmt"),
    value(&RtfSectionProperty::LineNumberStep, "linemod").number("w:lnNumType", "w:countBy"),
    value(&RtfSectionProperty::LineNumberDistance, "linex").number("w:lnNumType", "w:distance"),
    value(&RtfSectionProperty::LineNumberStart, "linestarts").number("w:lnNumType", "w:start"),
    choice(&RtfSectionProperty::LineNumberRestart, lineNumberRestarts).name("w:lnNumType", "w:restart"),
    value(&RtfSectionProperty::PageWidth, "pgwsxn").number("w:pgSz", "w:w"),
    value(&RtfSectionProperty::PageHeight, "pghsxn").number("w:pgSz", "w:h"),
    value(&RtfSectionProperty::MarginLeft, "marglsxn").number("w:pgMar", "w:left"),
    value(&RtfSectionProperty::MarginRight, "margrsxn").number("w:pgMar", "w:right"),
    value(&RtfSectionProperty::MarginTop, "margtsxn").number("w:pgMar", "w:top"),
    value(&RtfSectionProperty::MarginBottom, "margbsxn").number("w:pgMar", "w:bottom"),
    value(&RtfSectionProperty::Gutter, "guttersxn").number("w:pgMar", "w:gutter"),
    flag(&RtfSectionProperty::MirrorMargins, "margmirsxn"),
    field(&RtfSectionProperty::Landscape, Rule::Flag, "lndscpsxn", orientations).name("w:pgSz", "w:orient"),
    flag(&RtfSectionProperty::TitlePage, "titlepg").onOff("w:titlePg"),
    value(&RtfSectionProperty::HeaderDistance, "headery").number("w:pgMar", "w:header"),
    value(&RtfSectionProperty::FooterDistance, "footery").number("w:pgMar", "w:footer"),
    value(&RtfSectionProperty::PageNumberStart, "pgnstarts"),
    flag(&RtfSectionProperty::PageNumberContinuous, "pgncont"),
    flag(&RtfSectionProperty::PageNumberRestart, "pgnrestart"),
    value(&RtfSectionProperty::PageNumberX, "pgnx"),
    value(&RtfSectionProperty::PageNumberY, "pgny"),
    choice(&RtfSectionProperty::PageNumberFormat, pageNumberFormats).name("w:pgNumType", "w:fmt"),
    choice(&RtfSectionProperty::VerticalAlign, sectionVerticalAligns).name("w:vAlign"),
    value(&RtfSectionProperty::TextFlow, "stextflow", sectionTextFlows).name("w:textDirection"),
    value(&RtfSectionProperty::BorderArt, "brdrart"),
    value(&RtfSectionProperty::BorderOptions, "pgbrdropt"),
    value(&RtfSectionProperty::GridPitch, "sectlinegrid").number("w:docGrid", "w:linePitch"),
    choice(&RtfSectionProperty::Grid, sectionGrids).name("w:docGrid", "w:type"),
});
template <>
struct FieldTable<RtfSectionProperty> : TableOf<sectionFields> {};

inline constexpr auto sectionBorders = std::to_array<BorderField<RtfSectionProperty>>({
    {&RtfSectionProperty::BorderLeft, "pgbrdrl", "w:left"},
    {&RtfSectionProperty::BorderTop, "pgbrdrt", "w:top"},
    {&RtfSectionProperty::BorderRight, "pgbrdrr", "w:right"},
    {&RtfSectionProperty::BorderBottom, "pgbrdrb", "w:bottom"},
});

/// A header or footer of a section: its destination, its element and the w:type of the reference.
struct StoryField {
    std::shared_ptr<const TextItemContainer> RtfSectionProperty::*member;
    std::string_view word;
    std::string_view element;
    std::string_view type;
};

inline constexpr auto sectionStories = std::to_array<StoryField>({
    {&RtfSectionProperty::DefaultHeader, "headerr", "w:headerReference", "default"},
    {&RtfSectionProperty::EvenHeader, "headerl", "w:headerReference", "even"},
    {&RtfSectionProperty::FirstHeader, "headerf", "w:headerReference", "first"},
    {&RtfSectionProperty::DefaultFooter, "footerr", "w:footerReference", "default"},
    {&RtfSectionProperty::EvenFooter, "footerl", "w:footerReference", "even"},
    {&RtfSectionProperty::FirstFooter, "footerf", "w:footerReference", "first"},
});

inline constexpr Code characterSetKinds[] = {{1, "ansi", ""}, {2, "mac", ""}, {3, "pc", ""}, {4, "pca", ""}};
inline constexpr Code footnoteRestarts[] = {
    {1, "ftnrstpg", "eachPage"}, {2, "ftnrestart", "eachSect"}, {3, "ftnrstcont", "continuous"}};
inline constexpr Code footnotePositions[] = {
    {1, "endnotes", "sectEnd"}, {2, "enddoc", "docEnd"}, {3, "ftntj", "beneathText"}, {4, "ftnbj", "pageBottom"}};
inline constexpr Code endnoteRestarts[] = {{1, "aftnrestart", "eachSect"}, {2, "aftnrstcont", "continuous"}};
inline constexpr Code endnotePositions[] = {
    {1, "aendnotes", "sectEnd"}, {2, "aenddoc", "docEnd"}, {3, "aftntj", ""}, {4, "aftnbj", ""}};

inline constexpr Code trailingUnderlines[] = {{0, "noultrlspc", ""}};

inline constexpr auto documentFields = std::to_array<Field<RtfDocumentProperty>>({
    choice(&RtfDocumentProperty::CharacterSet, characterSetKinds),
    value(&RtfDocumentProperty::AnsiCodePage, "ansicpg"),
    field(&RtfDocumentProperty::DefaultFont, Rule::ReadValue, "deff"),
    toggle(&RtfDocumentProperty::HyphenateCaps, "hyphcaps").offOn("w:doNotHyphenateCaps"),
    toggle(&RtfDocumentProperty::AutoHyphenation, "hyphauto").onOff("w:autoHyphenation"),
    value(&RtfDocumentProperty::HyphenLimit, "hyphconsec").number("w:consecutiveHyphenLimit"),
    value(&RtfDocumentProperty::HyphenationZone, "hyphhotz").number("w:hyphenationZone"),
    value(&RtfDocumentProperty::DefaultTab, "deftab").number("w:defaultTabStop"),
    value(&RtfDocumentProperty::Zoom, "viewscale").number("w:zoom", "w:percent"),
    flag(&RtfDocumentProperty::BorderSurroundsHeader, "pgbrdrhead").offOn("w:bordersDoNotSurroundHeader"),
    flag(&RtfDocumentProperty::BorderSurroundsFooter, "pgbrdrfoot").offOn("w:bordersDoNotSurroundFooter"),
    flag(&RtfDocumentProperty::AlignBorders, "pgbrdrsnap").onOff("w:alignBordersAndEdges"),
    flag(&RtfDocumentProperty::GutterAtTop, "gutterprl").onOff("w:gutterAtTop"),
    flag(&RtfDocumentProperty::MirrorMargins, "margmirror").onOff("w:mirrorMargins"),
    flag(&RtfDocumentProperty::FacingPages, "facingp").onOff("w:evenAndOddHeaders"),
    field(&RtfDocumentProperty::ShowBackground, Rule::NumberedToggle, "viewbksp").onOff("w:displayBackgroundShape"),
    flag(&RtfDocumentProperty::KeepLastTabAlignment, "useltbaln"),
    choice(&RtfDocumentProperty::FootnoteFormat, documentFootnoteFormats).name("w:footnotePr/w:numFmt"),
    value(&RtfDocumentProperty::FootnoteStart, "ftnstart").number("w:footnotePr/w:numStart"),
    choice(&RtfDocumentProperty::FootnoteRestart, footnoteRestarts).name("w:footnotePr/w:numRestart"),
    choice(&RtfDocumentProperty::FootnotePosition, footnotePositions).name("w:footnotePr/w:pos"),
    choice(&RtfDocumentProperty::EndnoteFormat, documentEndnoteFormats).name("w:endnotePr/w:numFmt"),
    value(&RtfDocumentProperty::EndnoteStart, "aftnstart").number("w:endnotePr/w:numStart"),
    choice(&RtfDocumentProperty::EndnoteRestart, endnoteRestarts).name("w:endnotePr/w:numRestart"),
    choice(&RtfDocumentProperty::EndnotePosition, endnotePositions).name("w:endnotePr/w:pos"),
    value(&RtfDocumentProperty::SplitPagesByParagraph, "spltpgpar"),
    flag(&RtfDocumentProperty::HtmlAutoSpacing, "htmautsp"),
    field(&RtfDocumentProperty::TrailingUnderline, Rule::Switch, {}, trailingUnderlines),
    flag(&RtfDocumentProperty::WidowControl, "widowctrl"),
    // The first section gives its own page setup to the head.
    field(&RtfDocumentProperty::PaperWidth, Rule::ReadValue, "paperw"),
    field(&RtfDocumentProperty::PaperHeight, Rule::ReadValue, "paperh"),
    field(&RtfDocumentProperty::MarginLeft, Rule::ReadValue, "margl"),
    field(&RtfDocumentProperty::MarginRight, Rule::ReadValue, "margr"),
    field(&RtfDocumentProperty::MarginTop, Rule::ReadValue, "margt"),
    field(&RtfDocumentProperty::MarginBottom, Rule::ReadValue, "margb"),
    field(&RtfDocumentProperty::Gutter, Rule::ReadValue, "gutter"),
    field(&RtfDocumentProperty::OutsideGutter, Rule::ReadValue, "ogutter"),
    field(&RtfDocumentProperty::Landscape, Rule::ReadFlag, "landscape"),
});
template <>
struct FieldTable<RtfDocumentProperty> : TableOf<documentFields> {};

}  // namespace folioport::document
