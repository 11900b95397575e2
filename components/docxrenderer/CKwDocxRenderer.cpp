#include "components/docxrenderer/CKwDocxRenderer.h"

#include "platform/files/XmlFileNames.h"
#include "platform/xml/XmlDocument.h"

namespace folioport {
namespace {

docxrenderer::Mode modeOf(std::string_view textFormatting) {
    using docxrenderer::Mode;
    return textFormatting == "3" ? Mode::flow : textFormatting == "4" ? Mode::textOnly : Mode::pages;
}

}  // namespace

template <class Work>
void CKwDocxRenderer::writing(Work&& work) {
    if (failure_) throw *failure_;
    try {
        work();
    } catch (const std::exception&) {
        failure_ = currentFailure();
        throw;
    }
}

HRESULT CKwDocxRenderer::SetSettings(const std::string& xml) {
    return answer([&] {
        const auto settings = withCode(E_INVALIDARG, [&] { return XmlDocument::parse(xml); });
        const auto folder = XmlFileNames::fileFor(settings->root().attribute("destinationpath").value());
        if (folder.empty()) throw Failure(E_INVALIDARG, "the settings name no folder");
        closePage();
        builder_.reset();
        failure_.reset();
        folder_ = folder;
        mode_ = modeOf(settings->root().attribute("textformatting").value());
        information_ = {};
    });
}

HRESULT CKwDocxRenderer::GetAddParam(const std::string& name, AddParam& value) {
    if (name == withoutPictures) value = std::int32_t{mode_ == docxrenderer::Mode::textOnly};
    return S_OK;
}

HRESULT CKwDocxRenderer::SetAddParam(const std::string& name, const AddParam& value) {
    using document::RtfInformation;
    constexpr std::pair<const char*, std::string RtfInformation::*> details[] = {
        {title, &RtfInformation::Title}, {author, &RtfInformation::Author}, {language, &RtfInformation::Language}};
    const auto* text = std::get_if<std::string>(&value);
    for (const auto& [detail, member] : details)
        if (text && name == detail && (information_.*member).empty()) information_.*member = *text;
    return S_OK;
}

void CKwDocxRenderer::onNewPage() {
    if (folder_.empty()) throw Failure(E_INVALIDARG, "no folder has been set");
    writing([&] { writePage(); });
    openPage(mode_ != docxrenderer::Mode::textOnly);
}

HRESULT CKwDocxRenderer::EndCommand(std::uint32_t type) {
    if (type != page) return PageCollector::EndCommand(type);
    return answer([&] { writing([&] { writePage(); }); });
}

HRESULT CKwDocxRenderer::Finish() {
    return answer([&] {
        writing([&] { writePage(); });
        if (!builder_) throw Failure(errorNothingToSave, "there are no pages");
        writing([&] { std::exchange(builder_, nullptr)->finish(information_); });
    });
}

void CKwDocxRenderer::writePage() {
    std::optional<docxrenderer::DrawnPage> drawn = closePage();
    if (!drawn) return;
    drawn->stop = stop();
    drawn->work = work();
    if (!builder_) {
        std::error_code error;
        if (std::filesystem::create_directories(folder_, error); error) throw fileFailure(folder_, error.value());
        builder_ = docxrenderer::DocumentBuilder::make(folder_, mode_);
    }
    const docxrenderer::PageContent content = findContent(*drawn, mode_);
    builder_->add(*drawn, content);
}

}  // namespace folioport
