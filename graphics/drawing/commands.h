#pragma once

#include "graphics/drawing/Path.h"
#include "interfaces/IKwRenderer.h"

// What takes several drawing commands, in one call: for givers.

namespace folioport::graphics {

Matrix transformOf(IKwRenderer& renderer);
void setTransform(IKwRenderer& renderer, const Matrix& matrix);

/// `paint` is what DrawPath takes.
HRESULT drawPath(IKwRenderer& renderer, const Path& path, std::int32_t paint);

HRESULT clipTo(IKwRenderer& renderer, const Path& path, FillRule rule = FillRule::nonZero);
void resetClip(IKwRenderer& renderer);

/// A group of commands that is open for as long as this object lives.
class CommandGroup {
public:
    CommandGroup(IKwRenderer& renderer, IKwRenderer::Command type) : renderer_(renderer), type_(type) {
        renderer_.BeginCommand(type_);
    }
    CommandGroup(const CommandGroup&) = delete;
    CommandGroup& operator=(const CommandGroup&) = delete;
    ~CommandGroup() { renderer_.EndCommand(type_); }

private:
    IKwRenderer& renderer_;
    IKwRenderer::Command type_;
};

}  // namespace folioport::graphics
