#pragma once

#include "components/pdfreader/content/GrInterpreter.h"

namespace folioport::pdfreader {

/// The "Matrix" of a form; the identity without one.
Matrix matrixOfForm(const PdfObject& form);
std::optional<Box> boxOfForm(const PdfObject& form);

/// Under the matrix and within its box, whether it is a group or not. These leave the state as it was.
void drawPlainForm(GrInterpreter& interpreter, const PdfObject& form, const Matrix& matrix);
/// A transparency group gets a bitmap of its own only where that shows.
void drawFormXObject(GrInterpreter& interpreter, const PdfObject& form);
/// From the "SMask" of a graphics-state dictionary.
std::shared_ptr<const graphics::SoftMask> renderSoftMaskGroup(GrInterpreter& interpreter, const PdfObject& mask);

}  // namespace folioport::pdfreader
