#pragma once

#include <functional>
#include <set>
#include <string>
#include <unordered_map>

#include "document/model/fields/FieldInstruction.h"

namespace folioport::html::writer {

/// The ids of a page, and where its links lead. Ids that are made up have a hyphen, those from a document never.
class Anchors {
public:
    /// With `staysInside`, links to files aren't kept.
    explicit Anchors(bool staysInside) : staysInside_(staysInside) {}

    /// The same for all spellings of the name.
    const std::string& idOfBookmark(std::string_view name);
    /// False when the page has the id already.
    bool place(const std::string& id) { return placed_.insert(id).second; }

    /// Empty for a link that stays plain text.
    std::string startTag(const document::HyperlinkInstruction& link);
    /// The markup without the links to ids that were never placed.
    std::string withoutDeadLinks(std::string_view markup) const;

private:
    std::string addressOf(const document::HyperlinkInstruction& link);

    bool staysInside_;
    std::unordered_map<std::string, std::string> ids_;  // by name in lower case
    std::set<std::string, std::less<>> placed_;
};

}  // namespace folioport::html::writer
