#pragma once

namespace folioport::itemview {

/// Where a caption stands across its rectangle.
enum class TAlignment { taLeftJustify, taRightJustify, taCenter };

}  // namespace folioport::itemview
