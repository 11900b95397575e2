#include "components/charsets/CKwCharsetDetector.h"

#include <unicode/ucsdet.h>

namespace folioport {

IKwCharsetDetector::Match CKwCharsetDetector::Detect(std::string_view sample) const {
    UErrorCode status = U_ZERO_ERROR;
    const icu::LocalUCharsetDetectorPointer detector(ucsdet_open(&status));
    ucsdet_enableInputFilter(detector.getAlias(), true);
    ucsdet_setText(detector.getAlias(), sample.data(), static_cast<std::int32_t>(sample.size()), &status);
    const UCharsetMatch* match = ucsdet_detect(detector.getAlias(), &status);
    if (!match || U_FAILURE(status)) return {};
    return {ucsdet_getName(match, &status), ucsdet_getConfidence(match, &status)};
}

}  // namespace folioport
