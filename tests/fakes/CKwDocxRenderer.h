#pragma once

#include <filesystem>
#include <vector>

#include "interfaces/IKwDocxRenderer.h"
#include "tests/fakes/PageText.h"

namespace folioport {

/// Makes a pivot folder with one paragraph for each page.
class CKwDocxRenderer : public virtual IKwDocxRenderer, public PageText {
public:
    HRESULT SetSettings(const std::string& xml) override;
    HRESULT NewPage() override;
    HRESULT Finish() override;

private:
    std::filesystem::path folder_;
    std::vector<std::string> pages_;
};

}  // namespace folioport
