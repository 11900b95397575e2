#pragma once

#include <QIcon>
#include <QPalette>
#include <QString>

#include "interfaces/OfficeFileType.h"

/// The program's own icons. They are drawn anew for each size, device pixel ratio and skin.
namespace folioport::icons {

/// One of the line drawings in `drawings`, by the name of its file, in a colour of the application's palette.
QIcon line(const QString& name, QPalette::ColorRole color = QPalette::ButtonText);

/// A sheet of paper with the letters of a format.
QIcon format(OfficeFileType type);

/// The program's icon.
QIcon program();

}  // namespace folioport::icons
