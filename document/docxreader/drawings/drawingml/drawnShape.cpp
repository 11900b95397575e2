#include "document/docxreader/drawings/drawingml/drawnShape.h"

#include <algorithm>

#include "document/docxreader/DocxReading.h"
#include "document/docxreader/drawings/drawingml/DrawingColor.h"
#include "document/docxreader/drawings/drawingml/shapeForm.h"
#include "document/docxreader/drawings/drawingml/shapeLook.h"

namespace folioport::document {
namespace {

constexpr Code drawnAlignments[] = {{RtfParagraphProperty::Centred, "", "ctr"},
                                    {RtfParagraphProperty::Right, "", "r"},
                                    {RtfParagraphProperty::Justified, "", "just"}};

// What a run or a paragraph says, and where it says nothing, what its text says for all of its level.
struct TextProperties {
    pugi::xml_node own, ofLevel;

    std::string_view value(const char* attribute) const {
        return valueOf(own.attribute(attribute) ? own : ofLevel, attribute);
    }
    pugi::xml_node child(const char* name) const {
        const pugi::xml_node found = own.child(name);
        return found ? found : ofLevel.child(name);
    }
};

class DrawnTextReader {
public:
    DrawnTextReader(DocxReading& reading, pugi::xml_node body, Number color)
        : reading_(reading),
          body_(body),
          color_(color),
          scale_(std::clamp(shareOf(body.child("a:bodyPr").child("a:normAutofit"), "fontScale", 1), 0.1, 1.0)) {}

    TextItemContainer read() const {
        TextItemContainer text;
        if (!body_.find_child(
                [](pugi::xml_node paragraph) { return paragraph.child("a:r") || paragraph.child("a:fld"); }))
            return text;
        for (const pugi::xml_node paragraph : body_.children("a:p")) text.push_back(readParagraph(paragraph));
        return text;
    }

private:
    pugi::xml_node levelOf(pugi::xml_node paragraph) const {
        const std::string number(1,
                                 static_cast<char>('1' + std::clamp(leadingNumber(valueOf(paragraph, "lvl")), 0, 8)));
        return body_.child("a:lstStyle").child(("a:lvl" + number + "pPr").c_str());
    }

    // "+mj-lt" and "+mn-lt" are the fonts of the theme.
    Number fontOf(std::string_view typeface) const {
        if (!typeface.empty() && !typeface.starts_with('+')) return reading_.document.Fonts.AddItem(typeface);
        const auto themed = reading_.themeFonts.find(typeface.starts_with("+mj") ? "majorAscii" : "minorAscii");
        return themed == reading_.themeFonts.end() ? Number() : reading_.document.Fonts.AddItem(themed->second);
    }

    RtfCharProperty runOf(const TextProperties& properties) const {
        constexpr std::int64_t usualSize = 1800, perHalfPoint = 50;
        RtfColorTable& colors = reading_.document.Colors;
        const double size = static_cast<double>(measure(properties.value("sz")).value_or(usualSize)) * scale_;
        const auto isSet = [&](const char* flag) {
            return !properties.value(flag).empty() && isOn(properties.value(flag));
        };
        RtfCharProperty run;
        run.Font = fontOf(valueOf(properties.child("a:latin"), "typeface"));
        run.FontSize = static_cast<std::int64_t>(size) / perHalfPoint;
        if (isSet("b")) run.Bold = 1;
        if (isSet("i")) run.Italic = 1;
        if (const auto own = DrawingColor::read(colors, properties.child("a:solidFill"))) {
            run.Color = colors.AddItem(own->color);
        } else if (color_.has_value()) {
            run.Color = colors.AddItem(RtfColor::fromBlueGreenRed(*color_));
        }
        return run;
    }

    static RtfParagraphProperty paragraphOf(const TextProperties& properties, std::int64_t fontTwips, bool isLast) {
        constexpr double oneLine = 240;
        const auto space = [&](const char* name) {
            constexpr double perTwip = 5;
            const pugi::xml_node length = properties.child(name).child("a:spcPts");
            return std::llround(length ? leadingNumber(valueOf(length, "val")) / perTwip
                                       : shareOf(properties.child(name).child("a:spcPct"), "val") *
                                             static_cast<double>(fontTwips));
        };
        RtfParagraphProperty paragraph;
        paragraph.Alignment = codeOf(drawnAlignments, properties.value("algn"));
        paragraph.LeftIndent = twipsOfEmu(properties.value("marL"));
        paragraph.FirstIndent = twipsOfEmu(properties.value("indent"));
        paragraph.LineSpacing =
            std::llround(oneLine * shareOf(properties.child("a:lnSpc").child("a:spcPct"), "val", 1));
        paragraph.LineSpacingMultiple = 1;
        paragraph.SpaceBefore = space("a:spcBef");
        paragraph.SpaceAfter = isLast ? 0 : space("a:spcAft");
        return paragraph;
    }

    RtfParagraph readParagraph(pugi::xml_node node) const {
        constexpr std::int64_t twipsPerHalfPoint = 10;
        const pugi::xml_node properties = node.child("a:pPr"), firstRun = node.child("a:r");
        const pugi::xml_node level = levelOf(properties), runsOfLevel = level.child("a:defRPr");
        RtfParagraph paragraph;
        paragraph.CharProperty = runOf({firstRun ? firstRun.child("a:rPr") : node.child("a:endParaRPr"), runsOfLevel});
        paragraph.Property = paragraphOf({properties, level}, *paragraph.CharProperty->FontSize * twipsPerHalfPoint,
                                         !node.next_sibling("a:p"));
        if (const std::string_view bullet = valueOf(properties.child("a:buChar"), "char"); firstRun && !bullet.empty())
            paragraph.AddItem(RtfChar{std::string(bullet) + '\t', paragraph.CharProperty});
        for (const pugi::xml_node child : node.children()) {
            if (xmlName(child) == "a:br"_xml)
                paragraph.AddItem(RtfCharSpecial{RtfCharSpecial::LineBreak, {}, paragraph.CharProperty});
            if (const std::string_view text = child.child_value("a:t"); !text.empty())
                paragraph.AddItem(RtfChar{std::string(text), runOf({child.child("a:rPr"), runsOfLevel})});
        }
        return paragraph;
    }

    DocxReading& reading_;
    pugi::xml_node body_;
    Number color_;  // the shape's, which holds where a run has none
    double scale_;  // a text that was too long for its shape is smaller than it says
};

}  // namespace

std::unique_ptr<RtfShape> readDrawnShape(const OOXReaderParameter& parameter, pugi::xml_node node, DrawingSize size) {
    const pugi::xml_node properties = partOf(node, "spPr"), apart = node.child("a:txSp");
    const pugi::xml_node body = partOf(apart ? apart : node, "txBody");
    auto shape = std::make_unique<RtfShape>();
    readShapeLook(parameter, properties, partOf(node, "style"), size, *shape);
    readShapeForm(properties, size, *shape);
    readTextBodyProperties(body.child("a:bodyPr"), *shape);
    shape->TextIsDrawn = true;
    shape->Text = DrawnTextReader(parameter.reading, body, shape->TextColor).read();
    return shape;
}

}  // namespace folioport::document
