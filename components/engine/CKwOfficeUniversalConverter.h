/*
 * Gathers what lasts longer than one batch: the client's settings, a notifier and its thread. The
 * work itself happens elsewhere: the notifier runs the batches one after another and raises their
 * events on the thread that calls its run(). Subscribe() goes straight to the notifier's
 * listeners, so a subscription isn't tied to one batch.
 */
#pragma once

#include <memory>
#include <mutex>
#include <thread>

#include "components/common/ResultKeeper.h"
#include "components/engine/batch/Notifier.h"
#include "interfaces/IKwOfficeUniversalConverter.h"

namespace folioport {

/// The engine as its clients see it: keeps their settings and makes a new batch for each start.
class CKwOfficeUniversalConverter : public IKwOfficeUniversalConverter, public common::ResultKeeper {
public:
    CKwOfficeUniversalConverter();
    ~CKwOfficeUniversalConverter() override;

    HRESULT Start(const std::string& taskXml) override;
    HRESULT Stop() override;
    HRESULT Suspend() override;
    HRESULT Resume() override;
    State Status() const override;
    HRESULT SetAddParam(const std::string& name, const AddParam& value) override;
    double GetEstimatedTime() const override;
    double GetElapsedTime() const override;
    HRESULT SetThreadType(std::int32_t type) override;
    HRESULT SetThreadPriority(std::int32_t priority) override;
    Ref<IKwOfficeFilesCache> OfficeFilesCache() const override;
    HRESULT SetOfficeFilesCache(const Ref<IUnknown>& cache) override;
    std::filesystem::path TempDirectory() const override;
    HRESULT SetTempDirectory(const std::filesystem::path& folder) override;
    Subscription Subscribe(BatchListener& listener) override { return notifier_->listeners().add(listener); }

private:
    std::shared_ptr<engine::FolioportManager> batch() const;

    // Shared, so that the thread running it can hold a reference of its own. A client may let go
    // of the engine inside an event, and the listeners must still exist when that event returns.
    const std::shared_ptr<engine::Notifier> notifier_ = std::make_shared<engine::Notifier>();
    // Mutable, so that const queries such as Status() can lock it too.
    mutable std::mutex mutex_;
    engine::FolioportManager::Settings settings_;
    std::int32_t threadPriority_ = 0;  // kept, without effect
    std::shared_ptr<engine::FolioportManager> batch_;
    std::jthread notifierThread_;
};

}  // namespace folioport
