#include "components/fb2/TitleInfo.h"

#include "components/common/singleSpaced.h"
#include "platform/text/utf8.h"
#include "platform/xml/XmlDocument.h"
#include "platform/xml/XmlStringWriter.h"

namespace folioport::fb2 {
namespace {

pugi::xml_node childNamed(pugi::xml_node parent, std::string_view name) {
    return parent.find_child([&](pugi::xml_node child) { return localName(child.name()) == name; });
}

void join(std::string& text, std::string_view separator, std::string_view more) {
    if (!more.empty()) text.append(text.empty() ? "" : separator) += more;
}

std::string wordsOf(pugi::xml_node parent, std::string_view name) {
    return common::singleSpaced(textOf(childNamed(parent, name)));
}

std::string nameOfAuthor(pugi::xml_node author) {
    std::string name;
    for (const char* part : {"first-name", "middle-name", "last-name"}) join(name, " ", wordsOf(author, part));
    return name.empty() ? wordsOf(author, "nickname") : name;
}

std::string elementWith(const std::string& name, std::string_view text) {
    return text.empty() ? "" : '<' + name + '>' + EscapeXml(text) + "</" + name + '>';
}

std::string replaced(std::string_view text, std::string_view old, std::string_view fresh) {
    return std::string(text).replace(text.find(old), old.size(), fresh);
}

}  // namespace

TitleInfo::TitleInfo(pugi::xml_node book) {
    const pugi::xml_node info = childNamed(childNamed(book, "description"), "title-info");
    title = wordsOf(info, "book-title");
    language = wordsOf(info, "lang");
    for (const pugi::xml_node child : info.children())
        if (localName(child.name()) == "author") join(authors, "; ", nameOfAuthor(child));
}

std::string TitleInfo::coreProperties(std::string_view empty) const {
    return replaced(
        empty, "<dc:title></dc:title>",
        elementWith("dc:title", title) + elementWith("dc:creator", authors) + elementWith("dc:language", language));
}

std::string TitleInfo::styles(std::string_view usual) const {
    return language.empty() ? std::string(usual) : replaced(usual, "ru-RU", EscapeXml(language));
}

}  // namespace folioport::fb2
