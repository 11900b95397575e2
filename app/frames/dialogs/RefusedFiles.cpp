/*
 * Sorts the names of refused files into two lists and joins them into one message, with the files
 * for the command last, under a note of their own.
 */
#include "app/frames/dialogs/RefusedFiles.h"

#include "app/conversion/formats.h"
#include "app/languages/languages.h"
#include "app/util/convertCommand.h"

namespace folioport::window {

void RefusedFiles::add(const QString& name, const QString& reason) {
    others_ += reason.isEmpty() ? name : name + ": " + languages::reason(reason);
}

void RefusedFiles::add(const TDocumentInfo& document, OfficeFileType target) {
    const QString name = document.GetShortFileName();
    // The order matters: a document with an error is listed with its reason, even if it also has
    // the target's format already.
    if (document.has(dsError)) return add(name, document.reason);
    if (document.sourceFormat == target) return add(name, languages::text("stAlready", fileType::nameOf(target)));
    isForCommand(target, document.sourceFormat) ? addForCommand(name) : add(name, {});
}

QString RefusedFiles::below(const QString& heading) const {
    QStringList parts{heading, others_.join('\n')};
    if (!forCommand_.isEmpty()) parts << languages::text("noteConvertTool", convertCommand()) << forCommand_.join('\n');
    // Without this an empty heading or list would leave blank paragraphs.
    parts.removeAll("");
    return parts.join("\n\n");
}

}  // namespace folioport::window
