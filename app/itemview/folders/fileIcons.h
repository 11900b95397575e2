#pragma once

#include <QIcon>
#include <QList>

namespace folioport::itemview {

/// A folder, a file and a picture file; sharp in every size.
QList<QIcon> makeFileIcons();

}  // namespace folioport::itemview
