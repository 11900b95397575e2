/*
 * Carries out one task: settles all formats, copies where source and destination already agree,
 * and converts the rest. The steps share one list of destinations, which shrinks as copies are
 * made, so the document is opened only if something is left. Any step may throw; the worker that
 * called run() then reports the failure and moves on to its next task.
 */
#include "components/engine/conversion/TaskConversion.h"

#include <algorithm>
#include <string>

#include "components/common/createOrFail.h"
#include "components/common/requireSuccess.h"
#include "components/engine/conversion/SourceDocument.h"
#include "components/engine/conversion/directConversion.h"
#include "components/engine/conversion/picturesFolder.h"
#include "components/engine/conversion/pivotConversion.h"
#include "components/engine/conversion/sameFormatCopy.h"
#include "platform/files/files.h"
#include "platform/object/Failure.h"
#include "platform/text/utf8.h"

namespace folioport::engine {

// The destinations are copied because later steps fill in their types, remove and reorder them,
// while the batch's task is const.
TaskConversion::TaskConversion(FolioportManager& manager, const ConversionTask& task)
    : manager_(manager),
      task_(task),
      progress_(manager, task.id),
      checker_(common::createOrFail<IKwOfficeFormatChecker>("CKwOfficeFormatChecker")),
      type_(task.type),
      destinations_(task.destinations) {}

void TaskConversion::run() {
    requireReadableFile(task_.fileName);
    // Checks all destinations before the first file is written, so one impossible format fails the
    // task without leaving half of its results.
    resolveFormats();
    copySameFormat();
    manager_.fileStarted(task_.id);
    if (!destinations_.empty()) convertOthers();
    // Also reached when everything was copied, so the client gets a start and a completion for
    // such a task too. A failed one never gets here.
    manager_.fileCompleted(task_.id);
}

void TaskConversion::resolveFormats() {
    // A type given in the task is taken as it is; only 0 or less has the content examined.
    if (type_ <= 0) checker_->GetFileFormat(task_.fileName, type_);
    if (type_ <= 0) throw Failure(errorConversion, common::reasonOf(*checker_, "the file's format isn't recognised"));
    for (ConversionDestination& destination : destinations_) {
        if (destination.type <= 0) destination.type = fileType::ofExtension(destination.fileName.extension().string());
        if (destination.type <= 0) {
            throw Failure(errorConversion, destination.fileName.string() + ": the extension names no known format");
        }
        bool canConvert = false;
        checker_->CanConvert(type_, destination.type, canConvert);
        if (!canConvert) {
            throw Failure(errorConversion, std::string(fileType::nameOf(type_)) + " can't be converted to " +
                                               std::string(fileType::nameOf(destination.type)));
        }
    }
}

void TaskConversion::copySameFormat() {
    // A text whose encoding has to be named becomes UTF-8.
    if (type_ == fileType::txt && changesDocument(type_, task_.options)) return;
    // The test itself makes the copy, which works because erase_if() asks once for each element.
    // If a copy throws, the list is left half sorted, but the task ends with it.
    std::erase_if(destinations_, [&](const ConversionDestination& destination) {
        if (destination.type != type_ || changesDocument(type_, destination.options)) return false;
        // A template, or a document with macros, isn't a plain one.
        const std::string extension = task_.fileName.extension().string();
        // Taking "a.DOCX" to "b.docx" is a copy, since case doesn't count. A source "a.dotx" of
        // this type goes through a conversion to become "b.docx".
        if (type_ == fileType::docx && !equalIgnoringCase(extension, destination.fileName.extension().string()))
            return false;
        manager_.checkpoint();
        // The callback lets a pause or a stop take effect within the copying too, not just before
        // it.
        copyDocument(task_.fileName, destination.fileName, type_, [&] { manager_.checkpoint(); });
        return true;
    });
}

void TaskConversion::convertOthers() {
    SourceDocument source(manager_, progress_, task_, type_);
    // Moves pictures folders and direct conversions to the front and returns the remainder. From A
    // (pivot), B (pictures) and C (direct) come B, C and then A; being stable, it keeps the task's
    // order within both groups.
    const auto fromPivot = std::ranges::stable_partition(destinations_, [&](const ConversionDestination& destination) {
        return destination.type == fileType::picturesFolder || isConvertedDirectly(type_, destination);
    });
    for (const ConversionDestination& destination : std::ranges::subrange(destinations_.begin(), fromPivot.begin())) {
        manager_.checkpoint();
        if (destination.type == fileType::picturesFolder) {
            makePicturesFolder(source, destination.fileName);
        } else {
            convertDirectly(source, destination);
        }
        progress_.setWindow(1, 1);
    }
    // All remaining destinations are passed on in one call, together with the source that the loop
    // above has used.
    if (!fromPivot.empty()) convertFromPivot(source, fromPivot);
}

}  // namespace folioport::engine
