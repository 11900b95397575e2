#pragma once

#include "components/xps/CXPSFile.h"
#include "graphics/fonts/findFont.h"
#include "interfaces/IKwOfficeFileConverter.h"
#include "tests/Magick.h"
#include "tests/components/xps/XpsParts.h"
#include "tests/graphics/drawing/NotingRenderer.h"

namespace folioport::xps {

/// Makes XPS files, and draws or converts them.
class XpsTest : public testing::Test {
protected:
    using Drawn = graphics::NotingRenderer::Element;

    static std::string sansFont() {
        return std::string(graphics::findFont("Liberation Sans", false, false).file->bytes);
    }

    /// One page with many kinds of elements.
    XpsParts sheet() const {
        XpsParts parts({readFile(SOURCE_DIRECTORY "/tests/fixtures/xps/sheet.fpage")});
        parts["Resources/shared.dict"] = readFile(SOURCE_DIRECTORY "/tests/fixtures/xps/shared.dict");
        parts["Resources/sans.ttf"] = sansFont();
        parts["Resources/flag.png"] =
            magick_.make("-size 40x40 xc:gold -fill blue -draw 'rectangle 0,0 19,9' -units PixelsPerInch -density 192",
                         "PNG24:flag.png");
        return parts;
    }

    HRESULT load(const XpsParts& parts) {
        parts.save(magick_ / "in.xps");
        return file_->LoadFromFile(magick_ / "in.xps", magick_.folder(), "");
    }

    std::vector<Drawn> drawn(const XpsParts& parts) {
        const auto taker = make<graphics::NotingRenderer>();
        EXPECT_EQ(load(parts), S_OK) << file_->LastError();
        EXPECT_EQ(file_->DrawPage(0, *taker, {}), S_OK) << file_->LastError();
        return taker->elements;
    }
    std::vector<Drawn> drawn(const std::string& content) {
        XpsParts parts({page(content)});
        if (content.find("sans.ttf") != content.npos) parts["sans.ttf"] = sansFont();
        return drawn(parts);
    }

    /// Answers why it has failed, if it has.
    std::string convert(const XpsParts& parts, const std::string& target, const std::string& options = "") const {
        parts.save(magick_ / "in.xps");
        const auto converter = create<IKwOfficeFileConverter>("CKwOfficeFileConverter");
        const bool isDone = converter->LoadFromFile(magick_ / "in.xps", {}, "") == S_OK &&
                            converter->SaveToFile(magick_ / target, {}, options) == S_OK;
        return isDone ? "" : "failed: " + converter.as<IKwLastError>()->LastError();
    }

    Magick magick_;
    Ref<CXPSFile> file_ = make<CXPSFile>();
};

}  // namespace folioport::xps
