#include "components/engine/conversion/directConversion.h"

#include "components/common/createOrFail.h"
#include "components/common/requireSuccess.h"
#include "components/engine/conversion/sameFormatCopy.h"
#include "platform/files/TemporaryFolder.h"
#include "platform/xml/XmlStringWriter.h"

namespace folioport::engine {

namespace {

/// Has the source's component write a file of another type instead of a pivot folder.
std::string writeInstead(OfficeFileType type, const std::filesystem::path& file) {
    return "<NoStandartOpen destinationtype=\"" + std::to_string(type) + "\" destinationpath=\"" +
           EscapeXml(file.string()) + "\"/>";
}

void load(SourceDocument& source, IKwOfficeFileConverter& converter, OfficeFileType type,
          const std::filesystem::path& file, const std::string& xmlOptions) {
    const Subscription subscription = converter.Subscribe(source.progress());
    converter.SetFileType(type);
    common::requireSuccess(converter.LoadFromFile(file, {}, xmlOptions, source.stopToken()), converter,
                           "the document can't be read");
}

void convertSpreadsheet(SourceDocument& source, const ConversionDestination& destination) {
    source.progress().setWindow(0, 0.5);
    const auto converter =
        loadSeparately(source, source.loadOptions(writeInstead(fileType::xlsx, destination.fileName)));
    source.checkpoint();
    source.progress().setWindow(0.5, 1);
    const Subscription subscription = converter->Subscribe(source.progress());
    converter->SetFileType(destination.type);
    common::requireSuccess(
        converter->SaveToFile(destination.fileName, {}, saveOptions(destination), source.stopToken()), *converter,
        "the document can't be written");
}

void convertSpreadsheetToMht(SourceDocument& source, const ConversionDestination& destination) {
    const TemporaryFolder folder = source.makeWorkFolder(errorWorkFolder);
    const std::filesystem::path html = folder.path() / "document.htm";
    source.progress().setWindow(0, 0.5);
    const auto converter = loadSeparately(source, source.loadOptions(writeInstead(fileType::html, html)));
    source.checkpoint();
    source.progress().setWindow(0.5, 1);
    load(source, *converter, fileType::html, html,
         "<Options><FileType>70</FileType>" + writeInstead(fileType::mht, destination.fileName) + "</Options>");
}

}  // namespace

bool isConvertedDirectly(OfficeFileType source, const ConversionDestination& destination) {
    const bool toHtml = destination.type == fileType::html || destination.type == fileType::mht;
    if (fileType::isSpreadsheet(source)) return toHtml || fileType::isSpreadsheet(destination.type);
    // A page is packed as it is.
    return source == fileType::html && destination.type == fileType::mht &&
           !changesDocument(source, destination.options);
}

void convertDirectly(SourceDocument& source, const ConversionDestination& destination) {
    if (fileType::isSpreadsheet(destination.type)) {
        convertSpreadsheet(source, destination);
    } else if (fileType::isSpreadsheet(source.type()) && destination.type == fileType::mht) {
        convertSpreadsheetToMht(source, destination);
    } else {
        source.progress().setWindow(0, 1);
        loadSeparately(source,
                       source.loadOptions(writeInstead(destination.type, destination.fileName) + destination.options));
    }
}

Ref<IKwOfficeFileConverter> loadSeparately(SourceDocument& source, const std::string& xmlOptions) {
    auto converter = common::createOrFail<IKwOfficeFileConverter>("CKwOfficeFileConverter");
    converter->SetTempDirectory(source.temporaryFolder());
    load(source, *converter, source.type(), source.file(), xmlOptions);
    return converter;
}

}  // namespace folioport::engine
