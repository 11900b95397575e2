#include "components/html/reader/content/fieldText.h"

#include "components/common/singleSpaced.h"
#include "components/html/tree/names.h"
#include "platform/text/utf8.h"
#include "platform/xml/XmlDocument.h"

namespace folioport::html {

namespace {

std::string valueOfInput(pugi::xml_node input) {
    const std::string type = lowerCase(input.attribute("type").value());
    const bool hasNoText =
        isOneOf(type, {"hidden", "password", "checkbox", "radio", "file", "image", "range", "color"});
    return hasNoText ? "" : input.attribute("value").value();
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
    return std::nullopt;
}

}  // namespace folioport::html
