#include "tools/gallery/GalleryPage.h"

namespace folioport::tools {

std::unique_ptr<GalleryPage> makeFolderPage() { return makeListPage(); }

}  // namespace folioport::tools
