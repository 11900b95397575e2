#pragma once

#include <string>
#include <unordered_map>
#include <vector>

#include "components/html/mime/Entity.h"
#include "components/html/tree/resources/Resources.h"

namespace folioport::html {

/// The parts of an MHT file, found by "Content-Location" or "cid:". A name is a part's absolute address spelled one
/// way.
class MessageResources : public Resources {
public:
    /// Throws Failure (errorFileFormat) for a message without an HTML part.
    explicit MessageResources(std::string message);
    MessageResources(const MessageResources&) = delete;
    MessageResources& operator=(const MessageResources&) = delete;

    /// The HTML part that the message names as its start, else the first.
    Resource page() const { return page_->resource(); }
    /// The base of the page's own addresses.
    const std::string& pageName() const { return page_->location; }

private:
    struct Part {
        Entity entity;
        std::string location;  // absolute; without one of its own, that of the multipart around it

        Resource resource() const { return {entity.content(), entity.parameter("charset")}; }
    };

    void collect(const Entity& entity, std::string_view base, int depth);
    const Part& findPage(std::string_view start) const;
    void index(const Part& part);

    std::optional<std::string> findHeld(std::string_view address, std::string_view base) const override;
    std::optional<Resource> readHeld(const std::string& name) const override;

    const std::string message_;
    std::vector<Part> parts_;
    std::unordered_map<std::string, const Part*> byName_;
    const Part* page_ = nullptr;
};

}  // namespace folioport::html
