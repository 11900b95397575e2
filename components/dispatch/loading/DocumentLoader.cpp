/*
 * Settles the format of a source and reads it on the road that suits it. The constructor finds the
 * type, and load() chooses by that type and the options. Recorded pages go into a renderer that
 * the component gets before it loads; a spreadsheet goes to a raw folder, from there to HTML and,
 * unless the HTML itself is wanted, on into the document's folder; the rest is loaded into that
 * folder directly. Every load and save runs through the one Operation, which also takes the
 * progress and the page limit.
 */
#include "components/dispatch/loading/DocumentLoader.h"

#include <numeric>

#include "components/common/requireSuccess.h"
#include "components/dispatch/CreateFormatComponent.h"
#include "components/dispatch/DetectFileFormat.h"
#include "components/dispatch/SelectedPages.h"
#include "interfaces/IKwPagedFile.h"
#include "interfaces/IOfficePresentationFile.h"
#include "interfaces/IXPSFile.h"
#include "platform/files/XmlFileNames.h"
#include "platform/object/Failure.h"
#include "platform/object/create.h"
#include "platform/text/numbers.h"

namespace folioport::dispatch {

// The operation and the text of the options are kept by reference, so both must outlive the
// loader.
DocumentLoader::DocumentLoader(Operation& operation, std::filesystem::path sourceFile, const std::string& xmlOptions)
    : operation_(operation),
      sourceFile_(std::move(sourceFile)),
      xmlOptions_(xmlOptions),
      options_(xmlOptions),
      type_(leadingNumber(textOf(options_["FileType"]))) {
    // A type named in the options wins; the file itself is looked at only when they give none.
    if (type_ == fileType::unknown) type_ = DetectFileFormat(sourceFile_);
    if (type_ == fileType::unknown) throw Failure(errorFileFormat, reasonForUnknownFormat(sourceFile_));
}

bool DocumentLoader::recordsPages() const {
    // A PDF is recorded only if the options have a Display element; without it, it is loaded into
    // the folder.
    return type_ == fileType::djvu || type_ == fileType::xps || fileType::isPicture(type_) ||
           (type_ == fileType::pdf && options_.find("Display"));
}

void DocumentLoader::load(Document& document, Ref<IKwDocumentRenderer>& pages,
                          const std::filesystem::path& temporaryFolder) {
    document.type = type_;
    const auto component = CreateFormatComponent(type_);
    const pugi::xml_node target = options_["NoStandartOpen"];
    if (recordsPages()) {
        // Without NoStandartOpen every spreadsheet goes through HTML. With it, only one whose
        // destinationtype is HTML does, and any other target is left to the component, which gets
        // the same options.
        loadPages(*component, document, pages);
    } else if (fileType::isSpreadsheet(type_) &&
               (!target || leadingNumber(target.attribute("destinationtype").value()) == fileType::html)) {
        loadSpreadsheet(*component, document, temporaryFolder);
    } else {
        operation_.load(*component, sourceFile_, document.folder, xmlOptions_);
    }
    // Asked of the same component object that has just loaded the source, whichever road it took.
    if (const auto presentation = component.as<IOfficePresentationFile>()) {
        common::requireSuccess(presentation->DrawingXml(document.drawingXml), *presentation,
                               "the slides can't be drawn");
    }
}

void DocumentLoader::loadPages(IKwOfficeFileTemplate& component, const Document& document,
                               Ref<IKwDocumentRenderer>& pages) {
    // Checked before the load, as the recording has nowhere else to go.
    if (!pages)
        throw Failure(errorUnexpected,
                      whyNotCreated("CKwDocumentRenderer", "there is no component that records pages"));
    if (auto* pagedFile = dynamic_cast<IKwPagedFile*>(&component)) pagedFile->SetCommandRenderer(pages);
    if (auto* xpsFile = dynamic_cast<IXPSFile*>(&component)) xpsFile->SetDocumentRenderer(pages);
    const std::int32_t maximumPages = leadingNumber(textOf(options_["MaxPageLoad"]));
    // The condition reads the caller's variable, not a copy of it, and counts what has been
    // recorded so far. A limit of 0 or less sets no condition.
    if (maximumPages > 0) operation_.setEnough([&pages, maximumPages] { return pages->PagesCount() >= maximumPages; });
    operation_.load(component, sourceFile_, document.folder, xmlOptions_);

    // A component may hand over all pages at once, or one more before it hears of the limit.
    if (maximumPages > 0 && pages->PagesCount() > maximumPages) {
        std::vector<std::int32_t> firstPages(maximumPages);
        std::iota(firstPages.begin(), firstPages.end(), 0);
        // With a limit of 3 and 5 recorded pages, the caller gets a view of pages 0, 1 and 2. The
        // view holds the whole recording and takes its place in the caller's variable.
        pages = make<SelectedPages>(pages, std::move(firstPages));
    }
}

void DocumentLoader::loadSpreadsheet(IKwOfficeFileTemplate& component, const Document& document,
                                     const std::filesystem::path& temporaryFolder) {
    const auto htmlWriter = create<IKwOfficeFileTemplate>("COfficeXlsxFile");
    if (!htmlWriter)
        throw Failure(errorFileFormat,
                      whyNotCreated("COfficeXlsxFile", "there is no component that turns a spreadsheet into HTML"));
    const TemporaryFolder workFolder(temporaryFolder);
    const std::filesystem::path rawFolder = workFolder.path() / "spreadsheet";
    std::filesystem::create_directory(rawFolder);
    const pugi::xml_node target = options_["NoStandartOpen"];
    const std::filesystem::path htmlFile =
        target ? XmlFileNames::fileFor(target.attribute("destinationpath").value()) : workFolder.path() / "Temp.htm";
    // Two steps of one half each for a target; otherwise three of about a third: 0 to 0.333, on to
    // 0.666, and the last up to 1.
    const double step = target ? 0.5 : 0.333;

    operation_.setPhase(0, step);
    operation_.report(0);
    operation_.load(component, sourceFile_, rawFolder, {});

    operation_.setPhase(step, 2 * step);
    operation_.report(0);
    operation_.save(*htmlWriter, htmlFile, rawFolder,
                    R"(<Options><FileType>257</FileType><HTML><SingleFile val = "true"/></HTML></Options>)");

    // With a target, the HTML file at destinationpath is the result, and the document's folder
    // gets nothing from here.
    if (!target) {
        operation_.setPhase(2 * step, 1);
        operation_.report(0);
        operation_.load(*CreateFormatComponent(fileType::html), htmlFile, document.folder,
                        "<Options><FileType>70</FileType></Options>");
    }
    operation_.setPhase(1, 1);
    operation_.report(0);
}

}  // namespace folioport::dispatch
