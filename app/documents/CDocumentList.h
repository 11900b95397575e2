#pragma once

#include <string>
#include <vector>

#include "app/documents/TDocumentInfo.h"

namespace folioport::window {

/// What one run is to do.
struct tagConversionParams {
    static constexpr int all = -229;
    static constexpr int none = -228;

    std::filesystem::path folder;
    OfficeFileType target = fileType::unknown;
    std::string options;  // what stands inside "Options"
    int selector = all;   // or the place of one document in the list
};

/// The documents that are open, in the order of their tabs.
class CDocumentList {
public:
    Document Add(const std::filesystem::path& path, OfficeFileType sourceFormat, Ref<IKwOfficeFile> file);
    Document FindById(int id) const;
    /// The place of the document, or -1.
    int FindByPath(const std::filesystem::path& path) const;
    int IndexOf(const Document& document) const;
    void Delete(int index);
    void Clear() { documents_.clear(); }
    int count() const { return static_cast<int>(documents_.size()); }
    /// Null when there is no such place.
    Document at(int index) const;
    auto begin() const { return documents_.begin(); }
    auto end() const { return documents_.end(); }

    /// The documents that a run takes: those that its target accepts and that have no error.
    std::vector<Document> takingPart(const tagConversionParams& request) const;
    /// The documents whose pictures a run can take out. They must have been prepared.
    std::vector<Document> withPictures() const;

    /// The engine's task for these documents, each to its `outputName`. Empty without documents.
    std::string BuildTaskXml(const tagConversionParams& request) const;

    /// Forgets how the last run ended.
    void ClearRunMarks();

private:
    std::vector<Document> documents_;
    int lastId_ = 0;
};

}  // namespace folioport::window
