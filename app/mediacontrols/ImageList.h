#pragma once

#include <QImage>
#include <vector>

#include "platform/object/Listeners.h"

namespace folioport::mediacontrols {

/// Pictures that several controls share. It tells them of its changes and of its end.
class ImageList {
public:
    class Listener {
    public:
        virtual void imagesChanged() = 0;
        /// The list may not be used from now on.
        virtual void imagesDeleted() = 0;

    protected:
        ~Listener() = default;
    };

    ~ImageList();

    int Count() const { return static_cast<int>(images_.size()); }
    /// Null for an index that doesn't exist.
    QImage GetImage(int index) const;
    void Add(const QImage& image);
    void Clear();

    [[nodiscard]] Subscription subscribe(Listener& listener) { return listeners_.add(listener); }

private:
    std::vector<QImage> images_;
    Listeners<Listener> listeners_;
};

}  // namespace folioport::mediacontrols
