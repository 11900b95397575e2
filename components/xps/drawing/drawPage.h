#pragma once

#include <stop_token>

#include "components/xps/package/listPages.h"
#include "interfaces/IKwRenderer.h"

namespace folioport::xps {

/// Reads a page and gives it, with its size, to a taker of drawing commands. Answers the work for its markup in
/// nanoseconds. Throws Failure and Cancelled.
double drawPage(const Page& page, Package& package, IKwRenderer& renderer, std::stop_token stop);

}  // namespace folioport::xps
