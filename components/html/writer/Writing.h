#pragma once

#include <cstdint>
#include <string>

#include "components/html/writer/Blanks.h"
#include "components/html/writer/pictures/PagePictures.h"
#include "components/html/writer/style/StyleSheet.h"
#include "components/html/writer/text/Anchors.h"
#include "components/html/writer/text/TableProgress.h"

namespace folioport::html::writer {

/// What all parts of one page share while it is written.
struct Writing {
    const document::RtfDocument& document;
    PagePictures& pictures;
    bool isChapter;          // XHTML 1.1 for a book
    std::int64_t textWidth;  // twips
    Ink ink;                 // on the page's ground

    TextLooks looks{document, isChapter};
    StyleSheet sheet{document, looks, ink};
    Anchors anchors{isChapter};
    Blanks blanks{};
    TableProgress longTable{};  // whose parts are being written
    std::string body{};
};

}  // namespace folioport::html::writer
