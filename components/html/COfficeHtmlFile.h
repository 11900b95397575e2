#pragma once

#include "components/common/FormatComponent.h"

namespace folioport {

/// Web pages and their archives (MHT) to and from the pivot folder, and the chapters of books.
class COfficeHtmlFile : public common::FormatComponent {};

}  // namespace folioport
