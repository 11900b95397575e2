#include "document/docxreader/drawings/drawingml/shapeLook.h"

#include "document/docxreader/DocxReading.h"
#include "document/docxreader/drawings/drawingml/DrawingColor.h"
#include "document/docxreader/drawings/shapes.h"

namespace folioport::document {
namespace {

constexpr Code presetDashes[] = {{0, "", "solid"},      {1, "", "sysDash"},       {2, "", "sysDot"},
                                 {3, "", "sysDashDot"}, {4, "", "sysDashDotDot"}, {5, "", "dot"},
                                 {6, "", "dash"},       {7, "", "lgDash"},        {8, "", "dashDot"},
                                 {9, "", "lgDashDot"},  {10, "", "lgDashDotDot"}};
constexpr Code lineEndCaps[] = {{0, "", "rnd"}, {1, "", "sq"}, {2, "", "flat"}};
constexpr Code lineEndKinds[] = {{0, "", "none"},    {1, "", "triangle"}, {2, "", "stealth"},
                                 {3, "", "diamond"}, {4, "", "oval"},     {5, "", "arrow"}};
constexpr Code lineEndSizes[] = {{0, "", "sm"}, {1, "", "med"}, {2, "", "lg"}};

pugi::xml_node fillIn(pugi::xml_node parent) {
    return parent.find_child([](pugi::xml_node child) { return std::string_view(child.name()).ends_with("Fill"); });
}

// "a:grpFill" means the fill of the group around the shape.
pugi::xml_node ownFillOf(pugi::xml_node properties) {
    pugi::xml_node fill = fillIn(properties);
    for (pugi::xml_node group = properties.parent().parent(); xmlName(fill) == "a:grpFill"_xml; group = group.parent())
        fill = fillIn(partOf(group, "grpSpPr"));
    return fill;
}

Number opacityOf(double share) { return share < 1 ? inShapeFractions(share) : Number(); }

class LookReader {
public:
    LookReader(const OOXReaderParameter& parameter, DrawingSize size, RtfShape& shape)
        : parameter_(parameter), size_(size), shape_(shape) {}

    void readFill(pugi::xml_node own, pugi::xml_node reference) {
        constexpr int firstBackground = 1001;
        const int index = leadingNumber(valueOf(reference, "idx"));
        placeholder_ = colorIn(reference);
        pugi::xml_node fill = own;
        if (!fill)
            fill = index < firstBackground ? themeStyle("a:fillStyleLst", index - 1)
                                           : themeStyle("a:bgFillStyleLst", index - firstBackground);
        if (xmlName(fill) == "a:blipFill"_xml) {
            shape_.Filled = 0;
            readBlipFill(parameter_, fill, size_, shape_);
            return;
        }
        setPaint(fill || index == 0 ? mainColorOf(fill) : placeholder_, shape_.Filled, shape_.FillColor,
                 shape_.FillOpacity);
        if (xmlName(fill) == "a:gradFill"_xml) readGradient(fill);
    }

    void readLine(pugi::xml_node own, pugi::xml_node reference) {
        const int index = leadingNumber(valueOf(reference, "idx"));
        placeholder_ = colorIn(reference);
        const pugi::xml_node styled = themeStyle("a:lnStyleLst", index - 1);
        const pugi::xml_node fill = fillIn(own) ? fillIn(own) : fillIn(styled);
        setPaint(fill || index == 0 ? mainColorOf(fill) : placeholder_, shape_.Stroked, shape_.LineColor,
                 shape_.LineOpacity);
        readLineForm(styled);
        readLineForm(own);
    }

    std::optional<DrawingColor> colorIn(pugi::xml_node node) const {
        return DrawingColor::read(parameter_.reading.document.Colors, node, placeholder_);
    }

private:
    pugi::xml_node themeStyle(const char* list, std::int64_t position) const {
        if (!parameter_.reading.theme || position < 0) return {};
        const pugi::xml_node styles = parameter_.reading.theme->root().child("a:themeElements").child("a:fmtScheme");
        return styles.child(list).find_child(
            [&](pugi::xml_node style) { return style.type() == pugi::node_element && position-- == 0; });
    }

    // A pattern is the one colour that it looks like.
    std::optional<DrawingColor> mainColorOf(pugi::xml_node fill) const {
        switch (xmlName(fill)) {
            case "a:solidFill"_xml: return colorIn(fill);
            case "a:gradFill"_xml: return colorIn(fill.child("a:gsLst").child("a:gs"));
            case "a:pattFill"_xml: {
                const RtfColor fore = colorIn(fill.child("a:fgClr")).value_or(DrawingColor()).color;
                const RtfColor back = colorIn(fill.child("a:bgClr")).value_or(DrawingColor{RtfColor(0xFFFFFF)}).color;
                const auto mixed = [&](std::uint8_t RtfColor::*part) {
                    return static_cast<std::uint8_t>((fore.*part + 2 * back.*part) / 3);
                };
                return DrawingColor{{mixed(&RtfColor::Red), mixed(&RtfColor::Green), mixed(&RtfColor::Blue)}};
            }
            default: return std::nullopt;
        }
    }

    static void setPaint(const std::optional<DrawingColor>& paint, Number& isOn, Number& color, Number& opacity) {
        isOn = paint.has_value();
        if (!paint) return;
        color = shapeColor(paint->color);
        opacity = opacityOf(paint->opacity);
    }

    void readGradient(pugi::xml_node fill) {
        constexpr int mostStops = 64;  // a theme's gradient is copied into every shape
        std::vector<ShapeGradientStop> stops;
        pugi::xml_node stop = fill.child("a:gsLst").child("a:gs");
        for (int count = 0; stop && count < mostStops; ++count, stop = stop.next_sibling("a:gs"))
            if (const auto paint = colorIn(stop))
                stops.push_back(
                    {shareOf(stop, "pos"), static_cast<std::int32_t>(*shapeColor(paint->color)), paint->opacity});
        if (stops.empty()) return;
        shape_.setGradientStops(std::move(stops));
        shape_.FillColor = shape_.GradientStops.front().Color;
        shape_.FillOpacity = opacityOf(shape_.GradientStops.front().Opacity);
        shape_.FillBackColor = shape_.GradientStops.back().Color;
        shape_.FillBackOpacity = opacityOf(shape_.GradientStops.back().Opacity);
        shape_.FillFocus = 100;
        if (const pugi::xml_node path = fill.child("a:path")) {
            const pugi::xml_node centre = path.child("a:fillToRect");
            shape_.FillType = RtfShape::ShadeFromShape;
            shape_.FillToLeft = inShapeFractions((1 + shareOf(centre, "l") - shareOf(centre, "r")) / 2);
            shape_.FillToTop = inShapeFractions((1 + shareOf(centre, "t") - shareOf(centre, "b")) / 2);
        } else {
            shape_.FillType = RtfShape::ScaledShade;
            shape_.FillAngle = inShapeFractions(fillAngleOf(fill.child("a:lin")));
        }
    }

    // DrawingML counts clockwise from the right, and may mean the angle in a square that is then stretched. Without an
    // "a:lin" the colours follow each other downwards.
    double fillAngleOf(pugi::xml_node linear) const {
        double angle = (linear ? degreesOf(linear, "ang") : 90) * graphics::radiansPerDegree;
        if (hasFlag(linear, "scaled"))
            angle = std::atan2(std::sin(angle) * size_.width, std::cos(angle) * size_.height);
        return std::remainder(-90 - angle / graphics::radiansPerDegree, 360) + 180;
    }

    void readLineForm(pugi::xml_node line) {
        const auto set = [](Number& field, Number value) {
            if (value.has_value()) field = value;
        };
        const auto setEnd = [&](pugi::xml_node end, Number& kind, Number& width, Number& length) {
            set(kind, codeOf(lineEndKinds, valueOf(end, "type")));
            set(width, codeOf(lineEndSizes, valueOf(end, "w")));
            set(length, codeOf(lineEndSizes, valueOf(end, "len")));
        };
        set(shape_.LineWidth, measure(valueOf(line, "w")));
        set(shape_.LineCap, codeOf(lineEndCaps, valueOf(line, "cap")));
        set(shape_.LineDashing,
            codeOf(presetDashes, line.child("a:custDash") ? "dash" : valueOf(line.child("a:prstDash"), "val")));
        for (const Code& join : lineJoins)
            if (line.child(("a:" + std::string(join.name)).c_str())) shape_.LineJoin = join.value;
        setEnd(line.child("a:headEnd"), shape_.LineStartArrowhead, shape_.LineStartArrowWidth,
               shape_.LineStartArrowLength);
        setEnd(line.child("a:tailEnd"), shape_.LineEndArrowhead, shape_.LineEndArrowWidth, shape_.LineEndArrowLength);
    }

    const OOXReaderParameter& parameter_;
    DrawingSize size_;
    RtfShape& shape_;
    std::optional<DrawingColor> placeholder_;
};

}  // namespace

void readShapeLook(const OOXReaderParameter& parameter, pugi::xml_node properties, pugi::xml_node style,
                   DrawingSize size, RtfShape& shape) {
    LookReader reader(parameter, size, shape);
    reader.readFill(ownFillOf(properties), style.child("a:fillRef"));
    reader.readLine(properties.child("a:ln"), style.child("a:lnRef"));
    if (const auto text = reader.colorIn(style.child("a:fontRef"))) shape.TextColor = shapeColor(text->color);
}

bool readBlipFill(const OOXReaderParameter& parameter, pugi::xml_node fill, DrawingSize size, RtfShape& shape) {
    const pugi::xml_node blip = fill.child("a:blip"), cut = fill.child("a:srcRect"), light = blip.child("a:lum");
    auto picture = parameter.reading.pictures.open(parameter.relationships.partById(valueOf(blip, "r:embed")));
    if (!picture) return false;
    setPicture(shape, std::move(picture), size.width, size.height,
               {shareOf(cut, "l"), shareOf(cut, "t"), shareOf(cut, "r"), shareOf(cut, "b")});
    // A picture that is washed out, as watermarks are, looks on paper like a transparent one.
    const double contrast = shareOf(light, "bright") > 0 ? std::min(1 + shareOf(light, "contrast"), 1.0) : 1;
    shape.PictureOpacity = opacityOf(shareOf(blip.child("a:alphaModFix"), "amt", 1) * contrast);
    return true;
}

}  // namespace folioport::document
