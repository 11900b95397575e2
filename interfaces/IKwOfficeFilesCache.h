#pragma once

#include <cstdint>

#include "interfaces/IKwAddParams.h"
#include "interfaces/IKwOfficeFile.h"

namespace folioport {

/// Keeps opened documents by their number in the client's list (class CKwOfficeFilesCache), and parses them, a few at a
/// time and in the order of their numbers.
class IKwOfficeFilesCache : public virtual IKwAddParams {
public:
    /// 100. Of more documents those with the lowest numbers are dropped, but never the one just added.
    virtual std::int32_t MaxFilesCount() const = 0;
    virtual HRESULT SetMaxFilesCount(std::int32_t count) = 0;
    /// How many documents may be parsed at the same time: 5. With 0 the cache starts none.
    virtual std::int32_t MaxFilesStarted() const = 0;
    virtual HRESULT SetMaxFilesStarted(std::int32_t count) = 0;
    virtual HRESULT AddFile(std::int32_t id, const Ref<IKwOfficeFile>& file) = 0;
    /// Empty when there is none with that number.
    virtual Ref<IKwOfficeFile> GetFile(std::int32_t id) = 0;
    virtual Ref<IKwOfficeFile> GetFileByIndex(std::int32_t index) = 0;
    virtual HRESULT RemoveFile(std::int32_t id) = 0;
    virtual HRESULT RemoveAll() = 0;
    virtual std::int32_t GetCount() const = 0;
};

}  // namespace folioport
