#include "components/html/mime/addressesOfFiles.h"

#include "components/html/css/selectors/Selector.h"
#include "components/html/css/syntax/Token.h"
#include "components/html/tree/names.h"
#include "platform/xml/XmlDocument.h"

namespace folioport::html {

namespace {

void addFromCss(std::string_view css, std::vector<std::string>& addresses, int depth = 0) {
    constexpr int deepestBrackets = 8;
    bool followsImport = false;
    while (std::optional<Token> token = takeToken(css)) {
        if (token->kind == Token::Kind::address || (token->kind == Token::Kind::string && followsImport))
            addresses.push_back(token->text);
        if (depth < deepestBrackets) addFromCss(token->inside, addresses, depth + 1);
        followsImport = token->is(Token::Kind::atWord, "import");
    }
}

/// "a.png 1x, b.png 2x": a size is taken for an address too, and names no file.
void addFromPictureSet(std::string_view set, std::vector<std::string>& addresses) {
    while (!set.empty()) {
        const std::string_view word = takeListedWord(set);
        addresses.emplace_back(word.substr(0, word.find_last_not_of(',') + 1));
    }
}

void addFromAttributes(pugi::xml_node element, std::vector<std::string>& addresses) {
    for (const pugi::xml_attribute attribute : element.attributes()) {
        const std::string_view name = attribute.name();
        if (name == "style") {
            addFromCss(attribute.value(), addresses);
        } else if (name == "srcset") {
            addFromPictureSet(attribute.value(), addresses);
        } else if (isOneOf(name, {"src", "background", "data", "poster"}) ||
                   (name == "href" && isOneOf(element.name(), {"link", "image"}))) {
            addresses.emplace_back(attribute.value());
        }
    }
}

}  // namespace

std::vector<std::string> addressesOfFiles(pugi::xml_node root) {
    std::vector<std::string> addresses;
    int depth = 0;
    for (pugi::xml_node node = root; node; node = nextNode(node, root, depth)) {
        addFromAttributes(node, addresses);
        if (node.parent().name() == std::string_view("style")) addFromCss(node.value(), addresses);
    }
    return addresses;
}

std::vector<std::string> addressesOfFiles(std::string_view css) {
    std::vector<std::string> addresses;
    addFromCss(css, addresses);
    return addresses;
}

}  // namespace folioport::html
