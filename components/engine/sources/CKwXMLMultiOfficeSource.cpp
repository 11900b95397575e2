#include "components/engine/sources/CKwXMLMultiOfficeSource.h"

#include "components/common/requireSuccess.h"
#include "components/engine/sources/readDescription.h"

namespace folioport {

HRESULT CKwXMLMultiOfficeSource::Open(const std::string& xml) {
    std::string description;
    const HRESULT result = answer([&] {
        const auto document = engine::readDescription(xml);
        const pugi::xml_node source = document->root().child("MultiSource").child("SingleSource");
        if (!source) throw Failure(E_INVALIDARG, "the description lacks \"MultiSource\" with \"SingleSource\"");
        description = markupOf(source);
    });
    return result == S_OK ? pass(inner_->Open(description)) : result;
}

HRESULT CKwXMLMultiOfficeSource::pass(HRESULT result) {
    return answer([&] { common::requireSuccess(result, *inner_, "the pages can't be shown"); });
}

}  // namespace folioport
