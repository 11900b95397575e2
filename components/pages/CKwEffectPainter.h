#pragma once

#include "components/common/ResultKeeper.h"
#include "interfaces/IKwEffectPainter.h"

namespace folioport {

/// Draws one line of text over pages, on any number of threads at once.
class CKwEffectPainter : public IKwEffectPainter, public common::ResultKeeper {
public:
    HRESULT SetWatermarks(const std::string& xml) override;
    HRESULT DrawWatermarks(IKwRenderer& target) override;

private:
    struct Mark {
        std::string text;
        std::string font;
        double size = 0;
        std::int32_t color = 0;
        std::int32_t alpha = 0;
        std::int32_t style = 0;
        std::int32_t align = 0;
    };

    void draw(IKwRenderer& target) const;

    Mark mark_;
};

}  // namespace folioport
