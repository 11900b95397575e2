#pragma once

#include <cstdint>
#include <stop_token>

#include "interfaces/IKwRenderer.h"

namespace folioport {

/// Pages that are drawn when asked for, straight from an opened document. Pages are counted from 0.
class IKwOfficePages : public virtual IUnknown {
public:
    virtual std::int32_t PagesCount() const = 0;
    /// Millimetres, and the dots per inch for which the pages were made.
    virtual HRESULT GetPageInfo(std::int32_t page, double& width, double& height, double& dpiX, double& dpiY) = 0;
    /// Draws one page, its size included, until `stop` asks for an end. Several threads may call it at once.
    virtual HRESULT DrawPage(std::int32_t page, IKwRenderer& renderer, std::stop_token stop) = 0;
};

}  // namespace folioport
