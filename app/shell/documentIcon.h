#pragma once

#include <QIcon>

#include "app/documents/TDocumentInfo.h"

namespace folioport::window {

/// The icon of the document's format, with a mark at its corner that tells how the document is getting on: a disc that
/// fills and becomes a check mark, or why it doesn't. The icon's own size is 20 of 24.
QIcon documentIcon(const TDocumentInfo& document, OfficeFileType target);

}  // namespace folioport::window
