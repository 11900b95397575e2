#include "document/docxwriter/parts/Styles.h"

#include <algorithm>

#include "document/docxwriter/package/Package.h"
#include "document/docxwriter/package/partFiles.h"
#include "document/docxwriter/properties/properties.h"
#include "document/model/cells/tableFields.h"
#include "document/model/tables/inheritance.h"
#include "document/model/tables/styleFields.h"
#include "platform/text/utf8.h"
#include "platform/xml/XmlStringWriter.h"

namespace folioport::document {
namespace {

// What RTF text has that names nothing: the usual font in 12 points, no space after a paragraph, single lines.
constexpr std::string_view stylesStart =
    R"xml(<w:styles xmlns:w="http://schemas.openxmlformats.org/wordprocessingml/2006/main">
  <w:docDefaults>
    <w:rPrDefault>
      <w:rPr>
        <w:rFonts w:ascii="Times New Roman" w:eastAsia="Times New Roman" w:hAnsi="Times New Roman" w:cs="Times New Roman"/>
        <w:sz w:val="24"/>
        <w:szCs w:val="24"/>)xml";

// Between the two stands the language.
constexpr std::string_view runDefaultsEnd = R"xml(
      </w:rPr>
    </w:rPrDefault>
    <w:pPrDefault>
      <w:pPr>)xml";

// Between the two stands whether widows are allowed.
constexpr std::string_view defaultsEnd = R"xml(<w:spacing w:after="0" w:line="240" w:lineRule="auto"/></w:pPr>
    </w:pPrDefault>
  </w:docDefaults>
  <w:style w:type="paragraph" w:default="1" w:styleId="a"><w:name w:val="Normal"/><w:qFormat/>)xml";

// Between the two stands the formatting of the usual paragraph style.
constexpr std::string_view builtInStyles = R"xml(</w:style>
  <w:style w:type="character" w:default="1" w:styleId="a0">
    <w:name w:val="Default Paragraph Font"/><w:uiPriority w:val="1"/><w:semiHidden/><w:unhideWhenUsed/>
  </w:style>
  <w:style w:type="table" w:default="1" w:styleId="a1">
    <w:name w:val="Normal Table"/><w:uiPriority w:val="99"/><w:semiHidden/><w:unhideWhenUsed/>
    <w:tblPr>
      <w:tblInd w:w="0" w:type="dxa"/>
      <w:tblCellMar>
        <w:top w:w="0" w:type="dxa"/>
        <w:left w:w="108" w:type="dxa"/>
        <w:bottom w:w="0" w:type="dxa"/>
        <w:right w:w="108" w:type="dxa"/>
      </w:tblCellMar>
    </w:tblPr>
  </w:style>
  <w:style w:type="numbering" w:default="1" w:styleId="a2">
    <w:name w:val="No List"/><w:uiPriority w:val="99"/><w:semiHidden/><w:unhideWhenUsed/>
  </w:style>
)xml";

constexpr std::string_view usualStyleId = "a";
constexpr std::string_view builtInNames[] = {usualStyleId,   "a0",     "a1", "a2", "normal", "default paragraph font",
                                             "normal table", "no list"};

constexpr std::string_view styleSequence[] = {"w:name",       "w:basedOn",         "w:hidden",       "w:uiPriority",
                                              "w:semiHidden", "w:unhideWhenUsed",  "w:qFormat",      "w:locked",
                                              "w:personal",   "w:personalCompose", "w:personalReply"};
static_assert(Children::covers(styleSequence, styleFields));

constexpr std::string_view styleType(const RtfCharStyle&) { return "character"; }
constexpr std::string_view styleType(const RtfParagraphStyle&) { return "paragraph"; }
constexpr std::string_view styleType(const RtfTableStyle&) { return "table"; }

std::string wrapped(const std::string& element, const std::string& content) {
    return content.empty() ? content : '<' + element + '>' + content + "</" + element + '>';
}

std::string tableFormatting(Package& package, const RtfTableStyle& style) {
    const RtfDocument& document = package.document;
    const bool saysSomethingOfTables = style.TableProperty != RtfTableProperty();
    return wrapped("w:pPr", paragraphProperties(package, style.ParagraphProperty)) +
           wrapped("w:rPr", characterProperties(document, style.CharProperty)) +
           wrapped("w:tblPr", saysSomethingOfTables ? tableProperties(document, style.TableProperty) : "") +
           wrapped("w:trPr", rowProperties(style.RowProperty)) +
           wrapped("w:tcPr", cellProperties(document, style.CellProperty));
}

}  // namespace

std::string Styles::reference(std::string_view element, const RtfStyle& style) {
    if (isUsual(style)) return {};
    std::string xml = '<' + std::string(element);
    appendAttribute(xml, "w:val", nameOf(style));
    return xml + "/>";
}

bool Styles::isUsual(const RtfStyle& resulting) const {
    return &resulting == package_.document.Styles.GetStyleResulting<RtfParagraphStyle>(usualStyleNumber);
}

// Word processors tell styles by their names, without regard to case.
const std::string& Styles::nameOf(const RtfStyle& style) {
    const auto [entry, isNew] = names_.try_emplace(*style.StyleNumber);
    std::string& name = entry->second;
    if (!isNew) return name;
    const auto take = [&](std::string key) {
        return std::ranges::count(builtInNames, key) == 0 && takenNames_.insert(std::move(key)).second;
    };
    name = package_.document.Styles.GetStyle(style.StyleNumber)->Name;  // a resulting style may have its base's
    if (name.empty()) name = "Style";
    while (!take(lowerCase(name))) name += ' ' + std::to_string(*style.StyleNumber);
    return name;
}

std::string Styles::formatting(const RtfCharStyle& style, const RtfCharStyle* base) {
    const auto inherited = base ? std::optional(base->CharProperty) : std::nullopt;
    return wrapped("w:rPr", characterProperties(package_.document, style.CharProperty, inherited));
}

std::string Styles::formatting(const RtfParagraphStyle& style, const RtfParagraphStyle* base) {
    const RtfDocument& document = package_.document;
    const auto paragraphs = base ? std::optional(inheritedByParagraphs(document, *base)) : std::nullopt;
    const auto runs = base ? std::optional(inheritedByRuns(document, *base)) : std::nullopt;
    return wrapped("w:pPr", paragraphProperties(package_, inheritedByParagraphs(document, style), paragraphs)) +
           wrapped("w:rPr", characterProperties(document, inheritedByRuns(document, style), runs));
}

// No table refers to these: each carries all its formatting.
std::string Styles::formatting(const RtfTableStyle& style, const RtfTableStyle*) {
    std::string xml = tableFormatting(package_, style);
    for (std::size_t i = 0; i < style.Conditions.size(); ++i) {
        if (!style.Conditions[i]) continue;
        xml += "<w:tblStylePr";
        appendAttribute(xml, "w:type", conditionFields[i].type);
        xml += '>' + tableFormatting(package_, *style.Conditions[i]) + "</w:tblStylePr>";
    }
    return xml;
}

template <class Kind>
std::string Styles::definition(const Kind& style) {
    const RtfStyleTable& styles = package_.document.Styles;
    // Only a base that is defined already counts, so there are no circles.
    const Kind* base = styles.GetStyleResulting<Kind>(style.BasedOn);
    if (base && !defined_.contains(*style.BasedOn)) base = nullptr;
    defined_.insert(*style.StyleNumber);

    Children children(styleSequence);
    children.set("w:name", nameOf(style));
    if (base) children.set("w:basedOn", isUsual(*base) ? usualStyleId : nameOf(*base));
    children.setFields<RtfStyle>(style);

    std::string xml = "<w:style";
    appendAttribute(xml, "w:type", styleType(style));
    appendAttribute(xml, "w:styleId", nameOf(style));
    return xml + '>' + children.text() + formatting(*styles.GetStyleResulting<Kind>(style.StyleNumber), base) +
           "</w:style>\n";
}

void Styles::write() {
    const RtfStyleTable& styles = package_.document.Styles;
    std::string xml(stylesStart);
    const RtfInformation& information = package_.document.Information;
    if (!information.Language.empty() || !information.EastAsianLanguage.empty()) {
        xml += "<w:lang";
        if (!information.Language.empty()) appendAttribute(xml, "w:val", information.Language);
        if (!information.EastAsianLanguage.empty()) appendAttribute(xml, "w:eastAsia", information.EastAsianLanguage);
        xml += "/>";
    }
    xml += runDefaultsEnd;
    if (!package_.document.Property.WidowControl.isOn()) xml += R"(<w:widowControl w:val="false"/>)";
    xml += defaultsEnd;
    if (const auto* usual = styles.GetStyleResulting<RtfParagraphStyle>(usualStyleNumber)) {
        xml += formatting(*usual, nullptr);
        defined_.insert(usualStyleNumber);
    }
    xml += builtInStyles;
    for (const auto& entry : styles) {
        const auto define = [&](const auto& style) {
            if (style.StyleNumber.has_value() && !defined_.contains(*style.StyleNumber)) xml += definition(style);
        };
        std::visit(define, *entry);
    }
    writePart(package_.word / "styles.xml", xml + "</w:styles>");
    package_.contentTypes.AddOverride("/word/styles.xml", "wordprocessingml.styles");
    package_.main.relationships.AddRelationship("styles", "styles.xml");
}

}  // namespace folioport::document
