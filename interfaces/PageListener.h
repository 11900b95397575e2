#pragma once

namespace folioport {

/// Hears of recorded pages, on the thread that records them.
class PageListener {
public:
    /// A page is complete and counts from now on.
    virtual void OnCompletePage() = 0;

protected:
    ~PageListener() = default;
};

}  // namespace folioport
