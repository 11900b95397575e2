#pragma once

#include <map>
#include <string>
#include <string_view>
#include <utility>

namespace folioport::xps {

/// The elements that links may lead to. Each document has names of its own, but takers of commands know one set of
/// anchors, so a name that an earlier document has used gets a number.
class Anchors {
public:
    void add(const std::string& document, const std::string& page, const std::string& name);

    /// Whether a page or a document lists the name.
    bool has(std::string_view part, std::string_view name) const;
    /// The anchor for a name in a page or a document. In any other part it is that of the first document that has it.
    std::string anchorOf(std::string_view part, std::string_view name) const;

private:
    using PartAndName = std::pair<std::string, std::string>;

    std::map<PartAndName, std::string> anchors_;
    std::map<std::string, int> uses_;  // by name
};

}  // namespace folioport::xps
