/*
 * An interface for hearing when updates begin and end and what changes.
 */
#pragma once

namespace folioport::itemview {

class UcpEventDescription;

/// Whoever follows a collection.
class UcpCollectionEvents {
public:
    virtual void OnCollectionBeginUpdate() = 0;
    virtual void OnCollectionEndUpdate() = 0;
    virtual void OnCollectionChange(const UcpEventDescription* description) = 0;

protected:
    // Protected, so nobody can delete a follower through it.
    ~UcpCollectionEvents() = default;
};

}  // namespace folioport::itemview
