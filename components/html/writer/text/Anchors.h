#pragma once

#include <functional>
#include <set>
#include <string>
#include <unordered_map>

#include "document/model/fields/FieldInstruction.h"

namespace folioport::html::writer {

/// The ids of a page, and where its links lead. A bookmark whose name can't be an id gets one that is made up.
class Anchors {
public:
    /// A chapter keeps no links to files, and has only ASCII in its ids.
    explicit Anchors(bool isChapter) : isChapter_(isChapter) {}

    /// The same for all spellings of the name.
    const std::string& idOfBookmark(std::string_view name);
    /// False when the page has the id already.
    bool place(const std::string& id) { return placed_.insert(id).second; }

    /// Empty for a link that stays plain text.
    std::string startTag(const document::HyperlinkInstruction& link);
    /// The markup without the links to ids that were never placed.
    std::string withoutDeadLinks(std::string_view markup) const;

private:
    bool canBeId(std::string_view name) const;
    std::string addressOf(const document::HyperlinkInstruction& link);

    bool isChapter_;
    std::unordered_map<std::string, std::string> ids_;  // by name in lower case
    std::set<std::string, std::less<>> placed_;
};

}  // namespace folioport::html::writer
