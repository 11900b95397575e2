#pragma once

#include <optional>

#include "components/pdfreader/content/GrState.h"
#include "interfaces/IKwRenderer.h"

namespace folioport::pdfreader {

/// Remembers what a taker of drawing commands has, and sends only what differs. Device space is the taker's page.
class TakerState {
public:
    explicit TakerState(IKwRenderer& renderer) : renderer_(renderer) {}

    /// It may change the transform.
    void useClip(const std::shared_ptr<const graphics::Clip>& clip);
    void useTransform(const Matrix& matrix);
    /// A gradient asks for no transform.
    void useBrush(const GrPaint& paint);
    /// `scale` leads from the line's lengths to those of commands.
    void usePen(const GrPaint& paint, const GrLineState& line, double scale);
    /// The size is in points.
    void useFont(const std::string& name, std::int32_t style, double size);

private:
    template <class Value>
    static bool changes(std::optional<Value>& known, const std::type_identity_t<Value>& value) {
        if (known == value) return false;
        known = value;
        return true;
    }
    void useDashes(const GrDash* dash, double scale);

    IKwRenderer& renderer_;
    std::shared_ptr<const graphics::Clip> clip_;
    std::optional<Matrix> transform_;
    std::optional<std::shared_ptr<const Gradient>> gradient_;
    std::optional<std::int32_t> brushColor_, brushAlpha_, penColor_, penAlpha_, fontStyle_;
    std::optional<double> penSize_, miterLimit_, fontSize_;
    std::optional<graphics::SLineCap> cap_;
    std::optional<graphics::SLineJoin> join_;
    std::optional<std::pair<std::shared_ptr<const GrDash>, double>> dashes_;
    std::optional<std::string> fontName_;
};

}  // namespace folioport::pdfreader
