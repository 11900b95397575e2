#pragma once

#include "components/pdfreader/content/GrInterpreter.h"
#include "components/pdfreader/patterns/shadings/GrMeshShading.h"

namespace folioport::pdfreader {

/// Within the clip, with the opacity of the fill. User space is the shading's. The state is left changed.
void paintMesh(GrInterpreter& interpreter, const GrMeshShading& mesh);

}  // namespace folioport::pdfreader
