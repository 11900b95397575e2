#pragma once

#include <cstdint>
#include <filesystem>
#include <functional>
#include <stop_token>
#include <string>

#include "components/common/ProgressWindow.h"
#include "interfaces/IKwOfficeFileTemplate.h"

namespace folioport::dispatch {

/// One running load or save: calls the components it needs one after another, hands them its stop token, and maps the
/// progress of each into the phase of the whole.
class Operation : private ProgressListener {
public:
    /// Tells the client of a progress, and asks it whether to go on; throws Cancelled, also after a stop.
    using Report = std::function<void(std::int32_t progress)>;

    Operation(Report report, std::stop_token stop) : report_(std::move(report)), stop_(std::move(stop)) {}

    /// Run a component. Any answer but S_OK is thrown as a Failure with the component's own reason, a cancel as
    /// Cancelled whatever the component answered.
    void load(IKwOfficeFileTemplate& component, const std::filesystem::path& sourceFile,
              const std::filesystem::path& destinationFolder, const std::string& xmlOptions);
    void save(IKwOfficeFileTemplate& component, const std::filesystem::path& destinationFile,
              const std::filesystem::path& sourceFolder, const std::string& xmlOptions);

    void setPhase(double low, double high) { phase_ = {low, high}; }
    /// Reports a progress of the current phase; throws Cancelled.
    void report(std::int32_t progress) { report_(phase_.scale(progress)); }
    const std::stop_token& stop() const { return stop_; }

    /// Ends a component's work early, and successfully, as soon as `enough` says so.
    void setEnough(std::function<bool()> enough) { enough_ = std::move(enough); }

private:
    void OnProgressEx(std::int32_t id, std::int32_t percent, std::int16_t& cancel) override;
    void run(IKwOfficeFileTemplate& component, const std::function<HRESULT()>& call);

    Report report_;
    std::stop_token stop_;
    common::ProgressWindow phase_;
    std::function<bool()> enough_;
    bool cancelled_ = false;
    bool hadEnough_ = false;
};

}  // namespace folioport::dispatch
