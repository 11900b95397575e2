#pragma once

#include <cstdint>
#include <filesystem>
#include <functional>

#include "components/common/formats/ProgressRelay.h"
#include "components/epub/Book.h"
#include "interfaces/IOfficeHtmlFile.h"
#include "platform/object/Ref.h"

namespace folioport::epub {

/// The HTML component, whose progress goes on to `report`, which may throw Cancelled; its failures become exceptions
/// again.
class HtmlComponent {
public:
    explicit HtmlComponent(std::function<void(std::int32_t)> report);

    void loadBook(const Book& book, const std::filesystem::path& pivotFolder);
    BookDetails saveChapter(const std::filesystem::path& chapterFile, const std::filesystem::path& pivotFolder);

private:
    common::ProgressRelay relay_;
    Ref<IOfficeHtmlFile> html_;
    Subscription subscription_;
};

}  // namespace folioport::epub
