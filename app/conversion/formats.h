#pragma once

#include <span>

#include "interfaces/OfficeFileType.h"

namespace folioport::window {

/// A format that documents can be converted to. Filters, start page, buttons and runs are made from this table.
struct TargetFormat {
    OfficeFileType type;
    const char* label;  // also the end of the names of its button ("btnToPDF") and action ("actToPDF")
    const char* extension;
    bool takesPresentations, takesScans, takesPdf;  // besides all texts
    bool hasSettings;
};

std::span<const TargetFormat> targetFormats();
/// Null when nothing can be converted to it.
const TargetFormat* findTarget(OfficeFileType type);

/// A format that the window opens.
struct SourceFormat {
    OfficeFileType type;
    const char* description;  // "%1" is the word for a file, document or presentation
    const char* word;         // its key among the texts
    const char* patterns;     // of file names, with blanks between them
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
