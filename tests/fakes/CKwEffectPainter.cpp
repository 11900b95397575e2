/*
 * Keeps the watermark text in brackets and draws it as one text command, which is empty until
 * SetWatermarks has run.
 */
#include "tests/fakes/CKwEffectPainter.h"

#include "platform/xml/XmlDocument.h"

namespace folioport {

HRESULT CKwEffectPainter::SetWatermarks(const std::string& xml) {
    text_ = "[" + textOf(XmlDocument::parse(xml)->root()) + "]";
    return S_OK;
}

HRESULT CKwEffectPainter::DrawWatermarks(IKwRenderer& target) { return target.CommandDrawText(text_, 0, 0, 0, 0, 0); }

}  // namespace folioport
