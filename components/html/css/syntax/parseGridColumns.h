#pragma once

#include "components/html/css/syntax/Token.h"
#include "components/html/css/values.h"

namespace folioport::html {

/// The value of "grid-template-columns"; null for "none" and for what only a browser can know.
SharedList<GridColumn> parseGridColumns(Tokens value);

}  // namespace folioport::html
