#pragma once

namespace folioport::itemview {

/// What has changed. Receivers recognise the kinds they know with a `dynamic_cast`; a null description stands for a
/// change without details. It lives only as long as the call.
class UcpEventDescription {
public:
    virtual ~UcpEventDescription() = default;

protected:
    UcpEventDescription() = default;
    UcpEventDescription(const UcpEventDescription&) = default;
    UcpEventDescription& operator=(const UcpEventDescription&) = default;
};

}  // namespace folioport::itemview
