#include "document/docxreader/drawings/drawingml/diagramText.h"

#include "document/docxreader/DocxReading.h"
#include "document/docxreader/drawings/drawingml/DrawingColor.h"
#include "document/docxreader/drawings/drawingml/values.h"

namespace folioport::document {
namespace {

constexpr Code diagramAlignments[] = {{RtfParagraphProperty::Centred, "", "ctr"},
                                      {RtfParagraphProperty::Right, "", "r"},
                                      {RtfParagraphProperty::Justified, "", "just"}};

// "+mj-lt" and "+mn-lt" are the fonts of the theme.
Number diagramFontOf(DocxReading& reading, std::string_view typeface) {
    if (!typeface.empty() && !typeface.starts_with('+')) return reading.document.Fonts.AddItem(typeface);
    const auto themed = reading.themeFonts.find(typeface.starts_with("+mj") ? "majorAscii" : "minorAscii");
    return themed == reading.themeFonts.end() ? Number() : reading.document.Fonts.AddItem(themed->second);
}

RtfCharProperty diagramRunOf(DocxReading& reading, pugi::xml_node properties, Number color) {
    constexpr std::int64_t usualSize = 1800, perHalfPoint = 50;
    RtfColorTable& colors = reading.document.Colors;
    RtfCharProperty run;
    run.Font = diagramFontOf(reading, valueOf(properties.child("a:latin"), "typeface"));
    run.FontSize = measure(valueOf(properties, "sz")).value_or(usualSize) / perHalfPoint;
    if (hasFlag(properties, "b")) run.Bold = 1;
    if (hasFlag(properties, "i")) run.Italic = 1;
    if (const auto own = DrawingColor::read(colors, properties.child("a:solidFill"))) {
        run.Color = colors.AddItem(own->color);
    } else if (color.has_value()) {
        run.Color = colors.AddItem(RtfColor::fromBlueGreenRed(*color));
    }
    return run;
}

RtfParagraphProperty diagramParagraphOf(pugi::xml_node properties, std::int64_t fontTwips, bool isLast) {
    constexpr double oneLine = 240;
    const auto space = [&](const char* name) {
        return std::llround(shareOf(properties.child(name).child("a:spcPct"), "val") * static_cast<double>(fontTwips));
    };
    RtfParagraphProperty paragraph;
    paragraph.Alignment = codeOf(diagramAlignments, valueOf(properties, "algn"));
    paragraph.LeftIndent = twipsOfEmu(properties, "marL");
    paragraph.FirstIndent = twipsOfEmu(properties, "indent");
    paragraph.LineSpacing = std::llround(oneLine * shareOf(properties.child("a:lnSpc").child("a:spcPct"), "val", 1));
    paragraph.LineSpacingMultiple = 1;
    paragraph.SpaceBefore = space("a:spcBef");
    paragraph.SpaceAfter = isLast ? 0 : space("a:spcAft");
    return paragraph;
}

RtfParagraph readDiagramParagraph(DocxReading& reading, pugi::xml_node node, Number color) {
    constexpr std::int64_t twipsPerHalfPoint = 10;
    const pugi::xml_node properties = node.child("a:pPr"), firstRun = node.child("a:r");
    RtfParagraph paragraph;
    paragraph.CharProperty =
        diagramRunOf(reading, firstRun ? firstRun.child("a:rPr") : node.child("a:endParaRPr"), color);
    paragraph.Property = diagramParagraphOf(properties, *paragraph.CharProperty->FontSize * twipsPerHalfPoint,
                                            !node.next_sibling("a:p"));
    if (const std::string_view bullet = valueOf(properties.child("a:buChar"), "char"); firstRun && !bullet.empty())
        paragraph.AddItem(RtfChar{std::string(bullet) + '\t', paragraph.CharProperty});
    for (const pugi::xml_node child : node.children()) {
        if (xmlName(child) == "a:br"_xml)
            paragraph.AddItem(RtfCharSpecial{RtfCharSpecial::LineBreak, {}, paragraph.CharProperty});
        if (const std::string_view text = child.child_value("a:t"); !text.empty())
            paragraph.AddItem(RtfChar{std::string(text), diagramRunOf(reading, child.child("a:rPr"), color)});
    }
    return paragraph;
}

}  // namespace

TextItemContainer readDiagramText(DocxReading& reading, pugi::xml_node body, Number color) {
    TextItemContainer text;
    if (!body.find_child([](pugi::xml_node paragraph) { return paragraph.child("a:r"); })) return text;
    for (const pugi::xml_node paragraph : body.children("a:p"))
        text.push_back(readDiagramParagraph(reading, paragraph, color));
    return text;
}

}  // namespace folioport::document
