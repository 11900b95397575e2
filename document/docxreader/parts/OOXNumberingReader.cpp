#include "document/docxreader/parts/OOXNumberingReader.h"

#include <algorithm>
#include <array>
#include <charconv>
#include <optional>

#include "document/docxreader/DocxReading.h"
#include "document/docxreader/drawings/vml/OOXVmlShapeReader.h"
#include "document/docxreader/elements.h"
#include "document/docxreader/properties/OOXParagraphPropertyReader.h"
#include "document/docxreader/properties/OOXRunPropertyReader.h"
#include "document/model/numberFormatNames.h"
#include "document/model/tables/listFields.h"
#include "platform/text/utf8.h"

namespace folioport::document {
namespace {

// It is repeated for each paragraph of a list, so a long one would fill the memory.
constexpr std::size_t longestLevelText = 255;

// Bullets that are pictures. Levels refer to them by an id of their own.
std::unordered_map<std::int64_t, std::int64_t> readPictureBullets(const OOXReaderParameter& parameter,
                                                                  pugi::xml_node root) {
    std::vector<RtfShape>& pictures = parameter.reading.document.Lists.Pictures;
    std::unordered_map<std::int64_t, std::int64_t> positions;
    for (const pugi::xml_node bullet : root.children("w:numPicBullet")) {
        const Number id = measure(valueOf(bullet, "w:numPicBulletId"));
        std::vector<ShapeItem> shapes = OOXVmlShapeReader::parseAll(parameter, bullet.child("w:pict"));
        if (!id.has_value() || shapes.empty()) continue;
        auto* shape = std::get_if<std::unique_ptr<RtfShape>>(&shapes.front());
        if (!shape || !(*shape)->Picture) continue;
        (*shape)->PictureHolder = true;
        positions.try_emplace(*id, pictures.size());
        pictures.push_back(std::move(**shape));
    }
    return positions;
}

void setPicture(RtfListLevelProperty& level, const std::unordered_map<std::int64_t, std::int64_t>& positions) {
    const auto found = positions.find(level.Picture.value_or(-1));
    level.Picture = found == positions.end() ? Number() : Number(found->second);
}

}  // namespace

void OOXNumberingReader::Parse(const OOXReaderParameter& parameter, pugi::xml_node root) {
    DocxReading& reading = parameter.reading;
    const auto pictures = readPictureBullets(parameter, root);

    std::unordered_map<std::string_view, Number> listOfStyle;
    std::unordered_map<std::int64_t, std::string_view> linked;  // lists that only go on with the one of a style
    for (const pugi::xml_node child : root.children("w:abstractNum")) {
        RtfListProperty list = OOXAbstractNumReader::Parse(reading, child);
        if (reading.document.Lists.GetList(list.ListId)) continue;
        if (const pugi::xml_node style = child.child("w:numStyleLink"); style && list.Levels.empty()) {
            linked.try_emplace(list.ListId.value_or(-1), valueOf(style));
            continue;
        }
        if (const pugi::xml_node style = child.child("w:styleLink"))
            listOfStyle.try_emplace(valueOf(style), list.ListId);
        for (RtfListLevelProperty& level : list.Levels) setPicture(level, pictures);
        reading.document.Lists.AddItem(std::move(list));
    }
    for (const pugi::xml_node child : root.children("w:num")) {
        RtfListOverrideProperty list = OOXNumReader::Parse(reading, child);
        const auto link = linked.find(list.ListId.value_or(-1));
        if (link != linked.end()) list.ListId = listOfStyle[link->second];
        if (!reading.document.Lists.GetList(list.ListId)) continue;
        for (auto& level : list.Levels)
            if (level.Property) setPicture(*level.Property, pictures);
        reading.document.ListOverrides.AddItem(std::move(list));
    }
}

RtfListProperty OOXAbstractNumReader::Parse(DocxReading& reading, pugi::xml_node node) {
    RtfListProperty list;
    list.ListId = measure(valueOf(node, "w:abstractNumId"));
    std::array<std::optional<RtfListLevelProperty>, listLevelCount> levels;
    for (const pugi::xml_node child : node.children()) {
        switch (xmlName(child)) {
            case "w:multiLevelType"_xml:
                if (valueOf(child) == "singleLevel") list.Simple = 1;
                if (valueOf(child) == "hybridMultilevel") list.Hybrid = 1;
                break;
            case "w:name"_xml: list.Name = valueOf(child); break;
            case "w:tmpl"_xml: {
                const std::string_view digits = valueOf(child);
                std::uint32_t id = 0;
                std::from_chars(digits.data(), digits.data() + digits.size(), id, 16);
                list.TemplateId = static_cast<std::int32_t>(id);
                break;
            }
            case "w:lvl"_xml: {
                RtfListLevelProperty level = OOXListLevelReader::Parse(reading, child);
                if (level.LevelIndex < 0 || level.LevelIndex >= listLevelCount) break;
                const std::size_t index = *level.LevelIndex;
                if (const Number restart = measure(valueOf(child.child("w:lvlRestart"))); restart >= 0)
                    reading.listNumbers.setRestart(list.ListId, index, *restart);
                if (const pugi::xml_node style = child.child("w:pStyle"))
                    reading.listNumbers.nameStyle(list.ListId, valueOf(style), *level.LevelIndex);
                if (!levels[index]) levels[index] = std::move(level);
                break;
            }
            default: break;
        }
    }
    for (auto& level : levels)
        if (level) list.Levels.push_back(std::move(*level));
    return list;
}

RtfListOverrideProperty OOXNumReader::Parse(DocxReading& reading, pugi::xml_node node) {
    RtfListOverrideProperty list;
    list.Index = measure(valueOf(node, "w:numId"));
    list.ListId = measure(valueOf(node.child("w:abstractNumId")));
    for (const pugi::xml_node child : node.children("w:lvlOverride")) {
        RtfListOverrideProperty::Level level;
        level.LevelIndex = measure(valueOf(child, "w:ilvl"));
        if (level.LevelIndex < 0 || level.LevelIndex >= listLevelCount) continue;
        // Each paragraph of the list looks through these, so one for each level must do.
        if (std::ranges::count(list.Levels, level.LevelIndex, &RtfListOverrideProperty::Level::LevelIndex) > 0)
            continue;
        level.Start = measure(valueOf(child.child("w:startOverride")));
        if (const pugi::xml_node property = child.child("w:lvl")) {
            level.Property = OOXListLevelReader::Parse(reading, property);
            level.Property->LevelIndex = level.LevelIndex;
        }
        list.Levels.push_back(std::move(level));
    }
    return list;
}

RtfListLevelProperty OOXListLevelReader::Parse(DocxReading& reading, pugi::xml_node node) {
    RtfListLevelProperty level;
    level.LevelIndex = measure(valueOf(node, "w:ilvl"));
    level.Format = NumberFormat::Decimal;
    level.Start = 0;
    if (const std::string_view tentative = valueOf(node, "w:tentative"); !tentative.empty())
        level.Tentative = isOn(tentative);
    for (const pugi::xml_node child : node.children()) {
        switch (xmlName(child)) {
            case "w:lvlJc"_xml: setAlignment(level, child); break;
            case "w:lvlRestart"_xml:
                if (measure(valueOf(child)) == 0) level.NoRestart = 1;
                break;
            case "w:isLgl"_xml: level.Legal = isOn(child); break;
            case "w:lvlText"_xml: level.LevelText = validUtf8(valueOf(child).substr(0, longestLevelText)); break;
            case "w:numFmt"_xml: level.Format = GetFormat(valueOf(child)); break;
            case "w:pPr"_xml: {
                RtfParagraphProperty property;
                OOXParagraphPropertyReader::Parse(reading, child, property);
                level.FirstIndent = property.FirstIndent;
                level.LeftIndent = property.LeftIndent;
                level.Tabs = std::move(property.Tabs);
                break;
            }
            case "w:rPr"_xml:
                OOXRunPropertyReader::Parse(reading, child, level.CharProperty, OOXRunPropertyReader::InDefinition);
                break;
            default: setAttributes(level, child); break;
        }
    }
    return level;
}

}  // namespace folioport::document
