#pragma once

#include <string>

#include "platform/object/IUnknown.h"
#include "platform/object/Result.h"

namespace folioport {

/// A taker of drawing commands that can draw again what it has drawn on an earlier page, as the PDF writer does. A
/// giver that knows of drawings which pages share asks its taker for this interface; without it, the commands are all
/// there is.
class IKwDrawingKeeper : public virtual IUnknown {
public:
    /// Draws what was kept under this name; S_FALSE when nothing was. The taker's state stays as it is.
    virtual HRESULT DrawKept(const std::string& name) = 0;
    /// What follows is drawn, and kept, up to EndKept. The name must tell all that it depends on: also the page's size
    /// and the present state. S_FALSE when this page can't keep anything; then it is only drawn.
    virtual HRESULT BeginKept(const std::string& name) = 0;
    virtual HRESULT EndKept() = 0;
};

}  // namespace folioport
