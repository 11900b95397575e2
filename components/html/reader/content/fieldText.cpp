#include "components/html/reader/content/fieldText.h"

#include "components/common/singleSpaced.h"
#include "components/html/tree/names.h"
#include "platform/text/utf8.h"
#include "platform/xml/XmlDocument.h"

namespace folioport::html {

namespace {

/// As documents of word processors show it.
std::string checkBox(bool isOn) { return isOn ? "☒" : "☐"; }

std::string valueOfInput(pugi::xml_node input) {
    const std::string type = lowerCase(input.attribute("type").value());
    // With another role it only opens a menu.
    if (isOneOf(type, {"checkbox", "radio"}))
        return isOneOf(input.attribute("role").value(), {"", type}) ? checkBox(input.attribute("checked")) : "";
    const bool hasNoText = isOneOf(type, {"hidden", "password", "file", "image", "range", "color"});
    return hasNoText ? "" : input.attribute("value").value();
}

/// Whether an empty element that a sheet draws as a check box is on; nothing for any other. Notes are exported so.
std::optional<bool> drawnCheckBox(pugi::xml_node element) {
    if (element.first_child()) return std::nullopt;
    if (isOneOf(element.attribute("role").value(), {"checkbox", "radio"}))
        return element.attribute("aria-checked").value() == std::string_view("true");
    const std::string_view classes = element.attribute("class").value();
    if (classes.find("checkbox-on") != classes.npos) return true;
    if (classes.find("checkbox-off") != classes.npos) return false;
    return std::nullopt;
}

std::string chosenOption(pugi::xml_node select) {
    const auto isOption = [](pugi::xml_node node) { return isOneOf(node.name(), {"option"}); };
    const auto isChosen = [&](pugi::xml_node node) { return isOption(node) && node.attribute("selected"); };
    const pugi::xml_node chosen = select.find_node(isChosen);
    return common::singleSpaced(textOf(chosen ? chosen : select.find_node(isOption)));
}

}  // namespace

std::optional<std::string> fieldText(pugi::xml_node element) {
    if (isOneOf(element.name(), {"input"})) return valueOfInput(element);
    if (isOneOf(element.name(), {"select"})) return chosenOption(element);
    if (const std::optional<bool> isOn = drawnCheckBox(element)) return checkBox(*isOn);
    return std::nullopt;
}

}  // namespace folioport::html
