/*
 * Converts a plain text file to a folder of OOXML and back. load() has a TxtReader feed an
 * OOXWriter; save() has an OOXReader drive a TxtWriter through a walk, and the text reaches the
 * target through an EncodedFile.
 */
#include "components/txt/COfficeTxtFile.h"

#include "components/txt/EncodedFile.h"
#include "components/txt/TxtReader.h"
#include "components/txt/TxtWriter.h"
#include "components/txt/chosenCodePage.h"
#include "document/docxreader/OOXReader.h"
#include "document/docxwriter/OOXWriter.h"
#include "platform/files/TargetFile.h"
#include "platform/files/files.h"

namespace folioport {

void COfficeTxtFile::load(const std::filesystem::path& sourceFile, const std::filesystem::path& destinationFolder,
                          const common::Options& options) {
    const std::optional<int> codePage = txt::chosenCodePage(options);
    // Both paths are checked before the writer is made for the folder.
    requireReadableFile(sourceFile);
    if (!std::filesystem::is_directory(destinationFolder))
        throw Failure(errorFileAccess, destinationFolder.string() + ": no folder");

    document::RtfDocument document;
    document::OOXWriter writer(document, destinationFolder);
    txt::TxtReader(document, writer, percentSteps()).read(sourceFile, codePage);
    writer.finish();
}

void COfficeTxtFile::save(const std::filesystem::path& destinationFile, const std::filesystem::path& sourceFolder,
                          const common::Options& options) {
    // Without a choice, text is saved as UTF-8, whereas load() passes the lack of one on to the
    // reader.
    const int codePage = txt::chosenCodePage(options).value_or(txt::utf8Page);
    TargetFile target(destinationFile);
    txt::EncodedFile file(target, codePage);

    document::RtfDocument document;
    txt::TxtWriter writer(file, document);
    document::SeenWalk walk(document, writer);
    document::OOXReader(sourceFolder, document, percentSteps(), {.prefersText = true}).Parse(walk);
    // The order matters: the walk ends before its file is closed, and commit() comes last, so a
    // failure before it leaves the target uncommitted.
    walk.finish();
    file.close();
    target.commit();
}

}  // namespace folioport
