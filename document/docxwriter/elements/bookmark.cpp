/*
 * Writes the start and end marks of bookmarks. Both look up one entry in the package by name,
 * which gives them the same id and remembers what has been written.
 */
#include <utility>

#include "document/docxwriter/elements/RenderToOOX.h"
#include "document/docxwriter/package/Package.h"
#include "platform/text/utf8.h"

namespace folioport::document {
namespace {

// Word processors compare names without regard to case.
Package::Bookmark& bookmarkOf(Part& part, std::string_view name) {
    // The lookup creates a missing entry, whose id 0 means that no number was given yet. "Note"
    // and "note" share one entry.
    Package::Bookmark& bookmark = part.package.bookmarks[lowerCase(name)];
    if (bookmark.id == 0) bookmark.id = part.package.ids.next(IdGenerator::Bookmark);
    return bookmark;
}

}  // namespace

// Of several bookmarks with one name the first one counts.

void RenderToOOX(Part& part, const RtfBookmarkStart& start) {
    if (start.Name.empty()) return;
    Package::Bookmark& bookmark = bookmarkOf(part, start.Name);
    // Sets the flag and tests its old value in one step, so a second start writes nothing.
    if (std::exchange(bookmark.started, true)) return;
    part.xml += "<w:bookmarkStart";
    appendAttribute(part.xml, "w:id", bookmark.id);
    if (start.FirstColumn.has_value()) appendAttribute(part.xml, "w:colFirst", *start.FirstColumn);
    if (start.LastColumn.has_value()) appendAttribute(part.xml, "w:colLast", *start.LastColumn);
    appendAttribute(part.xml, "w:name", start.Name);
    part.xml += "/>";
}

void RenderToOOX(Part& part, const RtfBookmarkEnd& end) {
    if (end.Name.empty()) return;
    Package::Bookmark& bookmark = bookmarkOf(part, end.Name);
    // Ends have a flag of their own, so the first end is written whether or not a start was.
    if (std::exchange(bookmark.ended, true)) return;
    part.xml += "<w:bookmarkEnd";
    appendAttribute(part.xml, "w:id", bookmark.id);
    part.xml += "/>";
}

}  // namespace folioport::document
