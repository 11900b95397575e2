#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>

#include "platform/xml/XmlDocument.h"

namespace folioport::xps {

/// The resources of a ResourceDictionary, by their keys.
class Dictionary {
public:
    /// `owner` keeps the markup of a dictionary that is a part of its own.
    Dictionary(std::string part, pugi::xml_node dictionary, std::shared_ptr<const XmlDocument> owner = nullptr);

    /// Where the addresses in its resources start from.
    const std::string& part() const { return part_; }
    /// Empty for an unknown key.
    pugi::xml_node find(std::string_view key) const;

private:
    std::string part_;
    std::shared_ptr<const XmlDocument> owner_;
    std::unordered_map<std::string_view, pugi::xml_node> resources_;
};

}  // namespace folioport::xps
