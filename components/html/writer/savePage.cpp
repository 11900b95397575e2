#include "components/html/writer/savePage.h"

#include "components/html/mime/MessageWriter.h"
#include "components/html/writer/PageTarget.h"
#include "components/html/writer/PageWriter.h"
#include "document/docxreader/OOXReader.h"
#include "platform/files/BufferedFileWriter.h"
#include "platform/files/files.h"
#include "platform/text/utf8.h"

namespace folioport::html::writer {
namespace {

/// A document as a page, before it is in any file.
class WrittenPage {
public:
    WrittenPage(const std::filesystem::path& file, std::string_view folderName, PageWriter::Form form,
                const std::filesystem::path& pivotFolder, const SaveProgress& progress)
        : progress_(progress),
          pictures_(folderName, [this] { progress_(reached_); }),
          writer_(document_, pictures_, form) {
        document::SeenWalk walk(document_, writer_);
        const auto onProgress = [this](std::int32_t value) { progress_(reached_ = value); };
        document::OOXReader reader(pivotFolder, document_, onProgress,
                                   {.keepsOpenWidths = true, .prefersDrawingMl = true});
        reader.Parse(walk);
        walk.finish();
        writer_.finish(validUtf8(file.stem().string()));
    }

    BookDetails details() const { return writer_.details(); }

    void saveAs(PageTarget& target) const {
        for (const PictureFile& picture : pictures_.files()) {
            target.addPicture(picture.name, picture.bytes());
            progress_(reached_);
        }
        target.commit([this](BufferedFileWriter& page) {
            writer_.writeTo([&](std::string_view markup) { page.Write(markup); });
        });
    }

    void saveAs(MessageWriter& message, std::string_view address) const {
        std::string page;
        writer_.writeTo([&](std::string_view markup) { page += markup; });
        message.addPart(address, "text/html; charset=utf-8", page);
        for (const PictureFile& picture : pictures_.files()) {
            message.addPart(pictures_.addressOf(picture), mediaTypeOf(picture.format), picture.bytes());
            progress_(reached_);
        }
        message.finish();
    }

private:
    const SaveProgress& progress_;
    std::int32_t reached_ = 0;
    PagePictures pictures_;
    document::RtfDocument document_;
    PageWriter writer_;
};

BookDetails saveWithFolder(const std::filesystem::path& file, PageWriter::Form form,
                           const std::filesystem::path& pivotFolder, const SaveProgress& progress) {
    PageTarget target(file);
    const WrittenPage page(file, companionFolder(file).filename().string(), form, pivotFolder, progress);
    page.saveAs(target);
    return page.details();
}

}  // namespace

void savePage(const std::filesystem::path& file, const std::filesystem::path& pivotFolder,
              const SaveProgress& progress) {
    saveWithFolder(file, PageWriter::Form::page, pivotFolder, progress);
}

BookDetails saveChapter(const std::filesystem::path& file, const std::filesystem::path& pivotFolder,
                        const SaveProgress& progress) {
    return saveWithFolder(file, PageWriter::Form::chapter, pivotFolder, progress);
}

void saveArchive(const std::filesystem::path& file, const std::filesystem::path& pivotFolder,
                 const SaveProgress& progress) {
    constexpr std::string_view pageAddress = "page.html";
    TargetFile target(file);
    const WrittenPage page(file, companionFolder(pageAddress).string(), PageWriter::Form::page, pivotFolder, progress);
    BufferedFileWriter output(target);
    MessageWriter message(output, page.details().title);
    page.saveAs(message, pageAddress);
    output.close();
    target.commit();
}

}  // namespace folioport::html::writer
