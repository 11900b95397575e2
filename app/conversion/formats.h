#pragma once

#include <QString>
#include <span>

#include "interfaces/OfficeFileType.h"

namespace folioport::window {

/// A format that documents can be converted to. Start page, buttons and runs are made from this table.
struct TargetFormat : fileType::Format {
    bool takesPresentations, takesScans, takesPdf;  // besides all texts
    bool hasSettings;

    /// Also the end of the names of its button ("btnToPDF") and action ("actToPDF").
    QString label() const { return QString::fromUtf8(name); }
};

std::span<const TargetFormat> targetFormats();
/// Null when nothing can be converted to it.
const TargetFormat* findTarget(OfficeFileType type);

/// A format that the window opens.
struct SourceFormat : fileType::Format {
    const char* description;  // "%1" is the word for a file, document or presentation
    const char* word;         // its key among the texts

    /// Of file names, with blanks between them.
    QString patterns() const;
};

std::span<const SourceFormat> sourceFormats();
bool canBeOpened(OfficeFileType type);

bool acceptsSource(OfficeFileType target, OfficeFileType source);
/// Whether ./convert takes such a source to a target that doesn't accept it here.
bool isForCommand(OfficeFileType target, OfficeFileType source);
/// Whether the pictures of such a document can be taken out.
bool canHavePicturesExtracted(OfficeFileType source);
/// The target that suits a document which the current one can't take; unknown when nothing should change.
OfficeFileType availableTarget(OfficeFileType source);

}  // namespace folioport::window
