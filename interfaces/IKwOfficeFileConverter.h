#pragma once

#include <cstdint>
#include <filesystem>
#include <stop_token>
#include <string>

#include "interfaces/IKwAddParams.h"
#include "interfaces/IKwOfficeFileTemplate.h"
#include "interfaces/IKwOfficeViewer.h"
#include "interfaces/OfficeFileType.h"
#include "interfaces/PageListener.h"
#include "platform/object/Ref.h"

namespace folioport {

/// Loads a source into the pivot folder or into recorded pages, then saves any number of targets from it (class
/// CKwOfficeFileConverter). One load, layout or save at a time; questions are answered meanwhile.
class IKwOfficeFileConverter : public virtual IKwOfficeFileTemplate, public virtual IKwAddParams {
public:
    using IKwOfficeFileTemplate::Subscribe;

    enum State : std::int32_t { idle = 0, loading = 1, loaded = 2, saving = 3, saved = 4 };

    /// Has `viewer` lay out the loaded document unless its pages are there; they can be read one by one, and a save
    /// uses them too. `listener` hears of the layout, on this thread. An unfinished layout leaves no pages.
    virtual HRESULT LayOut(const Ref<IKwOfficeViewer>& viewer, ViewerListener& listener, std::stop_token stop) = 0;

    /// The format set by the client, else that of the last load.
    virtual OfficeFileType FileType() const = 0;
    virtual HRESULT SetFileType(OfficeFileType type) = 0;
    virtual HRESULT DrawingXml(std::string& xml) = 0;
    /// Holds the recorded pages (an IKwDocumentRenderer); setting none makes a new one.
    virtual Ref<IUnknown> CommandRenderer() const = 0;
    virtual HRESULT SetCommandRenderer(const Ref<IUnknown>& renderer) = 0;
    virtual std::string Watermark() const = 0;
    virtual HRESULT SetWatermark(const std::string& watermark) = 0;
    /// Reads the pivot folder of the last load, but sets the folder in which work folders are made.
    virtual std::filesystem::path TempDirectory() const = 0;
    virtual HRESULT SetTempDirectory(const std::filesystem::path& folder) = 0;
    virtual bool IsLoadComplete() const = 0;
    virtual State Status() const = 0;

    [[nodiscard]] virtual Subscription Subscribe(PageListener& listener) = 0;
};

}  // namespace folioport
