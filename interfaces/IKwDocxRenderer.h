#pragma once

#include <string>

#include "interfaces/IKwRenderer.h"

namespace folioport {

/// Turns the pages that are drawn on it back into a pivot folder (class CKwDocxRenderer).
class IKwDocxRenderer : public virtual IKwRenderer {
public:
    /// A "DocxRenderer" element: "destinationpath" is the folder, "textformatting" how closely the text follows the
    /// pages.
    virtual HRESULT SetSettings(const std::string& xml) = 0;
    /// Writes the folder.
    virtual HRESULT Finish() = 0;
};

}  // namespace folioport
