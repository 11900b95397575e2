#include "components/pages/CKwUncompressedVideoFrame.h"

#include <new>

#include "platform/memory/largeBuffers.h"

namespace folioport {

HRESULT CKwUncompressedVideoFrame::SetDataSize(std::int32_t size) try {
    if (size < 0) return E_INVALIDARG;
    reserveLarge(buffer_, size);
    buffer_.resize(size);
    return S_OK;
} catch (const std::bad_alloc&) {
    return errorUnexpected;
}

Ref<IKwMediaData> CKwUncompressedVideoFrame::CreateDuplicate() const {
    const auto duplicate = make<CKwUncompressedVideoFrame>();
    duplicate->format_ = format_;
    duplicate->buffer_ = buffer_;
    return duplicate;
}

HRESULT CKwUncompressedVideoFrame::SetColorSpace(std::int32_t colorSpace) {
    format_.colorSpace = colorSpace;
    return S_OK;
}

HRESULT CKwUncompressedVideoFrame::setLength(std::int32_t& field, std::int32_t length) {
    if (length < 0) return E_INVALIDARG;
    field = length;
    return S_OK;
}

}  // namespace folioport
