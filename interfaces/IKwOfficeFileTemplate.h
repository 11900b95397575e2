#pragma once

#include <filesystem>
#include <stop_token>
#include <string>

#include "interfaces/ProgressListener.h"
#include "platform/object/IUnknown.h"
#include "platform/object/Listeners.h"
#include "platform/object/Result.h"

namespace folioport {

/// What every format component does: a file becomes a pivot folder (an unpacked DOCX package), and a pivot folder
/// becomes a file.
class IKwOfficeFileTemplate : public virtual IUnknown {
public:
    /// `xmlOptions` is an "Options" element whose children the component reads by name; it may be empty. `stop` ends
    /// the call at once, with E_ABORT.
    virtual HRESULT LoadFromFile(const std::filesystem::path& sourceFile,
                                 const std::filesystem::path& destinationFolder, const std::string& xmlOptions,
                                 std::stop_token stop = {}) = 0;
    virtual HRESULT SaveToFile(const std::filesystem::path& destinationFile, const std::filesystem::path& sourceFolder,
                               const std::string& xmlOptions, std::stop_token stop = {}) = 0;

    [[nodiscard]] virtual Subscription Subscribe(ProgressListener& listener) = 0;
};

}  // namespace folioport
