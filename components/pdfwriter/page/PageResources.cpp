/*
 * Gives the objects that a page uses short names and lists them in the page's resource dictionary.
 * nameOf() records an object under its number, and dictionary() later sorts the records by kind,
 * so a name written into the content is the one the dictionary explains.
 */
#include "components/pdfwriter/page/PageResources.h"

#include <string_view>
#include <vector>

namespace folioport::pdfwriter {

namespace {

struct ResourceGroup {
    std::string_view key;
    char letter;
};

/// By ResourceKind.
constexpr ResourceGroup resourceGroups[] = {
    {"Font", 'F'}, {"XObject", 'X'}, {"ExtGState", 'E'}, {"Shading", 'S'}, {"Pattern", 'P'}};

}  // namespace

std::string PageResources::nameOf(ResourceKind kind, Reference object) {
    // The object's number alone is the key: a second call finds the entry and returns the same
    // name. Ordinals count from 1 within each kind, so the first font is "F1" and the first image
    // "X1".
    const auto [entry, isNew] = resources_.try_emplace(object.number);
    if (isNew) entry->second = {kind, ++counts_[static_cast<int>(kind)]};
    return entry->second.name();
}

CPdfDict PageResources::dictionary() const {
    std::array<std::vector<CPdfDict::Entry>, std::size(resourceGroups)> groups;
    for (const auto& [number, resource] : resources_) {
        groups[static_cast<int>(resource.kind)].emplace_back(resource.name(), Reference{number});
    }
    CPdfDict dictionary{
        {"ProcSet", CPdfArray{Name{"PDF"}, Name{"Text"}, Name{"ImageB"}, Name{"ImageC"}, Name{"ImageI"}}}};
    for (std::size_t kind = 0; kind < groups.size(); ++kind) {
        // A kind without objects gets no entry.
        if (!groups[kind].empty()) dictionary.Add(resourceGroups[kind].key, CPdfDict(std::move(groups[kind])));
    }
    return dictionary;
}

std::string PageResources::Resource::name() const {
    return resourceGroups[static_cast<int>(kind)].letter + std::to_string(ordinal);
}

}  // namespace folioport::pdfwriter
