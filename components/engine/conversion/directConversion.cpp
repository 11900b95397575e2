#include "components/engine/conversion/directConversion.h"

#include "components/common/createOrFail.h"
#include "components/common/requireSuccess.h"
#include "components/engine/conversion/sameFormatCopy.h"
#include "platform/files/TemporaryFolder.h"
#include "platform/files/XmlFileNames.h"

namespace folioport::engine {

namespace {

/// Adds that the source's component is to write a file of another type instead of a pivot folder.
common::Options writeInstead(OfficeFileType type, const std::filesystem::path& file, common::Options options) {
    pugi::xml_node target = options.add("NoStandartOpen");
    target.append_attribute("destinationtype") = type;
    target.append_attribute("destinationpath") = XmlFileNames::nameFor(file).c_str();
    return options;
}

void load(SourceDocument& source, IKwOfficeFileConverter& converter, OfficeFileType type,
          const std::filesystem::path& file, const common::Options& options) {
    const Subscription subscription = converter.Subscribe(source.progress());
    converter.SetFileType(type);
    common::requireSuccess(converter.LoadFromFile(file, {}, options.xml(), source.stopToken()), converter,
                           "the document can't be read");
}

void convertSpreadsheet(SourceDocument& source, const ConversionDestination& destination) {
    source.progress().setWindow(0, 0.5);
    const auto converter =
        loadSeparately(source, writeInstead(fileType::xlsx, destination.fileName, source.loadOptions()));
    source.checkpoint();
    source.progress().setWindow(0.5, 1);
    const Subscription subscription = converter->Subscribe(source.progress());
    converter->SetFileType(destination.type);
    common::requireSuccess(
        converter->SaveToFile(destination.fileName, {}, saveOptions(destination).xml(), source.stopToken()), *converter,
        "the document can't be written");
}

void convertSpreadsheetToMht(SourceDocument& source, const ConversionDestination& destination) {
    const TemporaryFolder folder = source.makeWorkFolder(errorWorkFolder);
    const std::filesystem::path html = folder.path() / "document.htm";
    source.progress().setWindow(0, 0.5);
    const auto converter = loadSeparately(source, writeInstead(fileType::html, html, source.loadOptions()));
    source.checkpoint();
    source.progress().setWindow(0.5, 1);
    load(source, *converter, fileType::html, html,
         writeInstead(fileType::mht, destination.fileName, common::Options(fileType::html)));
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
        common::Options options = writeInstead(destination.type, destination.fileName, source.loadOptions());
        options.addAll(destination.options);
        loadSeparately(source, options);
    }
}

Ref<IKwOfficeFileConverter> loadSeparately(SourceDocument& source, const common::Options& options) {
    auto converter = common::createOrFail<IKwOfficeFileConverter>("CKwOfficeFileConverter");
    converter->SetTempDirectory(source.temporaryFolder());
    load(source, *converter, source.type(), source.file(), options);
    return converter;
}

}  // namespace folioport::engine
