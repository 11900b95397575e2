#pragma once

#include <cstdint>
#include <string>

#include "interfaces/IKwAddParams.h"
#include "platform/object/Ref.h"

namespace folioport {

/// Reads the text in a picture (class COfficeOCR). Threads may share it, and recognise side by side. Also answers
/// IKwLastError.
class IOfficeOCR : public virtual IKwAddParams {
public:
    enum Format : std::int32_t { xml = 0, plain = 1 };

    /// `image` is an IKwUncompressedVideoFrame. The answer is the lines of the text or, as XML, an element "Text" that
    /// tells of each letter where it stands and what else it may be.
    virtual HRESULT Recognize(const Ref<IUnknown>& image, std::string& text) = 0;

    /// A `Format`, at first xml; other values are ignored.
    virtual std::int32_t OutputFormat() const = 0;
    virtual HRESULT SetOutputFormat(std::int32_t format) = 0;
    /// From 0 to 255: what is darker is ink. 0: found out.
    virtual std::int32_t GrayLevel() const = 0;
    virtual HRESULT SetGrayLevel(std::int32_t level) = 0;
    /// Smaller spots are no ink. -1: found out.
    virtual std::int32_t DustSize() const = 0;
    virtual HRESULT SetDustSize(std::int32_t size) = 0;
    /// How many pixels part two words. 0: found out.
    virtual std::int32_t SpaceWidthDots() const = 0;
    virtual HRESULT SetSpaceWidthDots(std::int32_t dots) = 0;
    /// How sure a letter must be, in percent.
    virtual std::int32_t Certainty() const = 0;
    virtual HRESULT SetCertainty(std::int32_t percent) = 0;
};

}  // namespace folioport
