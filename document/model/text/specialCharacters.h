/*
 * Ties the special characters of a paragraph to their forms in RTF, WordprocessingML, field codes
 * and plain text, so that the forms of one kind stand side by side in a constant table. The index
 * of an entry is the number of its kind. The code lists below it pair numbers with RTF words and
 * XML values, and the field table at the end binds two of them to the members of RtfPositionTab.
 */
#pragma once

#include <array>
#include <string_view>

#include "document/model/FieldTable.h"
#include "document/model/text/RtfParagraph.h"

namespace folioport::document {

/// What an RtfCharSpecial is in each form. `xml` is the content of a run; `field` is the code of a field that shows the
/// same; `text` is the nearest plain text. One without `xml` and `field` writes nothing in WordprocessingML.
struct SpecialCharacter {
    // Since the index stands for the kind, a row put in without its enumerator at the same place
    // would shift the ones behind it.
    RtfCharSpecial::KindCode kind;
    // The control word or control symbol without its backslash. It doesn't identify an entry:
    // footnote and endnote marks share "chftn", so a reader needs to know which note it is in.
    std::string_view word;
    // Whole elements, with spaces and joiners already wrapped in w:t. No entry fills both this and
    // `field`.
    std::string_view xml;
    // The quotes and the backslash in the date codes belong to the field code, which is why those
    // are raw strings.
    std::string_view field;
    // Page, column and line breaks all become a line feed. It stays empty for dates, numbers and
    // marks, whose text isn't fixed, and for an optional hyphen, which shows just where a line
    // breaks.
    std::string_view text;
};

/// Each stands at the place of its kind.
inline constexpr auto specialCharacters = std::to_array<SpecialCharacter>({
    {RtfCharSpecial::None, "", "", "", ""},
    {RtfCharSpecial::CurrentDate, "chdate", "", "DATE", ""},
    {RtfCharSpecial::LongDate, "chdpl", "", R"(DATE \@ "dddd, MMMM d, yyyy")", ""},
    {RtfCharSpecial::ShortDate, "chdpa", "", R"(DATE \@ "ddd, MMM d, yyyy")", ""},
    {RtfCharSpecial::CurrentTime, "chtime", "", "TIME", ""},
    {RtfCharSpecial::PageNumber, "chpgn", "", "PAGE", ""},
    {RtfCharSpecial::SectionNumber, "sectnum", "", "SECTION", ""},
    {RtfCharSpecial::FootnoteMark, "chftn", "<w:footnoteRef/>", "", ""},
    {RtfCharSpecial::EndnoteMark, "chftn", "<w:endnoteRef/>", "", ""},
    {RtfCharSpecial::AnnotationMark, "chatn", "<w:annotationRef/>", "", ""},
    {RtfCharSpecial::NoteSeparator, "chftnsep", "<w:separator/>", "", ""},
    {RtfCharSpecial::NoteContinuationSeparator, "chftnsepc", "<w:continuationSeparator/>", "", ""},
    {RtfCharSpecial::PageBreak, "page", R"(<w:br w:type="page"/>)", "", "\n"},
    {RtfCharSpecial::ColumnBreak, "column", R"(<w:br w:type="column"/>)", "", "\n"},
    {RtfCharSpecial::LineBreak, "line", "<w:br/>", "", "\n"},
    {RtfCharSpecial::SoftPageBreak, "softpage", "", "", ""},
    {RtfCharSpecial::SoftColumnBreak, "softcol", "", "", ""},
    {RtfCharSpecial::SoftLineBreak, "softline", "", "", ""},
    {RtfCharSpecial::Tab, "tab", "<w:tab/>", "", "\t"},
    {RtfCharSpecial::EmSpace, "emspace", "<w:t>\u2003</w:t>", "", "\u2003"},
    {RtfCharSpecial::EnSpace, "enspace", "<w:t>\u2002</w:t>", "", "\u2002"},
    {RtfCharSpecial::QuarterEmSpace, "qmspace", "<w:t>\u2005</w:t>", "", "\u2005"},
    {RtfCharSpecial::FormulaCharacter, "|", "", "", ""},
    {RtfCharSpecial::OptionalHyphen, "-", "<w:softHyphen/>", "", ""},
    {RtfCharSpecial::FixedHyphen, "_", "<w:noBreakHyphen/>", "", "\u2011"},
    {RtfCharSpecial::FixedSpace, "~", "<w:t>\u00A0</w:t>", "", "\u00A0"},
    {RtfCharSpecial::IndexSeparator, ":", "", "", ""},
    {RtfCharSpecial::BreakOpportunity, "zwbo", "<w:t>\u200B</w:t>", "", "\u200B"},
    {RtfCharSpecial::NoBreakOpportunity, "zwnbo", "<w:t>\u2060</w:t>", "", "\u2060"},
    {RtfCharSpecial::Joiner, "zwj", "<w:t>\u200D</w:t>", "", "\u200D"},
    {RtfCharSpecial::NonJoiner, "zwnj", "<w:t>\u200C</w:t>", "", "\u200C"},
});

/// The w:clear of a line break.
inline constexpr Code breakClears[] = {{0, "", "none"}, {1, "", "left"}, {2, "", "right"}, {3, "", "all"}};

// Places 1 to 3 count from the margins and 4 to 6 from the indents. The XML names repeat, so
// "center" alone fits both 2 and 5, and reading needs the other attribute to choose.
inline constexpr Code positionTabPlaces[] = {{1, "pmartabql", "left"},   {2, "pmartabqc", "center"},
                                             {3, "pmartabqr", "right"},  {4, "pindtabql", "left"},
                                             {5, "pindtabqc", "center"}, {6, "pindtabqr", "right"}};
// Leader 0 has a word and a name of its own, so a tab without a leader can be written explicitly.
inline constexpr Code positionTabLeaders[] = {{0, "ptablnone", "none"},
                                              {1, "ptabldot", "dot"},
                                              {2, "ptablmdot", "middleDot"},
                                              {3, "ptablminus", "hyphen"},
                                              {4, "ptabluscore", "underscore"}};

/// In RTF the word of the place is the tab. WordprocessingML tells margins from indents by w:relativeTo.
inline constexpr auto positionTabFields = std::to_array<Field<RtfPositionTab>>({
    choice(&RtfPositionTab::Leader, positionTabLeaders).name("w:ptab", "w:leader"),
    choice(&RtfPositionTab::Place, positionTabPlaces).name("w:ptab", "w:alignment"),
});
// Lets code that works on the FieldTable of a type find the two fields above.
template <>
struct FieldTable<RtfPositionTab> : TableOf<positionTabFields> {};

}  // namespace folioport::document
