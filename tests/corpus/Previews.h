#pragma once

#include <condition_variable>
#include <map>
#include <memory>
#include <mutex>
#include <vector>

#include "interfaces/IKwOfficeFilesCache.h"
#include "platform/object/create.h"

namespace folioport {

/// The documents of a batch as a window has them open: after the engine has converted one, it is parsed and shown too.
class Previews {
public:
    explicit Previews(std::filesystem::path temporaryFolder);
    ~Previews();

    void add(std::int32_t id, const std::filesystem::path& file);
    /// On all cores. A document that doesn't open is left to the engine.
    void openAll();
    const Ref<IKwOfficeFilesCache>& cache() const { return cache_; }
    /// Draws the first and the last page small, on a thread of its own.
    void show(std::int32_t id);
    /// Closes each document that has been shown, until there are no more.
    void closeAll();

private:
    struct Preview;

    const std::filesystem::path temporaryFolder_;
    const Ref<IKwOfficeFilesCache> cache_ = create<IKwOfficeFilesCache>("CKwOfficeFilesCache");
    std::map<std::int32_t, std::unique_ptr<Preview>> previews_;
    std::mutex mutex_;
    std::condition_variable shown_;
    std::vector<std::int32_t> toClose_;
};

}  // namespace folioport
