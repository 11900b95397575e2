/*
 * Loads and saves scripts page by page through a command renderer, or by way of the pivot folder
 * if none is set. A load either records each line at once or gives the renderer this object as a
 * source, whose DrawPage draws the kept lines later. SetCommandRenderer has to precede each load
 * that is to make pages, since load takes the renderer away; save leaves it set.
 */
#include "tests/fakes/PagedFile.h"

#include <sstream>

#include "platform/files/BufferedFileWriter.h"
#include "platform/files/files.h"
#include "tests/fakes/CCallLog.h"
#include "tests/fakes/PageText.h"

namespace folioport {

namespace {

/// Leaves no trace in the call log.
class QuietPageText : public PageText {
public:
    HRESULT SetAddParam(const std::string&, const AddParam&) override { return S_OK; }
};

/// The text that the page shows by itself.
std::string textAlone(const IKwDocumentRenderer& pages, std::int32_t page) {
    Ref<IKwOfficePages> metafile;
    const auto target = make<QuietPageText>();
    // The metafile holds this one page, hence index 0. If there is none, the text stays empty.
    if (pages.GetMetafile(page, metafile) == S_OK) metafile->DrawPage(0, *target, {});
    return target->text();
}

}  // namespace

HRESULT PagedFile::SetCommandRenderer(const Ref<IKwDocumentRenderer>& renderer) {
    renderer_ = renderer;
    return S_OK;
}

HRESULT PagedFile::GetPageInfo(std::int32_t, double& width, double& height, double& dpiX, double& dpiY) {
    width = 210;
    height = 297;
    dpiX = dpiY = 72;
    return S_OK;
}

HRESULT PagedFile::DrawPage(std::int32_t page, IKwRenderer& renderer, std::stop_token) {
    return ResultKeeper::answer([&] {
        // at() throws for a page out of range, so that case leaves by exception just as a torn
        // page does.
        if (pages_.at(page) == "torn") throw Failure(errorFileFormat, "the page is torn");
        renderer.CommandDrawText(pages_.at(page), 20, 100, 0, 0, 0);
    });
}

void PagedFile::load(const std::filesystem::path& sourceFile, const std::filesystem::path& destinationFolder,
                     const common::Options& options) {
    // Taken out of the member because SetPages below gives the renderer a reference to this
    // object; with renderer_ still set, the two would hold each other.
    const auto renderer = std::exchange(renderer_, {});
    if (!renderer) return COfficeTxtFile::load(sourceFile, destinationFolder, options);

    std::istringstream script(readFile(sourceFile));
    std::string line;
    // The format's own first line is no page and is dropped.
    std::getline(script, line);
    const auto recorder = renderer.as<IKwRenderer>();
    while (std::getline(script, line)) {
        // A command line is a page as well: "progress 300000" reports and is then kept as text.
        carryOut(line);
        pages_.push_back(line);
        if (!handsOver_) {
            recorder->NewPage();
            recorder->CommandDrawText(line, 20, 100, 0, 0, 0);
            recorder->EndCommand(IKwRenderer::page);
        }
        checkCancelled();
    }
    if (!handsOver_) return;
    std::vector<PageSize> sizes;
    for (const std::string& page : pages_)
        sizes.push_back(page.starts_with("wide") ? PageSize{297, 210} : PageSize{210, 297});
    renderer->SetPages(Ref<IKwOfficePages>(this), std::move(sizes));
}

void PagedFile::save(const std::filesystem::path& destinationFile, const std::filesystem::path& sourceFolder,
                     const common::Options& options) {
    if (!renderer_) return COfficeTxtFile::save(destinationFile, sourceFolder, options);

    std::string text = firstLine_ + "\n";
    const std::int32_t count = renderer_->PagesCount();
    for (std::int32_t page = 0; page < count; ++page) {
        const auto target = make<PageText>();
        renderer_->DrawPage(page, *target, 0, 0, stop());
        // Both ways of drawing a page have to give the same text. A difference throws before
        // writeFile, so no file is written.
        if (textAlone(*renderer_, page) != target->text()) throw Failure(errorUnexpected, "the metafile differs");
        text += target->text() + "\n";
        // In millionths: of four pages the first reports 250000, the last 1000000. With no pages
        // the loop doesn't run, so count is never 0 here.
        report((page + 1) * 1'000'000 / count);
    }
    writeFile(destinationFile, text);
}

}  // namespace folioport
