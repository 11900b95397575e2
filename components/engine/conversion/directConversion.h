#pragma once

#include "components/engine/conversion/SourceDocument.h"

namespace folioport::engine {

/// Whether a converter of its own makes the target from the source file, without a pivot folder between them.
bool isConvertedDirectly(OfficeFileType source, const ConversionDestination& destination);

void convertDirectly(SourceDocument& source, const ConversionDestination& destination);

/// Has a new converter load the source file; what it makes is said in the options.
Ref<IKwOfficeFileConverter> loadSeparately(SourceDocument& source, const common::Options& options);

}  // namespace folioport::engine
