#pragma once

#include <cstdint>
#include <filesystem>
#include <optional>
#include <stop_token>
#include <string>

#include "interfaces/IKwAddParams.h"
#include "interfaces/IKwRenderer.h"

namespace folioport {

/// Opens a PDF file and draws its pages (class CPDFReader). Pages are counted from 1. Between a load and the next, or
/// Close(), any number of threads may measure and draw at once.
class IPDFReader : public virtual IKwAddParams {
public:
    /// What LoadPDF() answers; for a kind of encryption that it doesn't read, errorFileFormat.
    static constexpr HRESULT errorOpen = result(0x80040701);
    static constexpr HRESULT errorNoPage = result(0x80040702);
    static constexpr HRESULT errorDamaged = result(0x80040703);
    static constexpr HRESULT errorEncrypted = result(0x80040704);  // the password is missing or wrong

    enum Permission : std::int32_t { mayPrint = 4, mayChange = 8, mayCopy = 16 };

    /// As the options of a page: it is only measured.
    static constexpr const char* onlyMeasure = "<OpenEmptyPage />";

    /// Tries the passwords, and then none. With the option "CheckPassword" only what that needs is read of the file.
    virtual HRESULT LoadPDF(const std::filesystem::path& sourceFile, const std::optional<std::string>& ownerPassword,
                            const std::optional<std::string>& userPassword, const std::string& options) = 0;
    virtual HRESULT Close() = 0;

    /// These answer 0 without a document, the last with S_FALSE.
    virtual HRESULT GetPagesCount(std::int32_t& count) const = 0;
    virtual HRESULT GetPDFVersion(double& version) const = 0;
    virtual HRESULT GetPDFPermissions(std::int32_t& permissions) const = 0;
    /// Always an empty text.
    virtual HRESULT GetPDFInfo(std::string& info) const = 0;

    /// Where the next document's work folder will lie; an empty path for the system's folder.
    virtual HRESULT SetTempFolder(const std::filesystem::path& folder) = 0;
    /// The work folder, which is made if it isn't there yet; an empty path without a document.
    virtual HRESULT GetTempFolder(std::filesystem::path& folder) = 0;

    /// Writes each picture of the pages once into a folder, as PREFIX0001.jpg, PREFIX0002.bmp and so on.
    virtual HRESULT ExtractImages(const std::filesystem::path& folder, const std::string& prefix,
                                  std::stop_token stop = {}) = 0;

    /// Draws a page on the command renderer; with `onlyMeasure` it answers its millimetres, before any rotation.
    virtual HRESULT DisplayPage(std::int32_t page, const std::string& xmlOptions, double& width, double& height,
                                std::stop_token stop = {}) = 0;
    /// The same on any renderer, and with the size that the page is shown in. Measuring needs no renderer.
    virtual HRESULT DisplayPage2(IKwRenderer* renderer, std::int32_t page, const std::string& xmlOptions, double& width,
                                 double& height, std::stop_token stop = {}) = 0;
    /// Always fails: only the caller can begin each page of a renderer.
    virtual HRESULT DisplayAllPages() = 0;

    virtual Ref<IKwRenderer> GetCommandRenderer() const = 0;
    virtual HRESULT SetCommandRenderer(const Ref<IKwRenderer>& renderer) = 0;
};

}  // namespace folioport
