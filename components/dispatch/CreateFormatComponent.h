#pragma once

#include "interfaces/IKwOfficeFileTemplate.h"
#include "interfaces/OfficeFileType.h"
#include "platform/object/Ref.h"

namespace folioport::dispatch {

/// Makes the component that reads and writes a format. Throws Failure (errorFileFormat) when there is none.
Ref<IKwOfficeFileTemplate> CreateFormatComponent(OfficeFileType type);
/// Whether there is one, without loading its library.
bool HasFormatComponent(OfficeFileType type);

}  // namespace folioport::dispatch
