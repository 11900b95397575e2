#pragma once

#include <pugixml.hpp>

#include "components/html/tree/resources/Resources.h"

namespace folioport::html {

/// The files that a page may read, with its addresses meant as its `base` element says. A saved page often keeps the
/// base of its site, so what isn't found that way is looked for beside the page.
class PageResources : public Resources {
public:
    /// `name` is the one that `files` have for the page.
    PageResources(pugi::xml_node root, std::string name, const Resources& files);

    const std::string& pageName() const { return pageName_; }
    /// As the page writes it; mostly empty.
    const std::string& base() const { return base_; }

private:
    std::optional<std::string> findHeld(std::string_view address, std::string_view origin) const override;
    std::optional<Resource> readHeld(const std::string& name) const override { return files_.read(name); }

    const Resources& files_;
    std::string pageName_;
    std::string base_;
};

}  // namespace folioport::html
