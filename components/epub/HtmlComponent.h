#pragma once

#include <cstdint>
#include <filesystem>
#include <functional>

#include "components/epub/Book.h"
#include "interfaces/IOfficeHtmlFile.h"
#include "platform/object/Ref.h"

namespace folioport::epub {

/// The HTML component, whose progress goes on to `report`, which may throw Cancelled; its failures become exceptions
/// again.
class HtmlComponent : ProgressListener {
public:
    explicit HtmlComponent(std::function<void(std::int32_t)> report);

    void loadBook(const Book& book, const std::filesystem::path& pivotFolder);
    BookDetails saveChapter(const std::filesystem::path& chapterFile, const std::filesystem::path& pivotFolder);

private:
    void OnProgressEx(std::int32_t id, std::int32_t percent, std::int16_t& cancel) override;

    std::function<void(std::int32_t)> report_;
    Ref<IOfficeHtmlFile> html_;
    Subscription subscription_;
};

}  // namespace folioport::epub
