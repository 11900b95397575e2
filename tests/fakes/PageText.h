#pragma once

#include <string>

#include "graphics/drawing/RendererBase.h"
#include "tests/fakes/CCallLog.h"

namespace folioport {

/// Collects the texts of one page, separated by blanks. The call log shows at which resolution each page is drawn.
class PageText : public graphics::RendererBase {
public:
    std::int32_t Type() const override { return docxRenderer; }
    HRESULT SetAddParam(const std::string& name, const AddParam& value) override {
        if (name == "DPIX") CCallLog::add("DrawPage at " + std::to_string(static_cast<int>(std::get<double>(value))));
        return S_OK;
    }

    const std::string& text() const { return text_; }

protected:
    std::string text_;

private:
    void onRun(const GlyphRun& run) override {
        if (!text_.empty()) text_ += ' ';
        text_ += run.text;
    }
    void onPath(const graphics::Path&, graphics::Painting) override {}
    void onPicture(const std::shared_ptr<const Picture>&, const graphics::Box&) override {}
};

}  // namespace folioport
