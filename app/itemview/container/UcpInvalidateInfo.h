#pragma once

#include <QRegion>
#include <memory>

namespace folioport::itemview {

/// What is to be repainted of a container. Only the pixels of the region change, whatever is drawn; the derived kinds
/// also name the item, so that a view need draw no other.
class UcpInvalidateInfo {
public:
    explicit UcpInvalidateInfo(const QRegion& region) : region_(region) {}
    virtual ~UcpInvalidateInfo() = default;

    virtual std::unique_ptr<UcpInvalidateInfo> Clone() const = 0;
    const QRegion& Region() const { return region_; }

private:
    QRegion region_;
};

}  // namespace folioport::itemview
