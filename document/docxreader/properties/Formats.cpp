#include "document/docxreader/properties/Formats.h"

#include <type_traits>

#include "document/docxreader/DocxReading.h"
#include "document/docxreader/elements.h"
#include "document/docxreader/properties/OOXConditionalFormatReader.h"
#include "document/docxreader/properties/OOXParagraphPropertyReader.h"
#include "document/docxreader/properties/OOXRunPropertyReader.h"
#include "document/docxreader/properties/OOXTablePropertyReader.h"
#include "document/model/cells/tableFields.h"

namespace folioport::document {
namespace {

template <class... Values>
void appendBytes(std::string& key, const Values&... values) {
    static_assert((std::has_unique_object_representations_v<Values> && ...));
    (key.append(reinterpret_cast<const char*>(&values), sizeof(values)), ...);
}

template <class... Values>
std::string keyOf(const Values&... values) {
    constexpr std::size_t usualSize = 250;
    std::string key;
    key.reserve(usualSize);
    appendBytes(key, values...);
    return key;
}

unsigned bitsOf(const CellConditionFlags& conditions) {
    unsigned bits = 0;
    for (const ConditionField& condition : conditionFields) bits = bits * 2 + conditions.*condition.member;
    return bits;
}

// The position of a floating table, for the frames of its paragraphs: older programs know no floating tables.
std::optional<RtfFrame> frameOf(const RtfTableProperty& table) {
    RtfFrame frame;
    frame.HorizontalAnchor = table.HorizontalAnchor;
    frame.X = table.X;
    frame.HorizontalAlign = table.HorizontalAlign;
    frame.VerticalAnchor = table.VerticalAnchor;
    frame.Y = table.Y;
    frame.VerticalAlign = table.VerticalAlign;
    return frame.isSet() ? std::optional(frame) : std::nullopt;
}

// The style that an element names, or else the usual one of its kind; null when there is neither.
template <class Kind>
const Kind* resultingStyle(const RtfStyleTable& styles, pugi::xml_node reference, Number usual) {
    const RtfStyle* named = styles.GetStyleByName(valueOf(reference));
    const Kind* style = named ? styles.GetStyleResulting<Kind>(named->StyleNumber) : nullptr;
    return style ? style : styles.GetStyleResulting<Kind>(usual);
}

}  // namespace

const RtfTableStyle* Formats::buildConditionalTableStyle(const TableFormat* table,
                                                         const CellConditionFlags& conditions) {
    if (!table || !table->styleNumber.has_value()) return nullptr;
    auto& style = conditionalStyles_[{*table->styleNumber, bitsOf(conditions)}];
    if (!style) {
        const auto* whole = reading_.document.Styles.GetStyleResulting<RtfTableStyle>(table->styleNumber);
        style = std::make_unique<const RtfTableStyle>(whole->withConditions(conditions));
    }
    return style.get();
}

const Shared<RtfCharProperty>& Formats::runBase(const RtfTableStyle* tableStyle, const RtfParagraphStyle* style) {
    const auto [entry, isNew] = runBases_.try_emplace({tableStyle, style});
    if (isNew) {
        RtfCharProperty& property = entry->second.edit();
        property = reading_.document.DefaultCharProperty;
        if (tableStyle) property.Merge(tableStyle->CharProperty);
        if (style) property.Merge(style->CharProperty);
    }
    return entry->second;
}

ParagraphFormat Formats::paragraph(const OOXReaderParameter& parameter, pugi::xml_node properties) {
    std::string key = keyOf();
    if (const TableFormat* table = parameter.table)
        appendBytes(key, table->styleNumber, bitsOf(parameter.conditions), parameter.tableDepth,
                    table->frame ? table->id : std::uint64_t{0});
    if (!appendContent(key, properties)) return makeParagraph(parameter, properties);
    return paragraphs_.findOrMake(key, [&] { return makeParagraph(parameter, properties); });
}

ParagraphFormat Formats::makeParagraph(const OOXReaderParameter& parameter, pugi::xml_node properties) {
    const RtfDocument& document = reading_.document;
    CellConditionFlags conditions = parameter.conditions;
    if (const pugi::xml_node own = properties.child("w:cnfStyle"))
        conditions.Merge(OOXConditionalFormatReader::Parse(own));
    const RtfTableStyle* tableStyle = buildConditionalTableStyle(parameter.table, conditions);

    const auto* style = resultingStyle<RtfParagraphStyle>(document.Styles, properties.child("w:pStyle"),
                                                          reading_.defaultParagraphStyle);

    ParagraphFormat format;
    format.runs = runBase(tableStyle, style);
    RtfCharProperty mark = *format.runs;
    OOXRunPropertyReader::Parse(reading_, properties.child("w:rPr"), mark, OOXRunPropertyReader::InText);
    format.mark = RunFormat(std::move(mark)).latin();

    RtfParagraphProperty& property = format.property.edit();
    property = document.DefaultParagraphProperty;
    if (tableStyle) property.Merge(tableStyle->ParagraphProperty);
    if (style) {
        property.Merge(style->ParagraphProperty);
        property.Style = style->StyleNumber;
    }
    OOXParagraphPropertyReader::Parse(reading_, properties, property);
    // List 0 takes away the numbering of the style.
    if (!document.ListOverrides.GetList(property.ListOverride)) property.ListOverride = property.ListLevel = {};
    if (property.RightToLeft.isOn()) exchangeSides(property);
    if (const TableFormat* table = parameter.table) {
        property.InTable = 1;
        property.TableDepth = parameter.tableDepth;
        property.TableStyle = table->styleNumber;
        if (table->frame) property.Frame.Merge(*table->frame);
    }
    return format;
}

RunFormat Formats::run(const Shared<RtfCharProperty>& base, pugi::xml_node properties, bool isInContents) {
    const auto make = [&] {
        RtfCharProperty property = *base;
        OOXRunPropertyReader::Parse(reading_, properties, property,
                                    isInContents ? OOXRunPropertyReader::InContents : OOXRunPropertyReader::InText);
        return RunFormat(std::move(property));
    };
    std::string key = keyOf(base.identity(), isInContents);
    // The width of fitted text depends on the run before.
    if (!appendContent(key, properties) || properties.child("w:fitText")) return make();
    return runs_.findOrMake(key, make);
}

std::shared_ptr<const TableFormat> Formats::table(pugi::xml_node properties) {
    const auto make = [&] {
        const auto* style = resultingStyle<RtfTableStyle>(reading_.document.Styles, properties.child("w:tblStyle"),
                                                          reading_.defaultTableStyle);
        TableFormat format;
        if (style) {
            format.style = *style;
            format.styleNumber = style->StyleNumber;
        }
        RtfTableProperty& property = format.style.TableProperty;
        RtfTableProperty usual;
        usual.SetDefault();
        if (!property.MarginLeft.has_value()) {
            property.MarginLeft = usual.MarginLeft;
            property.MarginLeftUnit = usual.MarginLeftUnit;
        }
        if (!property.MarginRight.has_value()) {
            property.MarginRight = usual.MarginRight;
            property.MarginRightUnit = usual.MarginRightUnit;
        }
        property.Style = format.styleNumber;
        return makeTable(std::move(format), properties);
    };
    std::string key = keyOf();
    return appendContent(key, properties) ? tables_.findOrMake(key, make) : make();
}

std::shared_ptr<const TableFormat> Formats::table(const TableFormat& whole, pugi::xml_node exceptions) {
    const auto make = [&] { return makeTable(whole, exceptions); };
    std::string key = keyOf(whole.id);
    return appendContent(key, exceptions) ? tables_.findOrMake(key, make) : make();
}

std::shared_ptr<const TableFormat> Formats::makeTable(TableFormat format, pugi::xml_node properties) {
    RtfTableProperty& property = format.style.TableProperty;
    OOXTablePropertyReader::Parse(reading_, properties, property);
    format.id = ++tableCount_;
    format.property = property;
    format.frame = frameOf(property);
    return std::make_shared<const TableFormat>(std::move(format));
}

Shared<RtfRowProperty> Formats::row(const TableFormat& table, const CellConditionFlags& conditions,
                                    pugi::xml_node properties, const RowPlace& place,
                                    const std::vector<RtfTableCell>& cells) {
    const auto make = [&] {
        Shared<RtfRowProperty> shared;
        RtfRowProperty& property = shared.edit();
        static_cast<RtfTableProperty&>(property) = *table.property;
        if (const RtfTableStyle* style = buildConditionalTableStyle(&table, conditions))
            property.Merge(style->RowProperty);
        OOXRowPropertyReader::Parse(properties, property);
        property.LeftEdge = place.leftEdge;
        if (place.widthBefore > 0) {
            property.WidthBefore = place.widthBefore;
            property.WidthBeforeUnit = TableUnit::Twips;
        }
        if (place.widthAfter > 0) {
            property.WidthAfter = place.widthAfter;
            property.WidthAfterUnit = TableUnit::Twips;
        }
        for (const RtfTableCell& cell : cells) property.Cells.push_back(cell.Property);
        return shared;
    };
    std::string key =
        keyOf(table.id, bitsOf(conditions), place.leftEdge, place.widthBefore, place.widthAfter, cells.size());
    for (const RtfTableCell& cell : cells) appendBytes(key, cell.Property.identity());
    if (!appendContent(key, properties)) return make();
    return rows_.findOrMake(key, make);
}

Shared<RtfCellProperty> Formats::cell(const TableFormat& table, const CellConditionFlags& conditions,
                                      pugi::xml_node properties, const CellPosition& position, std::int64_t rightEdge,
                                      std::int64_t gridSpan) {
    const auto make = [&] {
        Shared<RtfCellProperty> shared;
        RtfCellProperty& property = shared.edit();
        if (const RtfTableStyle* style = buildConditionalTableStyle(&table, conditions))
            property.Merge(style->CellProperty);
        conditions.ApplyTableStyle(table.style, property, position);
        OOXCellPropertyReader::Parse(reading_, properties, property);
        const pugi::xml_node lines = properties.child("w:tcBorders");
        property.OwnLeft = lines.child("w:left") || lines.child("w:start");
        property.OwnTop = !lines.child("w:top").empty();
        property.OwnRight = lines.child("w:right") || lines.child("w:end");
        property.OwnBottom = !lines.child("w:bottom").empty();
        property.RightEdge = rightEdge;
        property.GridSpan = gridSpan > 1 ? Number(gridSpan) : Number();
        return shared;
    };
    std::string key = keyOf(table.id, bitsOf(conditions), edgesOf(*table.property, position), rightEdge, gridSpan);
    if (!appendContent(key, properties)) return make();
    return cells_.findOrMake(key, make);
}

}  // namespace folioport::document
