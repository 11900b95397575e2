#pragma once

#include <vector>

#include "components/html/writer/Writing.h"
#include "components/html/writer/text/ItemMarker.h"

namespace folioport::html::writer {

/// The `ul` and `ol` elements of a story that are open, each with an open item.
class OpenLists {
public:
    OpenLists(Writing& writing, bool isRightToLeft) : writing_(writing), isRightToLeft_(isRightToLeft) {}

    /// Opens the item for a paragraph, and tells its place what the lists do for it.
    void beginItem(const document::RtfParagraphProperty& property, ItemMarker marker, const TextLook& look,
                   BoxPlace& place);
    /// For a further paragraph of the latest item, whose own marker is blank.
    void continueItem(BoxPlace& place) const;
    void closeAll();
    bool areOpen() const { return !lists_.empty(); }

    /// Inside the innermost list, or else in the story.
    bool isRightToLeft() const { return lists_.empty() ? isRightToLeft_ : lists_.back().isRightToLeft; }

private:
    struct List {
        document::Number identity;
        std::int64_t level;
        ItemMarker marker;  // of its latest item
        std::int64_t indent;
        bool isRightToLeft;
        const TextLook* look;  // of its first marker
    };

    static bool isInside(const List& list, const List& outer);
    bool goesOnWith(const List& item) const;
    void open(const List& list);
    void closeInnermost();

    Writing& writing_;
    bool isRightToLeft_;
    std::vector<List> lists_;
};

}  // namespace folioport::html::writer
