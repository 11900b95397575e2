#pragma once

#include <cstdint>
#include <stop_token>
#include <vector>

#include "interfaces/IKwOfficePages.h"
#include "interfaces/IKwRenderer.h"
#include "interfaces/PageListener.h"
#include "platform/object/Listeners.h"

namespace folioport {

struct PageSize {
    double width = 0;  // in millimetres
    double height = 0;
    double dpiX = 0;  // the resolution of a page that is a picture; 0 for all others
    double dpiY = 0;
};

/// The pages of a document (class CKwDocumentRenderer): recorded as drawing commands, or drawn by their source when
/// they are asked for. An object that records them is an IKwRenderer too. A page counts when it is complete and never
/// changes afterwards, so any number of threads may read pages while others are added. Pages are counted from 0.
class IKwDocumentRenderer : public virtual IUnknown {
public:
    virtual std::int32_t PagesCount() const = 0;
    virtual HRESULT GetPageSize(std::int32_t page, PageSize& size) const = 0;
    /// Draws a page, its size included, on `target`, which has begun a page, and leaves it without clip, transform or
    /// open group. A source's failure is answered, and E_ABORT after a stop. The target is told the resolution as the
    /// add-params "DPIX" and "DPIY"; for 0, those that this object was given. With the add-param "FileSize", the bytes
    /// of the file that the pages come from, they fail when they cost far more together than such a file can need. Who
    /// records them may ask for it.
    virtual HRESULT DrawPage(std::int32_t page, IKwRenderer& target, double dpiX = 0, double dpiY = 0,
                             std::stop_token stop = {}) = 0;
    /// The page by itself, which can still be drawn when the document is closed.
    virtual HRESULT GetMetafile(std::int32_t page, Ref<IKwOfficePages>& metafile) const = 0;
    /// Takes all pages from a source, with the size of each in order.
    virtual HRESULT SetPages(const Ref<IKwOfficePages>& source, std::vector<PageSize> sizes) = 0;

    [[nodiscard]] virtual Subscription Subscribe(PageListener& listener) = 0;
};

}  // namespace folioport
