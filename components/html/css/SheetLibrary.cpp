#include "components/html/css/SheetLibrary.h"

#include "components/common/encoding/guessEncoding.h"
#include "components/html/css/conditions.h"
#include "platform/xml/XmlDocument.h"

namespace folioport::html {

namespace {

constexpr int deepestImport = 32;

bool isCssForScreen(pugi::xml_node element) {
    const std::string type = lowerCase(trim(element.attribute("type").value()));
    return (type.empty() || type.starts_with("text/css")) && isForScreen(element.attribute("media").value()) &&
           element.parent().name() != std::string_view("template");
}

bool linksToSheet(pugi::xml_node link) {
    const std::string relation = lowerCase(link.attribute("rel").value());
    return relation.find("stylesheet") != std::string::npos && relation.find("alternate") == std::string::npos;
}

}  // namespace

std::vector<const StyleSheet*> SheetLibrary::sheetsOf(pugi::xml_node root, const std::string& pageName,
                                                      const Resources& resources, Origin origin) {
    Search search{resources, origin};
    int depth = 0;
    for (pugi::xml_node node = root; node; node = nextNode(node, root, depth)) {
        const std::string_view name = node.name();
        if (name == "link" && linksToSheet(node) && isCssForScreen(node)) {
            addFile(node.attribute("href").value(), pageName, 0, search);
        } else if (name == "style" && isCssForScreen(node) && node.parent().name() != std::string_view("noscript")) {
            std::string css;
            for (const pugi::xml_node text : node.children()) css += text.value();
            addWithImports(byText_.try_emplace(css, css, origin).first->second, pageName, 0, search);
        }
    }
    return std::move(search.sheets);
}

void SheetLibrary::addFile(std::string_view address, std::string_view base, int depth, Search& search) {
    const std::optional<std::string> name = search.resources.find(address, base);
    if (!name || depth > deepestImport || !search.files.insert(*name).second) return;
    auto known = byName_.find(*name);
    if (known == byName_.end()) {
        const std::optional<Resource> file = search.resources.read(*name);
        known = byName_.try_emplace(*name, file ? decodeSheet(*file) : "", search.origin).first;
    }
    addWithImports(known->second, *name, depth, search);
}

void SheetLibrary::addWithImports(const StyleSheet& sheet, std::string_view base, int depth, Search& search) {
    for (const std::string& address : sheet.imports()) addFile(address, base, depth + 1, search);
    search.sheets.push_back(&sheet);
}

std::string decodeSheet(const Resource& file) {
    std::string_view start = file.bytes;
    const bool namesCharset = start.starts_with("@charset \"") && takeToken(start);
    return common::decodeGuessing(file.bytes, {file.charset, namesCharset ? takeToken(start)->text : ""});
}

}  // namespace folioport::html
