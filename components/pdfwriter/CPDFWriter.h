#pragma once

#include "components/pdfwriter/calls/DocumentCalls.h"
#include "components/pdfwriter/calls/FontCalls.h"
#include "components/pdfwriter/calls/ImageCalls.h"
#include "components/pdfwriter/calls/NavigationCalls.h"
#include "components/pdfwriter/calls/PathCalls.h"
#include "components/pdfwriter/calls/StateCalls.h"
#include "components/pdfwriter/calls/TextCalls.h"
#include "components/pdfwriter/drawing/DrawingCalls.h"

namespace folioport {

/// The PDF writer: builds one document at a time and saves it.
class CPDFWriter final : public pdfwriter::DocumentCalls,
                         public pdfwriter::StateCalls,
                         public pdfwriter::PathCalls,
                         public pdfwriter::FontCalls,
                         public pdfwriter::TextCalls,
                         public pdfwriter::ImageCalls,
                         public pdfwriter::NavigationCalls,
                         public pdfwriter::DrawingCalls {};

}  // namespace folioport
