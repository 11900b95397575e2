#pragma once

#include <filesystem>
#include <functional>
#include <stop_token>
#include <string>

#include "platform/object/IUnknown.h"
#include "platform/object/Result.h"

namespace folioport {

/// Lays out a pivot folder as XSL-FO (class COfficeFOFile).
class IOfficeFOFile : public virtual IUnknown {
public:
    /// E_ABORT soon after `stop` asks for it.
    virtual HRESULT GetFOXml(const std::filesystem::path& pivotFolder, std::string& foXml,
                             std::stop_token stop = {}) = 0;
    /// The same in pieces, each as soon as it is written, with the share of the document that is done, 0 to 1. Page
    /// masters then stand before their sections. What `take` throws ends the work.
    virtual HRESULT WriteFOXml(const std::filesystem::path& pivotFolder,
                               const std::function<void(std::string piece, double share)>& take,
                               std::stop_token stop = {}) {
        std::string whole;
        const HRESULT result = GetFOXml(pivotFolder, whole, std::move(stop));
        if (result == S_OK) take(std::move(whole), 1);
        return result;
    }
};

}  // namespace folioport
