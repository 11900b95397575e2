#pragma once

#include <initializer_list>
#include <memory>
#include <string>
#include <string_view>

#include "interfaces/OfficeFileType.h"
#include "platform/xml/XmlDocument.h"

namespace folioport::common {

/// The options of a load or save: the children of an "Options" element, which the interfaces pass on as text.
class Options {
public:
    /// "FileType" alone; none for an unknown type.
    explicit Options(OfficeFileType type = fileType::unknown);
    /// None when the text is no XML.
    explicit Options(const std::string& xml);
    Options(Options&&) = default;
    Options& operator=(Options&&) = default;

    pugi::xml_node root() const { return document_->root(); }
    /// The first option of that name, empty without one.
    pugi::xml_node operator[](const char* name) const { return root().child(name); }
    /// The same for an element that may stand anywhere in the text.
    pugi::xml_node find(std::string_view name) const;
    std::string xml() const { return markupOf(root()); }

    pugi::xml_node add(const char* name) { return root().append_child(name); }
    /// Copies the children of another such element, but for those of these names.
    void addAll(pugi::xml_node options, std::initializer_list<std::string_view> except = {});

private:
    std::shared_ptr<XmlDocument> document_;
};

}  // namespace folioport::common
