/*
 * Turns the collected objects, fonts, pages and links into one finished file, on disk or in a
 * string. Both saves run the same routine and differ just in the sink that takes its bytes. Stored
 * objects and fonts go out first, then the catalog, and last the trailer that leads to it.
 */
#include "components/pdfwriter/document/CPdfDocument.h"

#include "components/pdfwriter/file/FileWriter.h"
#include "platform/files/BufferedFileWriter.h"
#include "platform/files/TargetFile.h"

namespace folioport::pdfwriter {

void CPdfDocument::SaveToFile(const std::filesystem::path& file) {
    constexpr HRESULT cannotMake = codeOf(CPdfError::fileWrite);
    constexpr HRESULT cannotWrite = codeOf(CPdfError::fileIo);
    TargetFile target = withCode(cannotMake, [&] { return TargetFile(file); });
    BufferedFileWriter output = withCode(cannotMake, [&] { return BufferedFileWriter(target); });
    write([&](std::string_view bytes) { withCode(cannotWrite, [&] { output.Write(bytes); }); });
    withCode(cannotWrite, [&] {
        // Closed before the commit, so that the buffer's last bytes are in the new file when it
        // takes the older one's place.
        output.close();
        target.commit();
    });
}

std::string CPdfDocument::SaveToMemory() {
    std::string file;
    write([&](std::string_view bytes) { file += bytes; });
    return file;
}

void CPdfDocument::write(ByteSink sink) {
    requireIntact();
    // The writer gets the key as it is made, so this comes before the first byte.
    const std::optional<CPdfEncryptDict::Protection> protection = encryption_.Prepare();
    FileWriter file(objects_, std::move(sink), protection ? protection->key : std::string());
    objects_.WriteAll(file);
    runFonts_.write(file);
    CPdfDict trailer{{"Root", writeCatalog(file)}, {"Info", file.add(info_.dictionary())}};
    if (protection) {
        // A reader needs this dictionary to work out the key, so it can't be encrypted itself.
        trailer.Add("Encrypt", file.addInClear(protection->dictionary));
        trailer.Add("ID", CPdfArray{protection->identifier, protection->identifier});
    }
    file.finish(std::move(trailer));
}

Reference CPdfDocument::writeCatalog(FileWriter& file) {
    CPdfDict catalog = catalog_.dictionary(pages_);
    // Written ahead of the pages, since a page's object refers to its annotations.
    Navigation::AnnotationsByPage annotations = navigation_.writeAnnotations(file, pages_);
    catalog.Add("Pages", pages_.write(file, [&](const CPdfPage& page) { return std::move(annotations[&page]); }));
    if (const Reference outline = navigation_.outline().write(file, pages_)) catalog.Add("Outlines", outline);
    // A font can turn out to need a later version when the header is written already.
    if (objects_.version() > file.version()) catalog.Add("Version", Name{versionText(objects_.version())});
    return file.add(std::move(catalog));
}

}  // namespace folioport::pdfwriter
