#pragma once

#include <filesystem>
#include <memory>
#include <optional>

#include "components/docxrenderer/page/PageCollector.h"
#include "components/docxrenderer/writing/DocumentBuilder.h"
#include "interfaces/IKwDocxRenderer.h"
#include "platform/object/Failure.h"

namespace folioport {

/// Turns pages into text that can be edited. A page is worked out and written at its end, or else when the next one
/// begins.
class CKwDocxRenderer : public virtual IKwDocxRenderer, public docxrenderer::PageCollector {
public:
    std::int32_t Type() const override { return docxRenderer; }
    /// Begins another document.
    HRESULT SetSettings(const std::string& xml) override;
    HRESULT EndCommand(std::uint32_t type) override;
    HRESULT Finish() override;
    HRESULT GetAddParam(const std::string& name, AddParam& value) override;
    HRESULT SetAddParam(const std::string& name, const AddParam& value) override;

private:
    void onNewPage() override;
    void writePage();
    /// Once writing has failed, the folder is unsound: all later work fails in the same way.
    template <class Work>
    void writing(Work&& work);

    std::filesystem::path folder_;
    docxrenderer::Mode mode_ = docxrenderer::Mode::pages;
    document::RtfInformation information_;
    std::unique_ptr<docxrenderer::DocumentBuilder> builder_;  // from the first page on
    std::optional<Failure> failure_;
};

}  // namespace folioport
