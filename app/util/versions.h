#pragma once

#include <QString>

namespace folioport::DorvUTILS {

/// What the program says of itself under a name such as "ProductName" or "FileVersion"; "0.0.0.0" for any other name.
QString GetVersionInfo(const QString& name);
/// The program's version, or only the first one to three of its four numbers.
QString FileVersion(int parts = 4);

}  // namespace folioport::DorvUTILS

namespace folioport::CN_Useful {

/// 0 for equal versions, else the place of the first number that differs: positive when the first version is newer.
int CompareVersions(const QString& first, const QString& second);
/// Takes the first number off a version, 0 for what is none, and answers the rest. Commas do where there are no points.
QString SplitVersionPart(const QString& version, int& part);

}  // namespace folioport::CN_Useful
