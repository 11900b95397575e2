#pragma once

#include "document/docxwriter/package/Package.h"

namespace folioport::document {

/// The parts that are written once, from the tables of the document or from a text of their own.
void writeTheme(Package& package);
void writeFontTable(Package& package);
void writeSettings(Package& package);
void writeInformation(Package& package);  // docProps

}  // namespace folioport::document
