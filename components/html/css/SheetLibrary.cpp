#include "components/html/css/SheetLibrary.h"

#include "components/common/encoding/guessEncoding.h"
#include "components/html/css/conditions.h"
#include "platform/xml/XmlDocument.h"

namespace folioport::html {

namespace {

constexpr int deepestImport = 32;

std::optional<Medium> mediumOfCss(pugi::xml_node element) {
    const std::string type = lowerCase(trim(element.attribute("type").value()));
    const bool isCss = type.empty() || type.starts_with("text/css");
    if (!isCss || element.parent().name() == std::string_view("template")) return std::nullopt;
    return mediumOf(element.attribute("media").value());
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
        const bool isFile = name == "link" && linksToSheet(node);
        if (!isFile && name != "style") continue;
        std::optional<Medium> medium = mediumOfCss(node);
        if (!medium) continue;
        if (!isFile && node.parent().name() == std::string_view("noscript")) medium = Medium::withoutScripts;
        search.medium = *medium;
        if (isFile) {
            addFile(node.attribute("href").value(), pageName, 0, search);
        } else {
            std::string css;
            for (const pugi::xml_node text : node.children()) css += text.value();
            const auto [sheet, isNew] = byText_.try_emplace({css, *medium}, css, origin, *medium);
            addWithImports(sheet->second, pageName, 0, search);
        }
    }
    return std::move(search.sheets);
}

void SheetLibrary::addFile(std::string_view address, std::string_view base, int depth, Search& search) {
    const std::optional<std::string> name = search.resources.find(address, base);
    if (!name || depth > deepestImport || !search.files.insert({*name, search.medium}).second) return;
    auto known = byName_.find({*name, search.medium});
    if (known == byName_.end()) {
        const std::optional<Resource> file = search.resources.read(*name);
        const std::string css = file ? decodeSheet(*file) : "";
        known = byName_.try_emplace({*name, search.medium}, css, search.origin, search.medium).first;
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
