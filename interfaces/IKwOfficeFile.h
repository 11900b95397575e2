#pragma once

#include <cstdint>
#include <filesystem>
#include <stop_token>
#include <string>

#include "interfaces/IKwAddParams.h"
#include "interfaces/IKwOfficeFileConverter.h"
#include "interfaces/IKwOfficeViewer.h"
#include "interfaces/IKwPrintDevice.h"
#include "interfaces/IKwUncompressedVideoFrame.h"
#include "interfaces/OfficeFileType.h"
#include "platform/object/IUnknown.h"
#include "platform/object/Listeners.h"
#include "platform/object/Ref.h"
#include "platform/object/Result.h"

namespace folioport {

/// Hears a parse, on the thread that makes it. A listener may stop the parse, and close or let go of the document. Each
/// parse ends in OnCompleteParseFile or OnError, unless it is stopped: then nothing more comes.
class ParseListener {
public:
    /// Until this returns, LastError() of the document tells why.
    virtual void OnError(std::int32_t /*error*/) {}
    virtual void OnCompleteParseFile() {}
    /// 0 to wholeProgress; within one parse it only rises. Any value but 0 in `cancel` stops the parse.
    virtual void OnProgressParseFile(std::int32_t /*id*/, std::int32_t /*progress*/, std::int16_t& /*cancel*/) {}
    /// How far the page in work is, from page holders that tell it.
    virtual void OnProgressParsePage(std::int32_t /*progress*/) {}
    /// One more page can be drawn.
    virtual void OnCompleteParsePage() {}

protected:
    ~ParseListener() = default;
};

/// One opened document (class CKwOfficeFile): its name, password, options and properties around the converter that
/// holds its content. Threads may share it; pages are drawn on any number of them at once. Also answers IKwLastError.
/// The add-params "ImagesCount" and "LastError", in any case of letters, are the number of the document's pictures and
/// the result code of the last parse.
class IKwOfficeFile : public virtual IKwAddParams {
public:
    enum State : std::int32_t { closed = 0, opened = 1, parsing = 2, parsed = 4 };

    /// `xmlOptions` may hold "FileType" and "Password"; its other elements go to every load of the document.
    virtual HRESULT OpenFile(const std::filesystem::path& file, const std::string& xmlOptions) = 0;
    virtual HRESULT CloseFile() = 0;
    /// Loads the document into its converter unless that has happened. Who comes while another thread loads waits for
    /// the same result. `listener` (may be null) hears the progress of a load that this call makes.
    virtual HRESULT Load(ProgressListener* listener, std::stop_token stop) = 0;
    /// Makes the document's pages and counts its pictures, on a thread of its own, unless that has happened or goes on.
    /// S_FALSE when no document is open.
    virtual HRESULT StartParse() = 0;
    /// Ends a parse, drops its pages and waits for its last event, except inside such an event.
    virtual HRESULT StopParse() = 0;
    /// Hold and continue the layout of pages; a document that has pages of its own goes on.
    virtual HRESULT SuspendParse() = 0;
    virtual HRESULT ResumeParse() = 0;
    /// Whether the last parse has ended, in whatever way.
    virtual bool IsParseFileComplete() const = 0;
    [[nodiscard]] virtual Subscription Subscribe(ParseListener& listener) = 0;

    /// The pages that can be drawn by now. They are counted from 0.
    virtual std::int32_t GetPageCount() const = 0;
    /// In millimetres.
    virtual HRESULT GetPageSize(std::int32_t page, double& width, double& height) = 0;
    /// Draws a page into a new frame, on white: at 96 dpi, or in the size that Width, Height and ResizeMode ask for.
    virtual HRESULT ReadPage(std::int32_t page, Ref<IKwUncompressedVideoFrame>& frame, std::stop_token stop = {}) = 0;
    /// Stretches a page over the whole of a frame, which keeps what shows through. E_ABORT after a stop.
    virtual HRESULT DrawPage(std::int32_t page, const Ref<IKwUncompressedVideoFrame>& frame,
                             std::stop_token stop = {}) = 0;
    /// Prints a page on the device's present sheet. `xmlSettings`, with its defaults: `<PrintSettings Mode="-1"
    /// Width="-1" Height="-1"><Mode ZoomEnable="false" RotateEnable="false" PrintableAreaEnable="false"/>
    /// </PrintSettings>`, and "WaterMarks" as IKwEffectPainter takes them. Mode 2 prints in true size, 1 stretches over
    /// the sheet, any other makes a page smaller that is too large. Page -1 prints nothing and answers, in mode 2,
    /// errorPrintableArea when a page is larger than the printable area.
    virtual HRESULT PrintPage(std::int32_t page, const Ref<IKwPrintDevice>& device, const std::string& xmlSettings,
                              std::stop_token stop = {}) = 0;

    virtual Ref<IKwOfficeFileConverter> GetInternalInterface() const = 0;
    /// The options of a load: an "Options" element with format code, password and what OpenFile was given.
    virtual std::string LoadOptions() const = 0;

    virtual OfficeFileType FileType() const = 0;
    virtual HRESULT SetFileType(OfficeFileType type) = 0;
    virtual std::string FileInfo() const = 0;
    virtual HRESULT SetFileInfo(const std::string& info) = 0;
    virtual bool IsEdited() const = 0;
    /// These six are never read from a file. In an opened compound file, such as a DOC, each setter also replaces the
    /// property; when that fails, the object has the new text and the file is as it was.
    virtual std::string Title() const = 0;
    virtual HRESULT SetTitle(const std::string& title) = 0;
    virtual std::string Subject() const = 0;
    virtual HRESULT SetSubject(const std::string& subject) = 0;
    virtual std::string Keywords() const = 0;
    virtual HRESULT SetKeywords(const std::string& keywords) = 0;
    virtual std::string Comments() const = 0;
    virtual HRESULT SetComments(const std::string& comments) = 0;
    virtual std::string Author() const = 0;
    virtual HRESULT SetAuthor(const std::string& author) = 0;
    virtual std::string RevisionNumber() const = 0;
    virtual HRESULT SetRevisionNumber(const std::string& number) = 0;
    virtual std::string Watermark() const = 0;
    virtual HRESULT SetWatermark(const std::string& watermark) = 0;
    /// The box for ReadPage, in pixels; without one (-1) the page has its true size.
    virtual std::int32_t Width() const = 0;
    virtual HRESULT SetWidth(std::int32_t width) = 0;
    virtual std::int32_t Height() const = 0;
    virtual HRESULT SetHeight(std::int32_t height) = 0;
    /// 1: the page keeps its proportions in the box; anything else: it fills the box.
    virtual std::int32_t ResizeMode() const = 0;
    virtual HRESULT SetResizeMode(std::int32_t mode) = 0;
    virtual std::int32_t MaxFilesCount() const = 0;
    virtual HRESULT SetMaxFilesCount(std::int32_t count) = 0;
    /// Reads the pivot folder, but sets the folder in which work folders are made.
    virtual std::filesystem::path TempDirectory() const = 0;
    virtual HRESULT SetTempDirectory(const std::filesystem::path& folder) = 0;
    virtual std::string Password() const = 0;
    virtual HRESULT SetPassword(const std::string& password) = 0;
    virtual std::int32_t Permissions() const = 0;
    virtual std::int32_t ImagesCount() const = 0;
    virtual State Status() const = 0;
    virtual Ref<IUnknown> CommandRenderer() const = 0;
    /// The page holder of the layout that goes on, else none.
    virtual Ref<IKwOfficeViewer> OfficeViewer() const = 0;
    virtual HRESULT SetOfficeViewer(const Ref<IKwOfficeViewer>& viewer) = 0;
};

}  // namespace folioport
