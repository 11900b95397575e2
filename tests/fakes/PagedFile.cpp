#include "tests/fakes/PagedFile.h"

#include <sstream>

#include "platform/files/BufferedFileWriter.h"
#include "platform/files/files.h"
#include "tests/fakes/CCallLog.h"
#include "tests/fakes/PageText.h"

namespace folioport {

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
    return renderer.CommandDrawText(pages_.at(page), 20, 100, 0, 0, 0);
}

void PagedFile::load(const std::filesystem::path& sourceFile, const std::filesystem::path& destinationFolder,
                     const std::string& xmlOptions) {
    const auto renderer = std::exchange(renderer_, {});
    if (!renderer) return COfficeTxtFile::load(sourceFile, destinationFolder, xmlOptions);

    CCallLog::add(className_ + ".LoadFromFile " + sourceFile.filename().string() + " " + xmlOptions);
    std::istringstream script(readFile(sourceFile));
    std::string line;
    std::getline(script, line);
    const auto recorder = renderer.as<IKwRenderer>();
    while (std::getline(script, line)) {
        carryOut(line);
        pages_.push_back(line);
        if (!handsOver_) {
            recorder->NewPage();
            recorder->CommandDrawText(line, 20, 100, 0, 0, 0);
            recorder->EndCommand(IKwRenderer::page);
        }
        checkCancelled();
    }
    if (handsOver_) renderer->SetPages(Ref<IKwOfficePages>(this), std::vector<PageSize>(pages_.size(), {210, 297}));
}

void PagedFile::save(const std::filesystem::path& destinationFile, const std::filesystem::path& sourceFolder,
                     const std::string& xmlOptions) {
    if (!renderer_) return COfficeTxtFile::save(destinationFile, sourceFolder, xmlOptions);

    CCallLog::add(className_ + ".SaveToFile " + destinationFile.filename().string() + " " + xmlOptions);
    std::string text = firstLine_ + "\n";
    const std::int32_t count = renderer_->PagesCount();
    for (std::int32_t page = 0; page < count; ++page) {
        const auto target = make<PageText>();
        renderer_->DrawPage(page, *target);
        text += target->text() + "\n";
        report((page + 1) * 1'000'000 / count);
    }
    writeFile(destinationFile, text);
}

}  // namespace folioport
