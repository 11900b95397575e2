/*
 * Keeps the open documents in one vector and picks out those that a run may take. A document has a
 * lasting id, by which notices find it, and a changing place, which the selector of a request
 * uses. A failed search gives null or -1, and both at and Delete accept -1.
 */
#include "app/documents/CDocumentList.h"

#include <algorithm>

#include "app/conversion/formats.h"
#include "interfaces/TaskXml.h"
#include "platform/files/XmlFileNames.h"

namespace folioport::window {

// The first document gets id 1, and neither Delete nor Clear resets the counter, so a late notice
// can't reach another document and 0 stays free for none.
Document CDocumentList::Add(const std::filesystem::path& path, OfficeFileType sourceFormat, Ref<IKwOfficeFile> file) {
    return documents_.emplace_back(std::make_shared<TDocumentInfo>(++lastId_, path, sourceFormat, std::move(file)));
}

Document CDocumentList::FindById(int id) const {
    const auto found = std::ranges::find(documents_, id, [](const Document& document) { return document->id; });
    return found == documents_.end() ? nullptr : *found;
}

// Paths are compared as they stand, so callers must pass the same normalised form that Add was
// given.
int CDocumentList::FindByPath(const std::filesystem::path& path) const {
    const auto found = std::ranges::find(documents_, path, [](const Document& document) { return document->path; });
    return found == documents_.end() ? -1 : static_cast<int>(found - documents_.begin());
}

int CDocumentList::IndexOf(const Document& document) const {
    const auto found = std::ranges::find(documents_, document);
    return found == documents_.end() ? -1 : static_cast<int>(found - documents_.begin());
}

void CDocumentList::Delete(int index) {
    if (index >= 0 && index < count()) documents_.erase(documents_.begin() + index);
}

Document CDocumentList::at(int index) const { return index >= 0 && index < count() ? documents_[index] : nullptr; }

std::vector<Document> CDocumentList::takingPart(const tagConversionParams& request) const {
    std::vector<Document> chosen;
    for (int index = 0; index < count(); ++index) {
        const Document& document = documents_[index];
        // Selector 2 takes only the third document; none (-228) equals no index, so nothing is
        // chosen.
        if (request.selector != tagConversionParams::all && request.selector != index) continue;
        if (acceptsSource(request.target, document->sourceFormat) && !document->has(dsError | dsClosing))
            chosen.push_back(document);
    }
    return chosen;
}

std::vector<Document> CDocumentList::withPictures() const {
    std::vector<Document> chosen;
    std::ranges::copy_if(documents_, std::back_inserter(chosen), [](const Document& document) {
        // Only a count of 0 rules a document out; -1, set while a renewed file isn't prepared yet,
        // passes this part of the test.
        return canHavePicturesExtracted(document->sourceFormat) && document->imagesCount != 0 &&
               document->has(dsParsed) && !document->has(dsError | dsClosing);
    });
    return chosen;
}

std::string CDocumentList::BuildTaskXml(const tagConversionParams& request) const {
    const std::vector<Document> documents = takingPart(request);
    if (documents.empty()) return {};
    TaskXml xml;
    for (const Document& document : documents) {
        xml.add({document->id, XmlFileNames::nameFor(document->path), document->sourceFormat},
                {XmlFileNames::nameFor(request.folder / document->outputName), request.target, request.options});
    }
    return xml.take();
}

void CDocumentList::ClearRunMarks() {
    for (const Document& document : documents_) {
        document->exclude(dsConverting | dsQueued);
        document->forgetConvertError();
        document->lastRun = TDocumentInfo::none;
        // The reason field serves failed openings and failed runs alike, so the text of an opening
        // that failed has to survive here.
        if (!document->has(dsOpenError)) document->reason.clear();
    }
}

}  // namespace folioport::window
