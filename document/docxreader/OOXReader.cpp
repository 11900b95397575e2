#include "document/docxreader/OOXReader.h"

#include "document/docxreader/DocxReading.h"
#include "document/docxreader/MainOutline.h"
#include "document/docxreader/elements.h"
#include "document/docxreader/parts/OOXFontTableReader.h"
#include "document/docxreader/parts/OOXInformationReaders.h"
#include "document/docxreader/parts/OOXNumberingReader.h"
#include "document/docxreader/parts/OOXSettingsReader.h"
#include "document/docxreader/parts/OOXStyleTableReader.h"
#include "document/docxreader/parts/OOXThemeReader.h"
#include "document/docxreader/properties/OOXSectionPropertyReader.h"
#include "document/docxreader/text/Blocks.h"
#include "document/docxreader/text/OOXContentReader.h"
#include "document/docxreader/text/OOXParagraphReader.h"
#include "document/model/textFunctions.h"
#include "interfaces/ProgressListener.h"
#include "platform/object/Failure.h"

namespace folioport::document {
namespace {

std::string mainPartOf(const PackageFolder& package) {
    if (!std::filesystem::is_directory(package.root()))
        throw Failure(errorFileAccess, package.root().string() + ": no folder");
    if (const auto part = package.mainPart()) return *part;
    throw Failure(errorFileFormat, package.root().string() + ": the package has no main part");
}

// Tables of the document before those that refer to them: fonts and lists before styles, all before the text.
void readTables(DocxReading& reading, const OOXRelsReader& relationships) {
    RtfDocument& document = reading.document;
    document.DefaultCharProperty.SetDefaultOOX();
    document.DefaultParagraphProperty.SetDefaultOOX();
    document.Property.SplitPagesByParagraph = 0;
    document.Property.TrailingUnderline = 0;
    const auto load = [&](const char* type, std::string_view root) {
        return reading.loadOptional(relationships.partByType(type), {root});
    };
    if (const auto part = load("fontTable", "w:fonts")) {
        const OOXRelsReader own(reading.package, *relationships.partByType("fontTable"));
        OOXFontTableReader::Parse({.reading = reading, .relationships = own}, part->root());
    }
    const auto settings = load("settings", "w:settings");
    if (settings) OOXSettingsReader::Parse(document, settings->root());
    reading.theme = load("theme", "a:theme");
    if (reading.theme)
        OOXThemeReader::Parse(reading, reading.theme->root(),
                              settings ? settings->root().child("w:themeFontLang") : pugi::xml_node());
    if (const auto part = load("numbering", "w:numbering")) {
        const OOXRelsReader own(reading.package, *relationships.partByType("numbering"));
        OOXNumberingReader::Parse({.reading = reading, .relationships = own}, part->root());
    }
    if (const auto part = load("styles", "w:styles")) OOXStyleTableReader::Parse(reading, part->root());
    const Number font = document.DefaultCharProperty.Font;
    document.Property.DefaultFont = font.has_value() ? font : document.Fonts.AddItem("Times New Roman");
    reading.footnotes.Parse(reading, relationships.partByType("footnotes"));
    reading.endnotes.Parse(reading, relationships.partByType("endnotes"));
}

void readBackground(pugi::xml_node node, RtfDocumentProperty& property) {
    const std::string_view color = valueOf(node, "w:color");
    if (RtfColor::fromHexString(color)) property.PageColor = ParseHexColor(color);
}

void readInformation(DocxReading& reading) {
    const OOXRelsReader relationships(reading.package, "");
    RtfInformation& information = reading.document.Information;
    if (const auto part = reading.loadOptional(relationships.partByType("extended-properties"), {"Properties"}))
        OOXAppReader::Parse(information, part->root());
    if (const auto part = reading.loadOptional(relationships.partByType("core-properties"), {"cp:coreProperties"}))
        OOXCoreReader::Parse(information, part->root());
}

// Gives the items of a body to the receiver and ends its sections. `property` is that of the section before.
void readBody(OOXReaderParameter parameter, XmlWalk& main, MainOutline::Body& body, RtfSectionProperty& property,
              ItemReceiver& receiver, const std::function<void()>& progress) {
    auto section = body.sections.begin();
    parameter.section = &property;
    const auto beginSection = [&] {
        OOXSectionPropertyReader::Parse(parameter, *section, property);
        parameter.textWidth = textWidth(property);
        receiver.beginSection(property);
    };
    beginSection();

    Blocks blocks(main);
    bool isEmpty = true;
    const auto add = [&](TextItem item, bool endsSection) {
        receiver.item(std::move(item));
        isEmpty = false;
        if (endsSection && section != body.sections.end()) {
            receiver.endSection(property);
            if (++section != body.sections.end()) beginSection();
        }
        progress();
    };
    OOXContentReader::Parse(parameter, blocks, body.fields, add, body.longTables);
    // Without a paragraph there would be no page for headers and footers.
    if (isEmpty) receiver.item(OOXParagraphReader::Parse(parameter, {}));
    if (section != body.sections.end()) receiver.endSection(property);
}

}  // namespace

OOXReader::OOXReader(const std::filesystem::path& pivotFolder, RtfDocument& document,
                     std::function<void(std::int32_t)> progress, ReadingOptions options)
    : reading_(std::make_unique<DocxReading>(pivotFolder, document, options)), progress_(std::move(progress)) {}

OOXReader::~OOXReader() = default;

void OOXReader::ParseTables() {
    readTables(*reading_, OOXRelsReader(reading_->package, mainPartOf(reading_->package)));
    readInformation(*reading_);
}

void OOXReader::Parse(ItemReceiver& receiver) {
    const PackageFolder& package = reading_->package;
    const std::string mainPart = mainPartOf(package);
    reading_->checkpoint = [this] {
        if (progress_) progress_(reading_->progress);
    };
    const auto report = [&](double share) {
        reading_->progress = static_cast<std::int32_t>(share * wholeProgress);
        reading_->checkpoint();
    };
    MainOutline outline(reading_->walk(mainPart), [&] { report(0); });
    if (outline.bodies.empty())
        throw Failure(errorFileFormat, package.fileOf(mainPart).string() + ": no text document");

    const OOXRelsReader relationships(package, mainPart);
    readTables(*reading_, relationships);
    readBackground(outline.background, reading_->document.Property);
    readInformation(*reading_);

    const OOXReaderParameter parameter{.reading = *reading_, .relationships = relationships, .hasNotes = true};
    RtfSectionProperty property;
    XmlWalk main = reading_->walk(mainPart);
    main.next();
    main.open();
    while (!outline.bodies.empty() && main.next()) {
        if (main.name() != "w:body") continue;
        main.open();
        readBody(parameter, main, outline.bodies.front(), property, receiver, [&] { report(main.progress()); });
        outline.bodies.pop_front();
    }
    report(1);
}

}  // namespace folioport::document
