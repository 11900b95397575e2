#pragma once

#include <functional>
#include <stop_token>
#include <string>

#include "components/common/ResultKeeper.h"
#include "components/common/formats/Options.h"
#include "interfaces/IKwOfficeFileTemplate.h"
#include "platform/object/Failure.h"

namespace folioport::common {

/// The base of all format components: they write load() and save() with exceptions for failures, and report how far the
/// work has come.
class FormatComponent : public virtual IKwOfficeFileTemplate, public ResultKeeper {
public:
    HRESULT LoadFromFile(const std::filesystem::path& sourceFile, const std::filesystem::path& destinationFolder,
                         const std::string& xmlOptions, std::stop_token stop = {}) override;
    HRESULT SaveToFile(const std::filesystem::path& destinationFile, const std::filesystem::path& sourceFolder,
                       const std::string& xmlOptions, std::stop_token stop = {}) override;
    Subscription Subscribe(ProgressListener& listener) override { return listeners_.add(listener); }

protected:
    virtual void load(const std::filesystem::path& sourceFile, const std::filesystem::path& destinationFolder,
                      const Options& options);
    virtual void save(const std::filesystem::path& destinationFile, const std::filesystem::path& sourceFolder,
                      const Options& options);

    /// As ResultKeeper::answer(), with the progress of a new call, which `stop` ends.
    HRESULT answer(const std::function<void()>& work, std::stop_token stop = {});
    /// The same for work on a pivot folder, which is gone when somebody reads of a failure: its text names parts by
    /// their place in the package.
    HRESULT answer(const std::filesystem::path& pivotFolder, const std::function<void()>& work,
                   std::stop_token stop = {});

    /// Tells the listeners of a progress from 0 to 1,000,000; false, without asking them, when it hasn't risen since
    /// the last call. Throws Cancelled when one of them stops the work.
    bool report(std::int32_t progress);

    /// Throws Cancelled after a stop request, or when a listener wants no more: for long steps that can't tell how far
    /// they are.
    void checkCancelled();
    /// What the caller ends this call with; for steps that don't call checkCancelled() often.
    const std::stop_token& stop() const { return stop_; }
    /// As report(), but asks them in any case.
    void reportOrAsk(std::int32_t progress) {
        if (!report(progress)) checkCancelled();
    }
    /// For work that tells its progress very often: reports it in whole percents, and asks each time whether to go on.
    std::function<void(std::int32_t)> percentSteps();
    /// For a long step that only hears its stop token: it runs on another thread, while this one asks the listeners.
    void runStoppable(const std::function<void(std::stop_token)>& work);

private:
    Listeners<ProgressListener> listeners_;
    std::int32_t lastProgress_ = -1;
    std::stop_token stop_;
};

}  // namespace folioport::common
