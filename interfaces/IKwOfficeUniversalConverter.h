#pragma once

#include <cstdint>
#include <filesystem>
#include <string>

#include "interfaces/IKwAddParams.h"
#include "interfaces/IKwOfficeFilesCache.h"
#include "platform/object/IUnknown.h"
#include "platform/object/Listeners.h"
#include "platform/object/Ref.h"
#include "platform/object/Result.h"

namespace folioport {

/// Hears a batch, on the engine's own thread. `id` is the number that the task XML gives a source document. A listener
/// may call the engine, and may let go of it.
class BatchListener {
public:
    /// How far the whole batch has come, 0 to 1,000,000; it only rises and ends with exactly 1,000,000.
    virtual void OnProcess(std::int32_t /*percent*/) {}
    virtual void OnProcessFile(std::int32_t /*percent*/, std::int32_t /*id*/) {}
    /// `id` is -1 when no task is concerned.
    virtual void OnError(std::int32_t /*error*/, std::int32_t /*id*/) {}
    /// Follows every OnError of a running batch and says in words what went wrong; 1 in `cancel` stops the batch.
    virtual void OnErrorWide(const std::string& /*description*/, std::int16_t& /*cancel*/) {}
    virtual void OnDestinationFileStart(std::int32_t /*id*/) {}
    virtual void OnDestinationFileComplete(std::int32_t /*id*/) {}
    virtual void OnComplete() {}

protected:
    ~BatchListener() = default;
};

/// Runs a batch of conversions on several threads (class CKwOfficeUniversalConverter). The add-param "ThreadCount" sets
/// their number exactly, from the next start on.
class IKwOfficeUniversalConverter : public virtual IKwAddParams {
public:
    enum State : std::int32_t { idle = 0, running = 1, suspended = 2 };

    /// Begins the batch that the task XML describes; a batch that runs is stopped. errorTaskXml, and nothing starts,
    /// when the XML is broken or incomplete. Each accepted start ends in one OnComplete.
    virtual HRESULT Start(const std::string& taskXml) = 0;
    /// Returns at once; OnComplete tells when the batch has ended.
    virtual HRESULT Stop() = 0;
    virtual HRESULT Suspend() = 0;
    virtual HRESULT Resume() = 0;
    virtual State Status() const = 0;
    /// Seconds; -1 while no estimate can be made.
    virtual double GetEstimatedTime() const = 0;
    virtual double GetElapsedTime() const = 0;
    /// 0: one thread; anything else: one and a half times as many as processors (1: at least two).
    virtual HRESULT SetThreadType(std::int32_t type) = 0;
    virtual HRESULT SetThreadPriority(std::int32_t priority) = 0;
    virtual Ref<IKwOfficeFilesCache> OfficeFilesCache() const = 0;
    virtual HRESULT SetOfficeFilesCache(const Ref<IUnknown>& cache) = 0;
    virtual std::filesystem::path TempDirectory() const = 0;
    virtual HRESULT SetTempDirectory(const std::filesystem::path& folder) = 0;

    [[nodiscard]] virtual Subscription Subscribe(BatchListener& listener) = 0;
};

}  // namespace folioport
