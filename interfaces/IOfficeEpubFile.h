#pragma once

#include "interfaces/IKwAddParams.h"
#include "interfaces/IKwPagedFile.h"

namespace folioport {

/// The EPUB component (class COfficeEpubFile). It writes a book from the pivot folder, or from the pages of its command
/// renderer when the options hold "LoadInCommandRenderer".
class IOfficeEpubFile : public virtual IKwPagedFile, public virtual IKwAddParams {};

}  // namespace folioport
