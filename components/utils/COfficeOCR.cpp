#include "components/utils/COfficeOCR.h"

#include <algorithm>

#include "components/utils/CKwATLError.h"
#include "components/utils/makePpm.h"
#include "components/utils/runProgram.h"
#include "platform/text/utf8.h"

namespace folioport {

using namespace utils;

COfficeOCR::COfficeOCR() : COfficeOCR(GOCR) {}

HRESULT COfficeOCR::Recognize(const Ref<IUnknown>& image, std::string& text) {
    text.clear();
    return answer([&] {
        const auto frame = image.as<IKwUncompressedVideoFrame>();
        if (!frame) throw CKwATLError::Error(CKwATLError::fileFormat, "There is no picture.");
        const bool isXml = outputFormat_ == xml;
        const std::string found = recognize(*frame, isXml);
        text = isXml ? "<?xml version=\"1.0\" encoding=\"utf-8\" ?><Text>" + found + "</Text>" : found;
    });
}

std::string COfficeOCR::recognize(IKwUncompressedVideoFrame& frame, bool asXml) const {
    const Descriptor picture = memoryFile(makePpm(frame));
    if (frame.Width() == 0 || frame.Height() == 0) return {};
    const auto number = [](const std::atomic<std::int32_t>& setting) { return std::to_string(setting); };
    // gocr doesn't understand -d right after -f.
    return validUtf8(runProgram(engine_,
                                {"-f", asXml ? "XML" : "UTF8", "-l", number(grayLevel_), "-d", number(dustSize_), "-s",
                                 number(spaceWidthDots_), "-a", number(certainty_), "-"},
                                picture));
}

HRESULT COfficeOCR::SetOutputFormat(std::int32_t format) {
    if (format == xml || format == plain) outputFormat_ = format;
    return S_OK;
}

HRESULT COfficeOCR::SetGrayLevel(std::int32_t level) {
    grayLevel_ = std::clamp(level, 0, 255);
    return S_OK;
}

HRESULT COfficeOCR::SetDustSize(std::int32_t size) {
    dustSize_ = size;
    return S_OK;
}

HRESULT COfficeOCR::SetSpaceWidthDots(std::int32_t dots) {
    spaceWidthDots_ = std::max(dots, 0);
    return S_OK;
}

HRESULT COfficeOCR::SetCertainty(std::int32_t percent) {
    certainty_ = std::clamp(percent, 0, 100);
    return S_OK;
}

}  // namespace folioport
