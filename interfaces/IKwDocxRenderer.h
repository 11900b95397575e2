#pragma once

#include <string>

#include "interfaces/IKwRenderer.h"
#include "interfaces/OfficeFileType.h"

namespace folioport {

/// Turns the pages that are drawn on it back into a pivot folder (class CKwDocxRenderer).
class IKwDocxRenderer : public virtual IKwRenderer {
public:
    /// The values of "textformatting".
    using enum fileType::TextOfPages;
    /// An add-param that is 1 when pictures count only by their places, so that a giver need not decode or paint
    /// any.
    static constexpr const char* withoutPictures = "WithoutPictures";
    /// Add-params by which a giver tells, as text, what the document says about itself. The first of each counts.
    static constexpr const char* title = "Title";
    static constexpr const char* author = "Author";
    static constexpr const char* language = "Language";

    /// A "DocxRenderer" element: "destinationpath" is the folder, "textformatting" how closely the text follows the
    /// pages.
    virtual HRESULT SetSettings(const std::string& xml) = 0;
    /// Writes the folder.
    virtual HRESULT Finish() = 0;
};

}  // namespace folioport
