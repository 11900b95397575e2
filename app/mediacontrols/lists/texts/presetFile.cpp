/*
 * Turns categories of text presets into an XML file and back. Both directions walk the same
 * levels, from category to item to one element for each part of the settings, and take attribute
 * names from the same field tables, so that what is saved can be read again. The kind of view
 * decides which parts are written or looked at. A Failure thrown on the way ends in the two public
 * functions, which answer false.
 */
#include "app/mediacontrols/lists/texts/presetFile.h"

#include <QLocale>
#include <pugixml.hpp>
#include <system_error>
#include <type_traits>

#include "app/mediacontrols/lists/texts/textFields.h"
#include "platform/object/Failure.h"
#include "platform/text/numbers.h"
#include "platform/xml/XmlDocument.h"
#include "platform/xml/XmlStringWriter.h"

namespace folioport::mediacontrols {
namespace {

using TextListView::Category;
using TextListView::TextPreset;

/// A value that is missing or no number leaves the field as it is.
template <class Part, class Fields>
void readPart(pugi::xml_node element, Part& part, const Fields& fields) {
    // The type of the field picks the conversion at compile time, so another text, flag or number
    // in a table needs no change here.
    forEachField(part, fields, [&]<class Field>(const char* name, Field& field) {
        const pugi::xml_attribute attribute = element.attribute(name);
        if (!attribute) return;
        // A flag is stored as a number: 0 reads as false, 1 or 2 as true.
        if constexpr (std::is_same_v<Field, QString>)
            field = QString::fromUtf8(attribute.value());
        else if constexpr (std::is_same_v<Field, bool>)
            field = parseNumber<int>(attribute.value()).value_or(field) != 0;
        else
            field = parseNumber<Field>(attribute.value()).value_or(field);
    });
}

// Writes one part as an element that has only attributes. Fractions get the fewest digits that
// read back as the same double, so 0.3 stays 0.3 however often a file is loaded and saved.
template <class Part, class Fields>
void writePart(XmlStringWriter& xml, const char* element, const Part& part, const Fields& fields) {
    xml.writeNodeBegin(element, true);
    forEachField(part, fields, [&]<class Field>(const char* name, const Field& field) {
        if constexpr (std::is_same_v<Field, QString>)
            xml.writeAttribute(name, field.toStdString());
        else if constexpr (std::is_floating_point_v<Field>)
            xml.writeAttribute(name, QString::number(field, 'g', QLocale::FloatingPointShortest).toStdString());
        else
            xml.writeAttribute(name, int{field});
    });
    xml.writeNodeEnd(element, true);
}

// Parts that the kind leaves out keep their defaults. So do parts the item lacks: child() then
// gives a null node, whose attributes are null too, and readPart changes nothing.
TextPreset readPreset(pugi::xml_node item, ViewType kind) {
    TextPreset preset{QString::fromUtf8(item.attribute("name").value()), {}};
    Text::Settings& settings = preset.settings;
    if (kind != viewAnimationOnly) {
        readPart(item.child("font"), settings.font, fontFields);
        readPart(item.child("brush"), settings.brush, brushFields);
        readPart(item.child("shadow"), settings.shadow, shadowFields);
        readPart(item.child("edge"), settings.edge, edgeFields);
    }
    if (kind != viewDrawOnly) readPart(item.child("animation"), settings.animation, animationFields);
    return preset;
}

void writePreset(XmlStringWriter& xml, const TextPreset& preset, ViewType kind) {
    xml.writeNodeBegin("item", true);
    xml.writeAttribute("name", preset.name.toStdString());
    // Ends only the attributes. The element stays open for the parts below, and the last call
    // closes it.
    xml.writeNodeEnd("item", true, false);
    const Text::Settings& settings = preset.settings;
    if (kind != viewAnimationOnly) {
        writePart(xml, "font", settings.font, fontFields);
        writePart(xml, "brush", settings.brush, brushFields);
        writePart(xml, "shadow", settings.shadow, shadowFields);
        writePart(xml, "edge", settings.edge, edgeFields);
    }
    if (kind != viewDrawOnly) writePart(xml, "animation", settings.animation, animationFields);
    xml.writeNodeEnd("item");
}

// In pugixml text and comments can be child nodes too; without this test they would become empty
// categories or presets.
bool isElement(pugi::xml_node node) { return node.type() == pugi::node_element; }

}  // namespace

bool loadPresets(const std::filesystem::path& file, ViewType kind, std::vector<Category>& categories) try {
    // Cleared before loading, so no old categories are left when the file can't be read.
    categories.clear();
    const auto document = XmlDocument::load(file);
    for (const pugi::xml_node element : document->root().children()) {
        if (!isElement(element)) continue;
        // A missing name gives an empty one here, not the default of Category, because the
        // initializer sets it in any case.
        Category category{QString::fromUtf8(element.attribute("name").value()), {}};
        // A missing type, or one that is no number, counts as 0 and so not as the user's own.
        category.isCustom = parseNumber<int>(element.attribute("type").value()).value_or(0);
        for (const pugi::xml_node item : element.children())
            if (isElement(item)) category.presets.push_back(std::make_shared<TextPreset>(readPreset(item, kind)));
        categories.push_back(std::move(category));
    }
    return true;
} catch (const Failure&) {
    return false;
}

bool savePresets(const std::filesystem::path& file, ViewType kind, const std::vector<Category>& categories) try {
    if (!file.has_parent_path()) return false;
    std::error_code error;
    std::filesystem::create_directories(file.parent_path(), error);
    // The document is complete in memory before saveToFile touches the file.
    XmlStringWriter xml;
    xml.writeXml("<?xml version=\"1.0\" encoding=\"UTF-8\"?>\n");
    xml.writeNodeBegin("textpresets");
    for (const Category& category : categories) {
        xml.writeNodeBegin("category", true);
        xml.writeAttribute("type", category.isCustom);
        xml.writeAttribute("name", category.name.toStdString());
        xml.writeNodeEnd("category", true, false);
        for (const auto& preset : category.presets) writePreset(xml, *preset, kind);
        xml.writeNodeEnd("category");
    }
    xml.writeNodeEnd("textpresets");
    xml.saveToFile(file);  // fails where the folder couldn't be made
    return true;
} catch (const Failure&) {
    return false;
}

}  // namespace folioport::mediacontrols
