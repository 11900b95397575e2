#pragma once

#include <QCache>
#include <QImage>

namespace folioport::window {

/// What a picture shows: a page as large as the page view wants it, or its thumbnail.
struct PageKey {
    int document;
    int page;
    bool isThumbnail;

    bool operator==(const PageKey&) const = default;
};

std::size_t qHash(const PageKey& key, std::size_t seed = 0);

/// The pages that have been drawn, of all documents together. The ones that weren't shown for longest go first.
class PagePictures {
public:
    static constexpr int mostMegabytes = 192;

    PagePictures() : pictures_(mostMegabytes * 1024) {}

    /// A null picture when there is none.
    QImage find(const PageKey& key) const;
    void insert(const PageKey& key, const QImage& picture);
    void clear() { pictures_.clear(); }
    /// Drops the pictures of one document.
    void forget(int document);

private:
    QCache<PageKey, QImage> pictures_;  // its cost is kilobytes
};

}  // namespace folioport::window
