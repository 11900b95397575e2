#pragma once

#include <functional>
#include <memory>
#include <stop_token>
#include <string>
#include <unordered_map>

#include "components/pdfwriter/pictures/pictureImage.h"
#include "graphics/drawing/Workload.h"

namespace folioport::pdfwriter {

/// Makes images of pictures; equal ones give the same. What fails throws, and adds nothing.
class DocumentImages {
public:
    explicit DocumentImages(CPdfXref& objects) : objects_(objects) {}

    /// The picture isn't kept alive.
    Reference imageOf(const std::shared_ptr<const Picture>& picture, const std::stop_token& stop = {},
                      const graphics::Workload& work = {});
    /// The same with a `make` of the caller's.
    Reference imageOf(const Picture& picture, const std::function<MaskedImage()>& make);

private:
    struct KnownPicture {
        std::weak_ptr<const Picture> picture;
        std::string digest;
    };

    Reference findOrAdd(const std::string& digest, const auto& make);

    CPdfXref& objects_;
    Inflater inflater_;
    std::unordered_map<const Picture*, KnownPicture> known_;
};

}  // namespace folioport::pdfwriter
