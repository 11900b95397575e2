/*
 * Gathers the text of each page and writes all of them as a pivot folder in Finish, to the folder
 * that SetSettings has to supply beforehand.
 */
#include "tests/fakes/CKwDocxRenderer.h"

#include "platform/xml/XmlDocument.h"
#include "tests/fakes/CCallLog.h"
#include "tests/fakes/pivot.h"

namespace folioport {

HRESULT CKwDocxRenderer::SetSettings(const std::string& xml) {
    const auto settings = XmlDocument::parse(xml);
    folder_ = settings->root().attribute("destinationpath").value();
    CCallLog::add(std::string("CKwDocxRenderer.SetSettings ") + settings->root().attribute("textformatting").value());
    return S_OK;
}

HRESULT CKwDocxRenderer::NewPage() {
    // A page without text adds no paragraph.
    if (!text_.empty()) pages_.push_back(std::exchange(text_, {}));
    return S_OK;
}

HRESULT CKwDocxRenderer::Finish() {
    // No NewPage follows the last page, so its text is stored here.
    NewPage();
    writePivot(folder_, pages_);
    return S_OK;
}

}  // namespace folioport
