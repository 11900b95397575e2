#include "components/epub/HtmlComponent.h"

#include "components/common/createOrFail.h"
#include "components/common/requireSuccess.h"

namespace folioport::epub {

HtmlComponent::HtmlComponent(std::function<void(std::int32_t)> report)
    : relay_(std::move(report)),
      html_(common::createOrFail<IOfficeHtmlFile>("COfficeHtmlFile")),
      subscription_(html_->Subscribe(relay_)) {}

void HtmlComponent::loadBook(const Book& book, const std::filesystem::path& pivotFolder) {
    common::requireSuccess(html_->LoadBook(book.folder, book.spineItems, book.details, pivotFolder), *html_,
                           "the chapters can't be read");
}

BookDetails HtmlComponent::saveChapter(const std::filesystem::path& chapterFile,
                                       const std::filesystem::path& pivotFolder) {
    BookDetails details;
    common::requireSuccess(html_->SaveChapter(chapterFile, pivotFolder, details), *html_, "a chapter can't be written");
    return details;
}

}  // namespace folioport::epub
