/*
 * Hands its pages to the renderer after the load and puts "XPS" above saved pages.
 */
#pragma once

#include "interfaces/IXPSFile.h"
#include "tests/fakes/PagedFile.h"

namespace folioport {

class CXPSFile : public PagedFile, public virtual IXPSFile {
public:
    CXPSFile() : PagedFile("CXPSFile", "XPS", true) {}

    // Sets the same renderer as SetCommandRenderer, so the later call wins.
    HRESULT SetDocumentRenderer(const Ref<IKwDocumentRenderer>& renderer) override {
        return SetCommandRenderer(renderer);
    }
};

}  // namespace folioport
