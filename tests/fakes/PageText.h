#pragma once

#include <string>

#include "tests/fakes/BlankRenderer.h"

namespace folioport {

/// Collects the texts of one page, separated by blanks.
class PageText : public BlankRenderer {
public:
    HRESULT CommandDrawText(const std::string& text, double, double, double, double, double) override {
        if (!text_.empty()) text_ += ' ';
        text_ += text;
        return S_OK;
    }

    const std::string& text() const { return text_; }

protected:
    std::string text_;
};

}  // namespace folioport
