#include "components/engine/CKwOfficeUniversalConverter.h"

#include <algorithm>
#include <utility>

namespace folioport {

using namespace engine;

CKwOfficeUniversalConverter::CKwOfficeUniversalConverter()
    : batch_(std::make_shared<FolioportManager>(std::vector<ConversionTask>(), settings_)) {
    batch_->Stop();  // it only answers questions until the first start
    SetThreadType(-1);
    notifierThread_ = std::jthread([notifier = notifier_](std::stop_token released) { notifier->run(released); });
}

CKwOfficeUniversalConverter::~CKwOfficeUniversalConverter() {
    notifierThread_.request_stop();
    batch_->Stop();
    if (notifierThread_.get_id() == std::this_thread::get_id()) notifierThread_.detach();
}

HRESULT CKwOfficeUniversalConverter::Start(const std::string& taskXml) {
    std::vector<ConversionTask> tasks;
    const HRESULT result = answer([&] { tasks = parseTasks(taskXml); });
    const auto notifier = notifier_;
    {
        std::lock_guard lock(mutex_);
        batch_->Stop();
        if (result == S_OK) {
            batch_ = std::make_shared<FolioportManager>(std::move(tasks), settings_);
            notifier->add(batch_);
        }
    }
    // The client may let go of this object inside the event.
    if (result != S_OK) notifier->listeners().notify([&](BatchListener& client) { client.OnError(result, -1); });
    return result;
}

HRESULT CKwOfficeUniversalConverter::Stop() {
    batch()->Stop();
    return S_OK;
}

HRESULT CKwOfficeUniversalConverter::Suspend() {
    batch()->Suspend();
    return S_OK;
}

HRESULT CKwOfficeUniversalConverter::Resume() {
    batch()->Resume();
    return S_OK;
}

CKwOfficeUniversalConverter::State CKwOfficeUniversalConverter::Status() const { return batch()->Status(); }

HRESULT CKwOfficeUniversalConverter::SetAddParam(const std::string& name, const AddParam& value) {
    if (name != "ThreadCount") return S_OK;
    const auto* const count = std::get_if<std::int32_t>(&value);
    if (!count || *count < 1) return E_INVALIDARG;
    std::lock_guard lock(mutex_);
    settings_.threadCount = *count;
    return S_OK;
}

double CKwOfficeUniversalConverter::GetEstimatedTime() const { return batch()->GetEstimatedTime(); }

double CKwOfficeUniversalConverter::GetElapsedTime() const { return batch()->GetElapsedTime(); }

HRESULT CKwOfficeUniversalConverter::SetThreadType(std::int32_t type) {
    const int most = std::max(1, static_cast<int>(std::thread::hardware_concurrency()) * 3 / 2);
    return SetAddParam("ThreadCount", type == 0 ? 1 : type == 1 ? std::max(2, most) : most);
}

HRESULT CKwOfficeUniversalConverter::SetThreadPriority(std::int32_t priority) {
    std::lock_guard lock(mutex_);
    threadPriority_ = priority;
    return S_OK;
}

Ref<IKwOfficeFilesCache> CKwOfficeUniversalConverter::OfficeFilesCache() const {
    std::lock_guard lock(mutex_);
    return settings_.cache;
}

HRESULT CKwOfficeUniversalConverter::SetOfficeFilesCache(const Ref<IUnknown>& cache) {
    std::lock_guard lock(mutex_);
    settings_.cache = cache.as<IKwOfficeFilesCache>();
    return cache && !settings_.cache ? S_FALSE : S_OK;
}

std::filesystem::path CKwOfficeUniversalConverter::TempDirectory() const {
    std::lock_guard lock(mutex_);
    return settings_.temporaryFolder;
}

HRESULT CKwOfficeUniversalConverter::SetTempDirectory(const std::filesystem::path& folder) {
    std::lock_guard lock(mutex_);
    settings_.temporaryFolder = folder;
    return S_OK;
}

std::shared_ptr<FolioportManager> CKwOfficeUniversalConverter::batch() const {
    std::lock_guard lock(mutex_);
    return batch_;
}

}  // namespace folioport
