#include "components/fo/elements/writeNote.h"

#include <utility>

#include "components/fo/elements/StoryWriter.h"

namespace folioport::fo {
namespace {

void writeSeparator(Writing& writing, const document::TextItemContainer& story, bool fullWidth) {
    if (!story.empty()) return writeStory(writing, story);
    writing.xml += "<fo:block>";
    writing.tag("x:note-separator").flag("full-width", fullWidth).endElement();
    writing.xml += "</fo:block>";
}

void writeFootnote(Writing& writing, const document::RtfFootnote& note) {
    writing.xml += "<fo:footnote><fo:inline>" + writing.noteNumber + "</fo:inline><fo:footnote-body>";
    writeStory(writing, note.Content);
    writing.xml += "</fo:footnote-body></fo:footnote>";
}

void keepEndnote(Writing& writing, const document::RtfFootnote& note) {
    writing.xml += writing.noteNumber;
    writing.xml.swap(writing.endnotes);
    writeStory(writing, note.Content);
    writing.xml.swap(writing.endnotes);
}

}  // namespace

void writeNote(Writing& writing, const document::RtfFootnote& note) {
    writing.noteNumber = writing.noteNumbers.next(note);
    note.Endnote ? keepEndnote(writing, note) : writeFootnote(writing, note);
    writing.noteNumber.clear();
}

void writeEndnotes(Writing& writing) {
    if (writing.endnotes.empty()) return;
    writeSeparator(writing, writing.document.EndnoteSeparator, false);
    writing.xml += std::exchange(writing.endnotes, {});
}

void writeFootnoteSeparators(Writing& writing) {
    writing.tag("fo:static-content").text("flow-name", "xsl-footnote-separator").beginContent();
    writeSeparator(writing, writing.document.FootnoteSeparator, false);
    writing.xml += "</fo:static-content>";
    writing.tag("fo:static-content").text("flow-name", "continuation-separator").beginContent();
    writeSeparator(writing, writing.document.FootnoteContinuationSeparator, true);
    writing.xml += "</fo:static-content>";
    if (writing.document.FootnoteContinuationNotice.empty()) return;
    writing.tag("fo:static-content").text("flow-name", "continuation-notice").beginContent();
    writeStory(writing, writing.document.FootnoteContinuationNotice);
    writing.xml += "</fo:static-content>";
}

}  // namespace folioport::fo
