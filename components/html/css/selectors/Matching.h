#pragma once

#include "components/html/css/selectors/AncestorMatches.h"
#include "components/html/css/selectors/Effort.h"
#include "components/html/css/selectors/SiblingCounts.h"

namespace folioport::html {

/// What matching keeps from one element of a page to the next.
struct Matching {
    Effort effort;
    SiblingCounts siblings;
    AncestorMatches ancestors;
};

}  // namespace folioport::html
